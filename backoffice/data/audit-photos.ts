/*
 * Makes a map from photo path to a drawn SVG document, for the photos named in the records of the
 * given tasks. Tasks of format '10' get one drawing and the others a second one. A path that
 * occurs twice keeps its last entry.
 */
import type { Capitulo } from './audit-records.ts';
import type { Documento } from './delivery-notes.ts';

const HOOD =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 96" width="320" height="192">' +
  '<path fill="#93a1a8" d="M0 0h160v96H0z"/><path fill="#dfe5e8" d="M60 0h40v44l30 30v22H30V74l30-30z"/></svg>';
const PLATE =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 96" width="320" height="192">' +
  '<path fill="#8a6f56" d="M0 0h160v96H0z"/><ellipse cx="80" cy="50" rx="58" ry="36" fill="#f4f1ea"/>' +
  '<ellipse cx="80" cy="48" rx="36" ry="20" fill="#c98a3c"/><path fill="#5d8a45" d="M66 40l14-8 12 9-13 8z"/></svg>';

/** The photos that the records of these tasks name, by their path. */
export const recordPhotos = (tasks: Capitulo[]) =>
  new Map<string, Documento>(
    tasks.flatMap(({ lectura, formato }) =>
      lectura
        .flatMap(({ imagenes }) =>
          typeof imagenes === 'string' ? (JSON.parse(imagenes) as string[]) : imagenes,
        )
        .map((path): [string, Documento] => [path, picture(path, formato === '10' ? HOOD : PLATE)]),
    ),
  );

/**
 * The last part of the path becomes the file name, as in 'foto.svg' for the photos of past
 * readings.
 */
const picture = (path: string, drawing: string): Documento => ({
  nombre: path.split('/').at(-1) ?? '',
  tipo: 'image/svg+xml',
  contenido: Buffer.from(drawing),
});
