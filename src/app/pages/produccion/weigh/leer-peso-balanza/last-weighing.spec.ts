/*
 * Checks which earlier weighing is shown: that of the production if there is one, else that of the
 * lot.
 */
import { describe, expect, it } from 'vitest';

import { lastWeighing } from './last-weighing';

describe('the last weighing', () => {
  const production = (etiquetas_peso?: object) => ({ etiquetas_peso }) as Parameters<typeof lastWeighing>[0];
  const lot = { pesos: [1, 2], cantidad: 2, peso_total: 3 };

  // The lot is passed beside the productions too, to show that it does not step in for them. Its 3
  // is `peso_total`, not a single weight.
  it.each([
    ['4', 'a production', production({ peso_actual: '4', cant_etiquetas: 3, peso_total: 9 }), lot],
    [undefined, 'one without weight', production({ peso_actual: 0, cant_etiquetas: 0, peso_total: 0 }), lot],
    [undefined, 'one that says nothing', production(), lot],
    [3, 'a lot', null, lot],
    [undefined, 'a lot without weight', null, { pesos: [], cantidad: 0, peso_total: 0 }],
    [undefined, 'nothing', null, undefined],
  ])('is %s for %s', (peso, _, of, before) => expect(lastWeighing(of, before)?.peso).toBe(peso));
});
