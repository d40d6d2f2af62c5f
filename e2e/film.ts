import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';

import { prepareZXingModule, writeBarcode, type WriterOptions } from 'zxing-wasm/writer';

/** A film of one picture, a code, as the browser plays it in place of its camera: see `cameraThatSees`. */
export async function filmOfCode(text: string, options?: WriterOptions): Promise<Buffer> {
  const wasm = await readFile(fileURLToPath(import.meta.resolve('zxing-wasm/writer/zxing_writer.wasm')));
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } });
  const { symbol, error } = await writeBarcode(text, options);
  if (!symbol.width) throw new Error(`No code for "${text}": ${error}`);
  const [width, height, scale, margin] = [640, 480, 8, 40];
  const brightness = Buffer.alloc(width * height, 255);
  for (let y = 0; y < symbol.height * scale; y++) {
    for (let x = 0; x < symbol.width * scale; x++) {
      const module = Math.floor(y / scale) * symbol.width + Math.floor(x / scale);
      brightness[(y + margin) * width + x + margin] = symbol.data[module]!;
    }
  }
  const withoutColour = Buffer.alloc((width * height) / 2, 128);
  const header = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`;
  return Buffer.concat([Buffer.from(header), brightness, withoutColour]);
}

/** What a browser is started with so that its camera sees the film in the file. */
export const cameraThatSees = (film: string): string[] => [
  '--use-fake-device-for-media-stream',
  `--use-file-for-fake-video-capture=${film}`,
];
