import { showCamera } from './camera-view';
import { photoName, pictureOf } from './picture';

const VIEW = {
  label: 'Hacer una foto',
  button: '<button type="button" class="shutter" disabled>Hacer la foto</button>',
  width: 2560,
  height: 1920,
};

/** Takes one photo; nothing when the person closes the camera. */
export const photoWithCamera = (): Promise<File | undefined> =>
  showCamera(VIEW, async (view, video, isOn) => {
    await isOn;
    const shutter = view.querySelector<HTMLButtonElement>('.shutter')!;
    shutter.disabled = false;
    shutter.focus();
    await new Promise((resolve) => shutter.addEventListener('click', resolve, { once: true }));
    return pictureOf(video, photoName());
  });
