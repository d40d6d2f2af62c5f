import { uniqueName } from '../../../domain/file-name';

/** A picture of an article. */
export interface ElementImage {
  /** What the server calls it. */
  filename: string;
  /** The device's own copy, of one that was uploaded from here. */
  file?: File;
}

/**
 * What the server is to call a new picture. Those of all articles lie in one folder there, and a phone calls every picture
 * that is chosen "image.jpg".
 */
export const imageName = (picked: string, article: string, others: readonly string[]): string =>
  uniqueName(`${picked.replace(/\.\w+$/, '').slice(0, 40)}-${article}-${Date.now()}.jpg`, others);
