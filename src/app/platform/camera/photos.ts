import type { Say } from '../../models/texts';
import type { Host } from '../bridges';

/** Photos, and other files that the device has, as they are: see `documentOf`. */
export abstract class Photos {
  /** Takes one with the camera; nothing when the person closes it. */
  abstract take(): Promise<File | undefined>;
  /** Those that the person chooses. */
  abstract choose(kinds: string): Promise<File[]>;
}

export function photos({ phone }: Host, say: Say): Photos {
  // A phone's own camera takes the better photo. It also does so where a browser hands no page its camera: over http.
  const isOwnCamera = !!phone || !window.isSecureContext;
  return {
    take: async () =>
      isOwnCamera ? photoOfCameraApp() : (await import('./camera-photo')).photoWithCamera(say),
    choose: (kinds) => chooseFiles(kinds),
  };
}

function chooseFiles(kinds: string, withCamera = false): Promise<File[]> {
  const field = document.createElement('input');
  Object.assign(field, { type: 'file', accept: kinds, multiple: !withCamera, hidden: true });
  if (withCamera) field.setAttribute('capture', 'environment');
  document.body.append(field); // some browsers don't tell of the choice otherwise
  return new Promise<File[]>((resolve) => {
    const end = () => resolve([...(field.files ?? [])]);
    field.addEventListener('change', end);
    field.addEventListener('cancel', end);
    field.click();
  }).finally(() => field.remove());
}

async function photoOfCameraApp(): Promise<File | undefined> {
  const [photo] = await chooseFiles('image/*', true);
  const { photoName } = await import('./picture');
  return photo && new File([photo], photoName(), { type: photo.type });
}
