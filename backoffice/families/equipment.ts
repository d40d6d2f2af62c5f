/*
 * Lists printers and production areas through `select`; for printers, company and restaurant from
 * the path override the query's.
 */
import type { Family } from '../api/family.ts';
import { select } from '../api/select.ts';

export const equipment: Family = (api, data) => {
  api.get('/ElementoGestion/Gestion/Impresora/all/:empresa/:restaurante', (c) =>
    c.json(select(data.printers, { ...c.get('query'), ...c.req.param() })),
  );

  api.get('/ElementoGestion/AreasProduccion/all', (c) =>
    c.json(select(data.productionAreas, c.get('query'))),
  );
};
