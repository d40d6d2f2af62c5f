import { withScheme } from './server-address';

/** The address of a picture on the back-office server, safe within quotes; nothing where there is no picture. */
export function serverImage(server: string | undefined, path: string | undefined): string | undefined {
  if (!server || !path) return undefined;
  const address = withScheme(server) + path.replace(/^\/+/, '');
  return URL.canParse(address) ? new URL(address).href : undefined;
}

/** The picture of an article, whatever its file is called; in the folder of the large ones as it was uploaded. */
export const articleImage = (
  server: string | undefined,
  file: string | undefined,
  folder: 'articulos' | 'articulos_grande',
): string | undefined => serverImage(server, file && `imgs/${folder}/${encodeURIComponent(file)}`);
