import { Say, TextKey } from '../../models/texts';

export interface CameraView {
  label: string;
  /** Markup over the picture and below it, so never made of what people or servers say. */
  over?: string;
  button?: string;
  /** How sharp the picture should be, in pixels. */
  width: number;
  height: number;
}

const STYLE = `
  .camera-view {
    overflow: hidden;
    width: 100%;
    max-width: none;
    height: 100%;
    max-height: none;
    padding: 0;
    border: 0;
    background: #000;
    color: #fff;
    font: 650 var(--text-large) var(--ion-font-family);
    text-align: center;
  }
  .camera-view[open] {
    display: grid;
    grid-template-rows: 1fr auto;
  }
  .camera-picture {
    position: relative;
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--gap);
    overflow: hidden;
  }
  .camera-view video {
    position: absolute;
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  /* All of what a photo will show. */
  .camera-view:has(.shutter) video {
    object-fit: contain;
  }
  .camera-view p {
    z-index: 2;
    margin: 0;
  }
  .camera-frame {
    z-index: 1;
    width: min(76vw, 50vh);
    aspect-ratio: 1;
    border: 4px solid;
    border-radius: var(--radius);
    box-shadow: 0 0 0 100vmax rgb(0 0 0 / 55%);
  }
  .camera-view form {
    display: flex;
    gap: var(--gap);
    padding: var(--gap);
    padding-bottom: calc(var(--gap) + env(safe-area-inset-bottom));
    background: var(--surface);
  }
  .camera-view button {
    flex: 1;
    min-height: 72px;
    border: 2px solid;
    border-radius: var(--radius);
    background: none;
    color: var(--ion-color-primary);
    font: inherit;
  }
  .camera-view .shutter {
    flex: 2;
    border-color: transparent;
    background: var(--ion-color-primary);
    color: var(--ion-color-primary-contrast);
  }
  .camera-view .shutter:disabled {
    opacity: 0.5;
  }
`;

/**
 * Shows what the camera sees, over the whole screen, until `use` has what it wants or the person closes it. `isOn` comes
 * with the first picture.
 */
export async function showCamera<T>(
  say: Say,
  { label, over = '', button = '', width, height }: CameraView,
  use: (view: HTMLElement, video: HTMLVideoElement, isOn: Promise<void>) => Promise<T>,
): Promise<T | undefined> {
  if (document.querySelector('.camera-view')) return undefined; // opened by the first of two quick taps
  const view = document.createElement('dialog');
  view.className = 'camera-view';
  view.ariaLabel = label;
  view.innerHTML = `
    <style>${STYLE}</style>
    <div class="camera-picture"><video muted playsinline></video>${over}</div>
    <form method="dialog"><button>${say('CLOSE')}</button>${button}</form>
  `;
  document.body.append(view);
  view.showModal();

  const closed = new Promise<undefined>((resolve) =>
    view.addEventListener('close', () => resolve(undefined)),
  );
  const camera = openCamera(width, height);
  const video = view.querySelector('video')!;
  const turnOn = async () => {
    video.srcObject = await camera;
    await video.play();
  };
  try {
    return await Promise.race([closed, use(view, video, turnOn())]);
  } finally {
    view.close();
    await closed; // heard of by whoever keeps the second tap from what lies below
    view.remove();
    // A camera that is still starting stops as soon as it is there.
    void camera.then((stream) => stream.getTracks().forEach((track) => track.stop())).catch(() => undefined);
  }
}

const REFUSALS: Record<string, TextKey> = {
  NotAllowedError: 'E:CAMERA_FORBIDDEN',
  NotFoundError: 'E:CAMERA_MISSING',
  NotReadableError: 'E:CAMERA_BUSY',
};

async function openCamera(width: number, height: number): Promise<MediaStream> {
  if (!window.isSecureContext) {
    throw new Error('E:CAMERA_NEEDS_HTTPS' satisfies TextKey);
  }
  try {
    const size = { width: { ideal: width }, height: { ideal: height } };
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', ...size } });
  } catch (failure) {
    throw new Error(REFUSALS[(failure as Error).name] ?? 'E:CAMERA_FAILED', {
      cause: failure,
    });
  }
}
