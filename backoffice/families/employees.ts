/*
 * Lists employees, either by the query alone or only those marked 'S' for production, at the
 * company and restaurant in the path.
 */
import type { Family } from '../api/family.ts';
import { select } from '../api/select.ts';

export const employees: Family = (api, data) => {
  api.get('/ElementoGestion/Empleado/all', (c) => c.json(select(data.employees, c.get('query'))));

  api.get('/ElementoGestion/Empleado/produccion/:empresa/:restaurante', (c) => {
    const producers = data.employees.filter(({ produccion }) => produccion === 'S');
    return c.json(select(producers, { ...c.get('query'), ...c.req.param() }));
  });
};
