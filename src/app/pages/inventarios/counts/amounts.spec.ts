/*
 * Checks the arithmetic of counting without any device or server: withAdded puts amounts on top of
 * a line, and standing compares a line with its state before and after a count. The small builders
 * fill in whatever a case leaves out, so that each row names just the figures that matter to it.
 * Figures come as strings, numbers or blanks, and the results are expected as numbers.
 */
import { expect, it } from 'vitest';

import { ValidacionInventario } from '../inventario';
import { Added, NOTHING_ADDED, standing, withAdded } from './amounts';

/**
 * Later spreads win, so a case can also blank out the 10 units that a line has by default.
 */
const line = (fields: Partial<ValidacionInventario> = {}): ValidacionInventario => ({
  ...{ empresa: '1', restaurante: '1', almacen: '1', inventario: '701', articulo: '62' },
  unidades: '10',
  ...fields,
});
const add = (fields: Partial<Added>): Added => ({ ...NOTHING_ADDED, ...fields });
const BOUGHT = [
  { equivalencia_con_umb: '12', unidades_reales: '2' },
  { equivalencia_con_umb: '6', unidades_reales: 0 },
];

// Each row has a title, the line's fields, what is added and what must come out. In the first, 25
// units, 3 loose ones and a box of 12 make 40. In the last, 10 units, 3 loose ones, 2 × 12, 1 × 6
// and a box of 24 make 67, while the loose units go from 4 to 7.
it.each<[string, Partial<ValidacionInventario>, Partial<Added>, Partial<ValidacionInventario>]>([
  [
    'boxes and units',
    { unidades: '25.0000', RestoVta: '0', unidades_caja: '12' },
    { cajas: 1, unidades: 3 },
    { unidades: 40 },
  ],
  [
    'what was counted beside the units, once',
    { RestoVta: '1.5' },
    { unidades: 2 },
    { unidades: 13.5, RestoVta: 0 },
  ],
  [
    'a second weighing on top of the first',
    { kgs: '2.4' },
    { unidades: 1, peso: 0.1 },
    { unidades: 11, kgs: 2.5 },
  ],
  ['an overcount that is taken back', {}, { unidades: -4, peso: -1 }, { unidades: 6, kgs: -1 }],
  ['no boxes where an article has none', { unidades_caja: '1' }, { cajas: 3 }, { unidades: 10 }],
  [
    'figures that are missing',
    { unidades: '', RestoVta: undefined, cantidades_maesur: '' as never },
    { unidades: 0.1 },
    { unidades: 0.1 },
  ],
  [
    'units in which it is bought, besides loose ones and a box from a code',
    { cantidades_maesur: BOUGHT, unidades_sueltas: '4', unidades_caja: '24', cajas: '1.0' },
    { cajas: 1, unidades: 3, surtidos: [2, 1] },
    { unidades: 67, unidades_sueltas: 7, cajas: 2 },
  ],
])('counts %s', (_, fields, added, expected) => {
  expect(withAdded(line(fields), add(added))).toMatchObject(expected);
});

it('notes whole units of what is bought, for whoever counts them', () => {
  const before = line({ cantidades_maesur: BOUGHT, client_id: 'tablet-7', timestamp: '2027-01-01 22:00:00' });
  // The total takes the fraction, 10 + 1.5 × 12 = 28, but the tally of bought units cuts it off: 2
  // + 1 = 3.
  const { unidades, cantidades_maesur } = withAdded(before, add({ surtidos: [1.5, 0] }));
  expect(unidades).toBe(28);
  expect(cantidades_maesur).toMatchObject([
    { unidades_reales: 3, unidades: 0, client_id: 'tablet-7', timestamp: '2027-01-01 22:00:00' },
    { unidades_reales: 0 },
  ]);
  expect(before.cantidades_maesur).toBe(BOUGHT); // a record that others show doesn't change under them
});

// The line had 10 units and 3 kg, and the count added 1 and 1.5, so it has arrived at 11 units and
// 4.5 kg. 8 units with 3 beside them also make 11. Units and weight must both match.
it.each<[string, Partial<ValidacionInventario>, string]>([
  ['as it was', { unidades: 10, kgs: 3 }, 'nothing'],
  [
    'as it would be, whatever its units are split into',
    { unidades: '8', RestoVta: '3', kgs: '4.5000' },
    'done',
  ],
  ['with the piece of somebody else, of another weight', { unidades: 11, kgs: 5 }, 'unclear'],
  ['with more than that', { unidades: 13, kgs: 4.5 }, 'unclear'],
])('tells a lost count by the line: %s', (_, now, expected) => {
  expect(standing(line(now), line({ kgs: '3' }), add({ unidades: 1, peso: 1.5 }))).toBe(expected);
});
