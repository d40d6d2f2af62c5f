import { uniqueName } from '../../../domain/server/file-name';

/** A picture of an article. */
export interface ElementImage {
  /** What the server calls it. */
  filename: string;
  /** The device's own copy, of one that was uploaded from here. */
  file?: File;
}

/**
 * What the server is to call a new picture. Those of all articles lie in one folder there, and a phone calls every picture
 * that is chosen "image.jpg". The number that a camera has given is of no use beside ours.
 */
export function imageName(picked: string, article: string, others: readonly string[]): string {
  const name = picked.replace(/[\W\d_]*\.\w+$/, '').slice(0, 40);
  return uniqueName(`${name}-${article}-${Date.now()}.jpg`, others);
}
