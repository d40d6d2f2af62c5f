/*
 * Lists the scales and weighs on one of them. A scale that is unknown, one that is not connected
 * and a failed weighing share one reply, with status 400 and the weight that the error carries.
 */
import type { Family } from '../api/family.ts';
import { select } from '../api/select.ts';
import { NoWeight } from '../equipment/server-scale.ts';

export const scales: Family = (api, data) => {
  api.get('/Perifericos/Balanza/all', (c) => c.json(select(data.scales, c.get('query'))));

  api.get('/Perifericos/Balanza/peso/:empresa/:restaurante/:codigo', (c) => {
    const wanted = Object.entries(c.req.param());
    const scale = data.scales.find((one) =>
      wanted.every(([key, value]) => one[key as keyof typeof one] === value),
    );
    try {
      const pan = scale && data.serverScales.get(scale.codigo);
      if (!pan) throw new NoWeight('El servidor no tiene conectada esta balanza.');
      return c.json({ peso: pan.weigh() });
    } catch (error) {
      // Other errors are passed on, so a programming mistake doesn't look like a scale without a
      // weight.
      if (!(error instanceof NoWeight)) throw error;
      return c.json({ Exception: 'BalanzaException', error: error.message, peso: error.weight }, 400);
    }
  });
};
