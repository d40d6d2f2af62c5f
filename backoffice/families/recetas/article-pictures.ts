import type { Family } from '../../family.ts';
import { uploadedFiles } from '../../uploaded-files.ts';
import { findArticle } from './lookup.ts';

/** How the files of each kind of picture begin. */
const PICTURES: Record<string, RegExp> = {
  'image/jpeg': /^\xff\xd8\xff/,
  'image/png': /^\x89PNG\r\n/,
  'image/gif': /^GIF8/,
  'image/bmp': /^BM/,
  'image/webp': /^RIFF.{4}WEBP/s,
};

/** The picture of an article: it has one, and whatever is done to it holds at once. */
export const articlePictures: Family = (api, data) => {
  api.post('/ElementoGestion/Articulo/files/:empresa/:articulo', async (c) => {
    const article = findArticle(data, c.req.param('empresa'), c.req.param('articulo'));
    for (const { nombre, contenido } of await uploadedFiles(c.req)) {
      const start = contenido.toString('latin1', 0, 16);
      const tipo = Object.keys(PICTURES).find((type) => PICTURES[type]?.test(start));
      if (!tipo) return c.json({ error: `El fichero «${nombre}» no es una imagen` });
      data.uploadedPictures.set(nombre, { nombre, tipo, contenido });
      article.foto_grande = nombre;
    }
    return c.json({});
  });

  /** The article stands before its company here. */
  api.put('/ElementoGestion/Articulo/:articulo/:empresa', (c) => {
    const article = findArticle(data, c.req.param('empresa'), c.req.param('articulo'));
    article.foto_grande = (c.get('body') as { foto_grande: string }).foto_grande;
    return c.json({ ok: true });
  });
};
