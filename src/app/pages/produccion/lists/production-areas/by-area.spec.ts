/*
 * Checks how pending productions are grouped under the chosen areas, with spoiled records dropped
 * and the search applied inside each group.
 */
import { expect, it } from 'vitest';

import { Produccion } from '../../../../models/produccion';
import { productionsByArea } from './by-area';

const production = (num_prod: string, desc_corta: string) =>
  ({ num_prod, num_lin: '1', articulo: { codigo: '21', desc_corta } }) as Produccion;

it('lists the productions of the chosen areas that are whole and hold the searched text', () => {
  const beef = production('12', 'Ternera «a la jardinera»');
  const bread = production('14', 'Pan de masa madre');
  const areas = [
    { codigo: '3', nombre: 'Obrador' },
    { codigo: '9', nombre: 'Vacía' },
  ];
  // Each variant is the valid beef production with a single field spoiled, so only that field can
  // be the reason why it is dropped.
  const broken = [{ num_lin: '' }, { num_prod: null }, { articulo: null }, { articulo: {} }].map(
    (fields) => ({
      ...beef,
      ...fields,
    }),
  );
  // Area 1 has a production but isn't chosen, and area 9 is chosen but has nothing pending:
  // neither may yield a group.
  const pending = { '1': [beef], '3': [beef, bread, ...(broken as Produccion[])] };
  const found = (term: string) =>
    productionsByArea(areas, pending, term).map(({ total, productions }) => [total, productions]);
  expect(found('')).toEqual([[2, [beef, bread]]]);
  expect(found(' masa MADRE')).toEqual([[2, [bread]]]);
  // The total stays 2 although nothing is found, because it is counted before the search.
  expect(found('no hay')).toEqual([[2, []]]);
});
