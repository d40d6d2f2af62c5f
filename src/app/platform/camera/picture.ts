import type { TextKey } from '../../models/texts';

/** The long side in pixels: the small print of a delivery note stays legible, and a slow network bears it. */
const LONG_SIDE = 2000;
const QUALITY = 0.5;

/** A picture as it is sent: upright, and no larger than it has to be. */
export async function pictureOf(source: Blob | HTMLVideoElement, name: string): Promise<File> {
  const picture = await createImageBitmap(source, { imageOrientation: 'from-image' });
  const scale = Math.min(1, LONG_SIDE / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.fillStyle = '#fff'; // or what is see-through would turn black
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', QUALITY));
  if (!blob) throw new Error('E:PHOTO_NOT_KEPT' satisfies TextKey);
  return new File([blob], name, { type: blob.type });
}

/** The name of a photo taken now, by the clock of the device: no other photo has it. */
export function photoName(): string {
  const now = new Date();
  const time = `${now.toLocaleString('sv')}.${now.getMilliseconds()}`.replace(/\D+/g, '-');
  return `foto-${time}.jpg`;
}

/** What the server reads although a browser can't draw it. */
const OTHER_PICTURES = /^image\/(hei[cf]|tiff)$/;

/**
 * A file of the device as it is sent, read whole: it may be gone from the device when it is. What it holds decides, not
 * what it is called. Nothing when it is neither a picture nor a PDF.
 */
export async function documentOf(file: File): Promise<File | undefined> {
  const bytes = await file.arrayBuffer();
  const { name, type } = file;
  const start = new TextDecoder('latin1').decode(bytes.slice(0, 1024));
  if (start.includes('%PDF-')) return new File([bytes], named(name, 'pdf'), { type: 'application/pdf' });
  if (OTHER_PICTURES.test(type)) return new File([bytes], name, { type });
  return pictureOf(new Blob([bytes], { type }), named(name, 'jpg')).catch(() => undefined);
}

const named = (name: string, ending: string) => `${name.replace(/\.\w{1,5}$/, '')}.${ending}`;
