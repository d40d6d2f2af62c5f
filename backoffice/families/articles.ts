import type { Family } from '../family.ts';
import { refuseMissing } from '../refusal.ts';
import { pick, select } from '../select.ts';

export const articles: Family = (api, data) => {
  api.get('/ElementoGestion/Articulo/CodigoEAN/all', (c) => {
    const { cod_ean: code, ...query } = c.get('query');
    const codes = data.barcodes.filter(({ cod_ean }) => cod_ean === code).map(({ cod_art }) => cod_art);
    return c.json(
      select(
        data.articles.filter(({ codigo }) => codes.includes(codigo)),
        query,
      ),
    );
  });

  api.get('/ElementoGestion/Articulo/:empresa{[0-9]+}', (c) => {
    const query = c.get('query');
    const active = query.active_only === 'true' || query.solo_alta === 'true';
    return c.json(select(data.articles, { ...query, ...c.req.param(), active_only: String(active) }));
  });

  api.get('/ElementoGestion/Articulo/:empresa{[0-9]+}/:codigo', (c) => {
    const { empresa, codigo } = c.req.param();
    const query = c.get('query');
    const article = data.articles.find((one) => one.empresa === empresa && one.codigo === codigo);
    if (!article && query.debe_existir === 'false') return c.json(null);
    return c.json(pick(article ?? refuseMissing('Articulo'), query.atributos_devolver));
  });
};
