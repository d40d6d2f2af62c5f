/*
 * Checks the records that the server gets, for both ways of counting: totals and additions for a
 * line sent at once, and waitingCount followed by uploadLine for one that waited on the device.
 * The second path starts from a line that withAdded has already changed, whereas totals does that
 * addition itself. Articles with and without bought units are tried, because their records differ
 * in fields.
 */
import { describe, expect, it } from 'vitest';

import { ValidacionInventario } from '../inventario';
import { withAdded } from './amounts';
import { additions, totals, uploadLine, waitingCount } from './count-records';

/**
 * These are 11 units by the time they are counted, as RestoVta joins them. A box of 12 and 3 loose
 * units then make the 26 expected below, and 2.5 + 0.5 kg make 3.
 */
const line = (fields: Partial<ValidacionInventario> = {}): ValidacionInventario => ({
  ...{ empresa: '1', restaurante: '03', almacen: '1', inventario: '701', articulo: '62' },
  ...{ unidades: '10', RestoVta: '1', kgs: '2.5', unidades_caja: '12' },
  ...fields,
});
const BOUGHT = { descripcion_unidad_medida_compra: 'Caja', equivalencia_con_umb: '4', unidades_reales: '2' };
const bought = () => line({ cantidades_maesur: [BOUGHT], unidades_sueltas: '3', cajas: '1' });
const added = { cajas: 1, unidades: 3, peso: 0.5, surtidos: [] };
/**
 * On the line above this makes 11 + 3 + 2 × 4 = 22 units.
 */
const addedBought = { cajas: 0, unidades: 3, peso: 0, surtidos: [2] };

/** The server reads some of it by its order. */
const asSent = (record: object) => JSON.stringify(record);

describe('a line that is sent at once', () => {
  it('has its totals, and the shelf where that is known', () => {
    const total = { cantidad_real: 26, desglose_maesur: [], peso_real: 3 };
    const rest = { unidades_sueltas: 0, cajas: 0, timestamp: null, client_id: null };
    // Comparing the JSON also checks the order of the keys, which toEqual would ignore. It drops
    // undefined values too, so without a shelf the key is gone altogether.
    expect(asSent(totals(line(), added, '12'))).toBe(asSent({ ...total, codigo_estanteria: '12', ...rest }));
    expect(asSent(totals(line(), added))).toBe(asSent({ ...total, ...rest }));
  });

  it('has what was typed beside what was counted before of the units in which it is bought', () => {
    // The bought unit keeps its earlier unidades_reales of '2'; the 2 just typed stand beside it,
    // with their 2 × 4 = 8 base units.
    expect(totals(bought(), addedBought, 0)).toMatchObject({
      ...{ cantidad_real: 22, unidades_sueltas: 6, cajas: 1 },
      desglose_maesur: [{ ...BOUGHT, unidades: 2, unidades_equivalentes_a_umb: 8 }],
    });
  });

  it('has only what is added where the lot is known, every bought unit in it', () => {
    expect(additions(line(), added)).toEqual({ peso: 0.5, unidades: 3, cajas: 1 });
    // An addition has no breakdown, so the 2 bought units are turned into base units: 3 + 2 × 4 =
    // 11.
    expect(additions(bought(), addedBought)).toEqual({ peso: 0, unidades: 11, cajas: 0 });
  });
});

describe('a count that waits', () => {
  it('is uploaded with its totals and who counted it', () => {
    const marks = { client_id: 'tablet-7', timestamp: '2027-01-01 22:00:00' };
    // The box is in cantidad_real as 12 units, and cajas stays 0: without bought units, withAdded
    // keeps no separate tally of boxes.
    expect(uploadLine(waitingCount(withAdded(line(marks), added), added))).toEqual({
      ...{ articulo: '62', unidades_caja: '12', cantidad_real: 26, peso_real: 3, desglose_maesur: [] },
      ...{ codigo_estanteria: 0, unidades_sueltas: 0, cajas: 0, ...marks },
    });
  });

  it('has the units in which it is bought as they are counted by now, nothing of them typed', () => {
    // An empty box size must reach the server as 1. Here the 2 new bought units are already in
    // unidades_reales, 2 + 2 = 4, so unidades is 0.
    const sent = uploadLine(
      waitingCount(withAdded({ ...bought(), unidades_caja: '' }, addedBought), addedBought),
    );
    expect(sent).toMatchObject({
      ...{ unidades_caja: 1, cantidad_real: 22, unidades_sueltas: 6 },
      desglose_maesur: [{ unidades_reales: 4, unidades: 0 }],
    });
    // toMatchObject would let an extra key pass, so its absence is checked separately.
    expect(Object.keys(sent)).not.toContain('codigo_estanteria');
  });
});
