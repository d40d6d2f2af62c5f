/*
 * Lists the lots in stock and checks whether a seal can go on a piece. A seal has to belong to a
 * supplier of the company, and no piece that still counts may carry it.
 */
import type { Family } from '../api/family.ts';
import { refuse } from '../api/refusal.ts';
import { select } from '../api/select.ts';

export const stock: Family = (api, data) => {
  api.get('/ElementoGestion/StockLotes/all', (c) => {
    // Units per box belong to the article; they are joined before `select`, so the query works on
    // lots that have them.
    const boxes = new Map(data.articles.map(({ codigo, unid_caja }) => [codigo, unid_caja]));
    const lots = data.lots.map((lot) => ({ ...lot, unidades_caja: boxes.get(lot.articulo) ?? '1' }));
    return c.json(select(lots, c.get('query')));
  });

  api.get(
    '/Stock/Lotes/Precinto/validar-brida/:empresa/:restaurante/:num_prod/:num_lin/:articulo/:precinto',
    (c) => {
      const { empresa, precinto } = c.req.param();
      if (!data.supplierSeals.some((seal) => seal.empresa === empresa && seal.precinto === precinto)) {
        refuse(404, `La brida ${precinto} no es de ningún proveedor`);
      }
      // A cancelled piece gives its seal back, so pieces with `anulada` 'S' don't count.
      const user = data.productions.find(({ detalles }) =>
        detalles.some(({ codigo_precinto, anulada }) => codigo_precinto === precinto && anulada !== 'S'),
      );
      if (user) refuse(409, `La brida ${precinto} ya está en una pieza de la producción ${user.num_prod}`);
      return c.json({ ok: true });
    },
  );
};
