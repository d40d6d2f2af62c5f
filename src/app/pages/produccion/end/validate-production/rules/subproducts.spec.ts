/*
 * Joins two article lines with three records and checks the rows and their totals, with amounts
 * given as strings.
 */
import { expect, it } from 'vitest';

import { LineaSubproducto, ProduccionSubproducto } from '../../../../../models/produccion';
import { producedSubproducts, subproductTotals } from './subproducts';

it('a subproduct has all that was recorded of it', () => {
  const lines = ['33', '40'].map((art_asociado) => ({ art_asociado }) as LineaSubproducto);
  const record = (art_asociado: string, pesoVolRestado: string, unidRestadas: string) =>
    ({ art_asociado, pesoVolRestado, unidRestadas }) as ProduccionSubproducto;
  // The record of '9' belongs to neither line, so its 5 units must reach no row and no total.
  const rows = producedSubproducts(lines, [
    record('33', '0.1', '1'),
    record('33', '0.2', '2'),
    record('9', '5', '5'),
  ]);
  // Plain addition of 0.1 and 0.2 gives 0.30000000000000004, which would fail here.
  expect(rows).toMatchObject([
    { articulo: { codigo: '33' }, cantidad: 3, cantidad_teorica_por_peso: 0.3 },
    { cantidad: 0, cantidad_teorica_por_peso: 0 },
  ]);
  expect(subproductTotals(rows)).toEqual({ peso: 0.3, etiquetas: 3 });
});
