/*
 * Reads a single code with the camera, in a dialog over the whole screen. `scanWithCamera` opens
 * dialog and camera together and lets the person's closing race against `readCode`, which shows
 * the picture and tries it again and again. Whichever ends first, the dialog is removed and the
 * camera stopped; the removal also ends a loop that is still running. Closing gives undefined,
 * while a camera or reader that can't be had gives an error with a text for people.
 */
import type { ScannedCode } from './code-scanner';
import { once } from './once';

/** The codes of goods, boxes and devices. */
const FORMATS = ['qr_code', 'data_matrix', 'ean_13', 'ean_8', 'code_128', 'code_39', 'itf'] as const;

/**
 * The grid is set for `[open]` alone, as it would otherwise override the browser's hiding of a
 * closed dialog. The frame's huge shadow darkens everything around it, and the picture's
 * `overflow` cuts it off.
 */
const STYLE = `
  .camera-scanner {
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
  .camera-scanner[open] {
    display: grid;
    grid-template-rows: 1fr auto;
  }
  .camera-scanner-picture {
    position: relative;
    display: grid;
    place-content: center;
    justify-items: center;
    gap: var(--gap);
    overflow: hidden;
  }
  .camera-scanner video {
    position: absolute;
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .camera-scanner p {
    z-index: 2;
    margin: 0;
  }
  .camera-scanner-frame {
    z-index: 1;
    width: min(76vw, 50vh);
    aspect-ratio: 1;
    border: 4px solid;
    border-radius: var(--radius);
    box-shadow: 0 0 0 100vmax rgb(0 0 0 / 55%);
  }
  .camera-scanner form {
    padding: var(--gap);
    padding-bottom: calc(var(--gap) + env(safe-area-inset-bottom));
    background: var(--surface);
  }
  .camera-scanner button {
    width: 100%;
    min-height: 72px;
    border: 2px solid;
    border-radius: var(--radius);
    background: none;
    color: var(--ion-color-primary);
    font: inherit;
  }
`;

/**
 * A form with the method `dialog` closes the dialog without a script and so raises its `close`
 * event.
 */
const VIEW = `
  <style>${STYLE}</style>
  <div class="camera-scanner-picture">
    <video muted playsinline></video>
    <p>Pon el código dentro del marco</p>
    <div class="camera-scanner-frame"></div>
  </div>
  <form method="dialog"><button>Cerrar</button></form>
`;

/** Shows what the camera sees, over the whole screen, until it reads a code or the person closes it. */
export async function scanWithCamera(): Promise<ScannedCode | undefined> {
  if (document.querySelector('.camera-scanner')) return undefined; // opened by the first of two quick taps
  const view = document.createElement('dialog');
  view.className = 'camera-scanner';
  view.ariaLabel = 'Leer un código con la cámara';
  view.innerHTML = VIEW;
  document.body.append(view);
  view.showModal();

  const closed = new Promise<undefined>((resolve) =>
    view.addEventListener('close', () => resolve(undefined)),
  );
  // Not awaited, so that the dialog can be closed while the browser still asks for permission.
  const camera = openCamera();
  try {
    // If closing wins, a later failure of `readCode` is dropped: the race has already taken charge
    // of that promise.
    return await Promise.race([closed, readCode(view, camera)]);
  } finally {
    view.remove();
    // A camera that is still starting stops as soon as it is there.
    void camera.then((stream) => stream.getTracks().forEach((track) => track.stop())).catch(() => undefined);
  }
}

async function readCode(view: HTMLElement, camera: Promise<MediaStream>): Promise<ScannedCode | undefined> {
  const video = view.querySelector('video')!;
  const show = async () => {
    video.srcObject = await camera;
    await video.play();
  };
  // Reader and camera start side by side, and the first failure of either ends the wait.
  const [detector] = await Promise.all([codeDetector(), show()]);
  while (view.isConnected) {
    const [code] = await detector.detect(video);
    // Only the first code found in a picture counts; its format `ean_13` is given as `EAN_13`.
    if (code) return { format: code.format.toUpperCase(), text: code.rawValue };
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  return undefined;
}

const REFUSALS: Record<string, string> = {
  NotAllowedError:
    'No hay permiso para usar la cámara. Permítelo en los ajustes del navegador y prueba otra vez.',
  NotFoundError: 'Este dispositivo no tiene cámara.',
  NotReadableError: 'La cámara está ocupada. Cierra las otras aplicaciones que la usan y prueba otra vez.',
};

async function openCamera(): Promise<MediaStream> {
  // Tested first: without a secure context `navigator.mediaDevices` is undefined, and the catch
  // below would give only its general text.
  if (!window.isSecureContext) {
    throw new Error(
      'El navegador solo deja usar la cámara si la dirección de la aplicación empieza por https.',
    );
  }
  try {
    // Sizes and the rear camera are wishes, not conditions: a device with only a front camera
    // still opens that.
    const size = { width: { ideal: 1280 }, height: { ideal: 720 } };
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', ...size } });
  } catch (failure) {
    throw new Error(REFUSALS[(failure as Error).name] ?? 'No se ha podido abrir la cámara.', {
      cause: failure,
    });
  }
}

/** The app's own reader, for browsers without one. All of it comes from the app: a kitchen may have no Internet. */
const ownReader = once(async () => {
  try {
    const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill');
    // `locateFile` turns `reader.wasm` into `assets/reader.wasm`. Loading it immediately lets a
    // failure surface here, with the text below, instead of at the first picture.
    await prepareZXingModule({
      overrides: { locateFile: (file: string) => `assets/${file}` },
      fireImmediately: true,
    });
    return BarcodeDetector;
  } catch (failure) {
    throw new Error('No se ha podido cargar el lector de códigos. Comprueba la conexión.', {
      cause: failure,
    });
  }
});

async function codeDetector() {
  const formats = [...FORMATS];
  const { BarcodeDetector } = window as { BarcodeDetector?: Awaited<ReturnType<typeof ownReader>> };
  // The browser's reader is used only if it knows all seven formats; with six of them, or none at
  // all, the app's own takes over.
  const known = (await BarcodeDetector?.getSupportedFormats()) ?? [];
  const Reader =
    BarcodeDetector && formats.every((format) => known.includes(format))
      ? BarcodeDetector
      : await ownReader();
  return new Reader({ formats });
}
