import type { Say } from '../../models/texts';
import type { Host } from '../bridges';

/** A code that the camera read. `format` names its kind: "QR_CODE", "EAN_13" and so on. */
export interface ScannedCode {
  format: string;
  text: string;
}

/** Reads one code with the camera; nothing when the person closes it. */
export abstract class CodeScanner {
  abstract scan(): Promise<ScannedCode | undefined>;
}

export function codeScanner({ phone }: Host, say: Say): CodeScanner {
  if (!phone) {
    return { scan: async () => (await import('./camera-scanner')).scanWithCamera(say) };
  }
  return {
    async scan() {
      const read = await phone.call<ScannedCode & { cancelled?: boolean }>('BarcodeScanner', 'scan');
      return read.cancelled ? undefined : { format: read.format, text: read.text };
    },
  };
}
