/*
 * Shows the camera until the person presses the shutter, then makes a file of the frame the video
 * shows at that moment.
 */
import { Say } from '../../models/texts';
import { showCamera } from './camera-view';
import { photoName, pictureOf } from './picture';

const view = (say: Say) => ({
  label: say('TAKE_ONE_PHOTO'),
  button: `<button type="button" class="shutter" disabled>${say('PRESS_SHUTTER')}</button>`,
  width: 2560,
  height: 1920,
});

/** Takes one photo; nothing when the person closes the camera. */
export const photoWithCamera = (say: Say): Promise<File | undefined> =>
  showCamera(say, view(say), async (view, video, isOn) => {
    // Until the first picture comes the video has no frame to draw, so the shutter stays disabled.
    await isOn;
    const shutter = view.querySelector<HTMLButtonElement>('.shutter')!;
    shutter.disabled = false;
    shutter.focus();
    await new Promise((resolve) => shutter.addEventListener('click', resolve, { once: true }));
    return pictureOf(video, photoName());
  });
