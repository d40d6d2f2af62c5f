import { fromJson } from '../../../domain/json';
import { Registro } from '../../../models/registro';

/** The paths of a record's photos, which come as a list or as its JSON. Nothing when they can't be read. */
export function photoPaths(imagenes: unknown): readonly string[] | undefined {
  if (!imagenes) return [];
  const paths = typeof imagenes === 'string' ? fromJson(imagenes) : imagenes;
  return Array.isArray(paths) ? paths.map(String) : paths === null ? [] : undefined;
}

/** Those that can't be read count: they are there. */
export const hasPhotos = ({ imagenes }: Registro): boolean => photoPaths(imagenes)?.length !== 0;

export const fileName = (path: string): string => path.slice(path.lastIndexOf('/') + 1);
