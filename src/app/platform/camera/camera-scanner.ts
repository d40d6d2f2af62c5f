import { once } from '../../domain/once';
import { pause } from '../../domain/pause';
import { Say, TextKey } from '../../models/texts';
import { showCamera } from './camera-view';

/** The codes of goods, boxes and devices. */
const FORMATS = ['qr_code', 'data_matrix', 'ean_13', 'ean_8', 'code_128', 'code_39', 'itf'] as const;

const view = (say: Say) => ({
  label: say('READ_CODE_WITH_CAMERA'),
  over: `<p>${say('PUT_CODE_IN_FRAME')}</p><div class="camera-frame"></div>`,
  width: 1280,
  height: 720,
});

/** Reads a code; nothing when the person closes the camera. */
export const scanWithCamera = (say: Say) =>
  showCamera(say, view(say), async (view, video, isOn) => {
    const [detector] = await Promise.all([codeDetector(), isOn]);
    while (view.isConnected) {
      const [code] = await detector.detect(video);
      if (code) return { format: code.format.toUpperCase(), text: code.rawValue };
      await pause(100);
    }
    return undefined;
  });

/** The app's own reader, for browsers without one. All of it comes from the app: a kitchen may have no Internet. */
const ownReader = once(async () => {
  try {
    const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill');
    await prepareZXingModule({
      overrides: { locateFile: (file: string) => `assets/${file}` },
      fireImmediately: true,
    });
    return BarcodeDetector;
  } catch (failure) {
    throw new Error('E:CODE_READER_NOT_LOADED' satisfies TextKey, {
      cause: failure,
    });
  }
});

async function codeDetector() {
  const formats = [...FORMATS];
  const { BarcodeDetector } = window as { BarcodeDetector?: Awaited<ReturnType<typeof ownReader>> };
  const known = (await BarcodeDetector?.getSupportedFormats()) ?? [];
  const Reader =
    BarcodeDetector && formats.every((format) => known.includes(format))
      ? BarcodeDetector
      : await ownReader();
  return new Reader({ formats });
}
