import type { Family } from '../../api/family.ts';
import { pictureType, uploadedFiles } from '../../api/uploaded-files.ts';
import { findArticle } from './lookup.ts';

/** The picture of an article: it has one, and whatever is done to it holds at once. */
export const articlePictures: Family = (api, data) => {
  api.post('/ElementoGestion/Articulo/files/:empresa/:articulo', async (c) => {
    const article = findArticle(data, c.req.param('empresa'), c.req.param('articulo'));
    for (const { nombre, contenido } of await uploadedFiles(c.req)) {
      const tipo = pictureType(contenido);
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
