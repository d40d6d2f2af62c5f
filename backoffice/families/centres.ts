/*
 * Lists restaurants and warehouses through `select`, and finds single ones by the codes in the
 * path, refusing those that don't exist.
 */
import type { Family } from '../api/family.ts';
import { refuseMissing } from '../api/refusal.ts';
import { pick, select } from '../api/select.ts';

export const centres: Family = (api, data) => {
  api.get('/ElementoGestion/Restaurante/all', (c) => c.json(select(data.restaurants, c.get('query'))));

  api.get('/ElementoGestion/Restaurante/:codigo{[0-9]+}', (c) => {
    const restaurant =
      data.restaurants.find(({ codigo }) => codigo === c.req.param('codigo')) ?? refuseMissing('Restaurante');
    return c.json(pick(restaurant, c.get('query').atributos_devolver));
  });

  api.get('/ElementoGestion/Almacen/all', (c) => c.json(select(data.warehouses, c.get('query'))));

  api.get('/ElementoGestion/Almacen/:empresa/:restaurante/:almacen', (c) => {
    const key = c.req.param();
    // The default is evaluated only when `select` returns no row, so the refusal comes just then.
    // Company and restaurant from the path override those in the query.
    const [warehouse = refuseMissing('Almacen')] = select(
      data.warehouses.filter(({ almacen }) => almacen === key.almacen),
      { ...c.get('query'), empresa: key.empresa, restaurante: key.restaurante },
    );
    return c.json(warehouse);
  });
};
