import type { Family } from '../../api/family.ts';
import { select } from '../../api/select.ts';

/** How the stock of a restaurant may be replenished. */
export const replenishment: Family = (api, data) => {
  api.get('/ElementoGestion/ReposicionAutomatica/Tipo/all', (c) =>
    c.json(select(data.replenishmentTypes, c.get('query'))),
  );
};
