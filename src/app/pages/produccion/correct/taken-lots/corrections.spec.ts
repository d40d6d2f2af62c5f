/*
 * Checks which figures of an ingredient can be stated, by its kind and its associated article, and
 * what is left of a list of lots when it is made ready for the server.
 */
import { expect, it } from 'vitest';

import { LineaMateriaPrima, ProduccionMateriaPrimaLote } from '../../../../models/produccion';
import { correctedLots, statedFigures } from './corrections';

// An associated article rules out the weight but not the units: 'UP' with '55' keeps its units,
// and 'P' with '55' has neither.
it.each([
  ['P', '', true, false],
  ['P', '55', false, false],
  ['U', '', false, true],
  ['UP', '', true, true],
  ['UP', '55', false, true],
  ['SU', '', false, false],
  ['UV', '', false, false],
])(
  'of a %s ingredient associated with "%s" weight is stated: %s, units: %s',
  (kind, other, weight, units) => {
    const line = { codigo: '1', tipo_cantidad: kind, art_asociado: other } as LineaMateriaPrima;
    expect(statedFigures(line)).toEqual({ weight, units });
  },
);

it('only corrected lots are sent, whole, with nothing taken where a field was emptied', () => {
  const lot = { lote: 'A', num_lote: '1', pesoVolRestado: '2.500', unidRestadas: '' };
  // The first lot is untouched and drops out. In the others '' and null become 0, while '2.500'
  // stays the string it was.
  const lots = [lot, { ...lot, isModificado: true }, { ...lot, pesoVolRestado: null, isModificado: true }];
  expect(correctedLots(lots as ProduccionMateriaPrimaLote[])).toEqual([
    { ...lot, unidRestadas: 0, isModificado: true },
    { ...lot, pesoVolRestado: 0, unidRestadas: 0, isModificado: true },
  ]);
});
