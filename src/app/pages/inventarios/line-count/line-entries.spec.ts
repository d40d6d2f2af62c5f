/*
 * Follows a code that was read through entriesOf and addedOf, and checks which fields askedOf
 * wants and what countedBefore puts beside them. Each table row changes a few fields of one base
 * line, so the expected numbers can be worked out from that line.
 */
import { expect, it } from 'vitest';

import { Inventario, ValidacionInventario } from '../inventario';
import { addedOf, askedOf, countedBefore, entriesOf, ReadCode } from './line-entries';

/**
 * Has 25 + 2 = 27 units: in boxes of 12 these are 2 boxes and 3 loose, in boxes of 1 they are 27
 * loose. Later fields win, so a row replaces just what it names.
 */
const line = (fields: Partial<ValidacionInventario> = {}): ValidacionInventario => ({
  ...{ empresa: '1', restaurante: '1', almacen: '1', inventario: '701', articulo: '62' },
  ...{ unidades: '25', RestoVta: '2', unidades_caja: '12', kgs: '3.5' },
  ...fields,
});
const inventory = (usarUnidadesMedida = 'N') => ({ usarUnidadesMedida }) as Inventario;
const cantidades_maesur = [{ equivalencia_con_umb: '4', unidades_reales: '2.0' }];

// 12 pieces equal the box size and make one box; 6 don't, so it takes a weight to count them. With
// packages of 6 the entry is 1 and addedOf makes it 6 units. Without a weight or a whole box
// nothing is entered, and addedOf fills in zeros.
it.each<[string, Partial<ValidacionInventario>, ReadCode, object]>([
  [
    'a whole box, whatever it weighs',
    {},
    { cantidad_leida: 12, peso: 4 },
    { cajas: 1, unidades: 0, peso: 4 },
  ],
  ['half a box by its weight', {}, { cantidad_leida: 6, peso: 2 }, { cajas: 0, unidades: 6, peso: 2 }],
  ['a piece by its weight', { unidades_caja: '1' }, { peso: 2.4 }, { unidades: 1, peso: 2.4 }],
  [
    'a package by its weight',
    {},
    { cantidad_leida: 6, peso: 2, unidsInPackage: 6 },
    { unidades: 6, peso: 2 },
  ],
  [
    'nothing of a code that says only how many',
    {},
    { cantidad_leida: 6 },
    { cajas: 0, unidades: 0, peso: 0 },
  ],
  [
    'the weight alone where people say in what it was bought',
    { cantidades_maesur },
    { peso: 2, unidsInPackage: 6 },
    { unidades: 0, peso: 2, surtidos: [0] },
  ],
])('a code that was read counts %s', (_, fields, code, added) => {
  // A partial match, so a row may leave out amounts that it doesn't state. The code goes in twice
  // because entriesOf counts packages and addedOf turns them into units.
  expect(addedOf(line(fields), entriesOf(line(fields), code), code)).toMatchObject(added);
});

// The order of the pairs is the order of the fields. With units of purchase the loose units are
// read from unidades_sueltas, 19 here, instead of being worked out from the 27.
it.each<[string, Partial<ValidacionInventario>, Inventario, [name: unknown, before: number][]]>([
  ['boxes first', {}, inventory(), [['cajas', 2], ['unidades', 3]]], // prettier-ignore
  ['units alone', { unidades_caja: 1 }, inventory(), [['unidades', 27]]],
  ['the weight first', { unidades_caja: 1, val_inv_peso: 'P' }, inventory(), [['peso', 3.5], ['unidades', 27]]], // prettier-ignore
  [
    'no weight in units of measure',
    { unidades_caja: 1, val_inv_peso: 'P' },
    inventory('S'),
    [['unidades', 27]],
  ],
  [
    'loose units, then those in which it is bought',
    { cantidades_maesur, unidades_sueltas: '19', cajas: '1' },
    inventory(),
    [['unidades', 19], [0, 2]], // prettier-ignore
  ],
])('asks for %s, beside what was counted', (_, fields, head, asked) => {
  const names = askedOf(line(fields), head, {});
  expect(names.map((name) => [name, countedBefore(line(fields), name)])).toEqual(asked);
});

// The box in the entries is what brings the field back: with empty entries the same line asks for
// loose units and place 0 alone.
it('shows a box that a code has counted also where boxes are not asked for', () => {
  const of = line({ cantidades_maesur });
  expect(askedOf(of, inventory(), entriesOf(of, { cantidad_leida: 12 }))).toEqual(['cajas', 'unidades', 0]);
});
