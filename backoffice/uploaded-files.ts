/*
 * Turns a form's body into documents held in memory, with their name, type and bytes, and refuses
 * with 400 a body that can't be read or holds no file.
 */
import type { Documento } from './data/delivery-notes.ts';
import { refuse } from './refusal.ts';

/** The files of a form, whatever its fields are called. */
export async function uploadedFiles(request: { formData(): Promise<FormData> }): Promise<Documento[]> {
  const form = await request.formData().catch(() => refuse(400, 'No se han podido leer los ficheros'));
  // Text fields come out of a form as strings, so this leaves them out.
  const files = [...form.values()].filter((value) => value instanceof File);
  if (!files.length) refuse(400, 'No se ha recibido ningún fichero');
  return Promise.all(
    files.map(async (file) => ({
      nombre: file.name,
      tipo: file.type,
      contenido: Buffer.from(await file.arrayBuffer()),
    })),
  );
}
