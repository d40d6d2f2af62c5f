import type { Documento } from '../data/delivery-notes.ts';
import { refuse } from './refusal.ts';

/** The files of a form, whatever its fields are called. There must be one, unless `orNone`. */
export async function uploadedFiles(
  request: { formData(): Promise<FormData> },
  orNone = false,
): Promise<Documento[]> {
  const form = await request.formData().catch(() => refuse(400, 'No se han podido leer los ficheros'));
  const files = [...form.values()].filter((value) => value instanceof File);
  if (!files.length && !orNone) refuse(400, 'No se ha recibido ningún fichero');
  return Promise.all(
    files.map(async (file) => ({
      nombre: file.name,
      tipo: file.type,
      contenido: Buffer.from(await file.arrayBuffer()),
    })),
  );
}

/** How the files of each kind of picture begin. */
const PICTURES: Record<string, RegExp> = {
  'image/jpeg': /^\xff\xd8\xff/,
  'image/png': /^\x89PNG\r\n/,
  'image/gif': /^GIF8/,
  'image/bmp': /^BM/,
  'image/webp': /^RIFF.{4}WEBP/s,
};

/** What kind of picture a file is, whatever its name says; nothing for any other file. */
export function pictureType(contenido: Buffer): string | undefined {
  const start = contenido.toString('latin1', 0, 16);
  return Object.keys(PICTURES).find((type) => PICTURES[type]?.test(start));
}
