/*
 * Checks three things around the sending of an order: which weight a line is sent with, how sent
 * lines are recognised among those the server has, and what people read about the printers. The
 * helpers build lines of 2 ordered units, which each case overrides.
 */
import { describe, expect, it } from 'vitest';

import { Impresoras } from '../../../models/centro';
import { lineFrom, ReceivedLine } from '../order/order-lines';
import { printerTexts } from './delivery-printers';
import { linesToSave, isRecorded, withoutNews } from './order-to-save';

const BY_WEIGHT = { nombre: 'Merluza', art_peso_venta: 'S' };
const line = (fields: ReceivedLine = {}) =>
  lineFrom({ articulo: '7', ordlin: '1', tipoDetalle: 'N', unidPedidas: '2', unidServidas: '2', ...fields });
/**
 * lots(1.1, 2.2) makes L0 and L1 with one unit each; a negative weight gives -1 unit, and 0 gives
 * none.
 */
const lots = (...weights: number[]) =>
  weights.map((peso_vol, at) => ({ lote: `L${at}`, unidServidas: Math.sign(peso_vol), peso_vol }));

// The weight of lots replaces that of the line: 1.1 and 2.2 count, not 9. Their plain sum is
// 3.3000000000000003, so the expected 3.3 also needs rounding.
describe('a line is sent', () => {
  it.each<[string, ReceivedLine, number | undefined]>([
    ['as it was weighed', { unidValidadas: '2', peso_vol: '1.250' }, 1.25],
    ['with the weight of its lots', { unidValidadas: 2, peso_vol: 9, lotes: lots(1.1, 2.2) }, 3.3],
    ['with that of returned lots', { unidValidadas: -2, lotes: lots(-1.1, -2.2) }, -3.3],
    ['without one where nothing was picked', { unidValidadas: '0.000' }, 0],
    ['without one where nothing was said', { unidValidadas: null }, 0],
    ['not without its weight', { unidValidadas: 1 }, undefined],
    ['not without that of its boxes', { cajasValidadas: 1, lotes: lots(0) }, undefined],
  ])('%s', (_, fields, peso_vol) => {
    // Kept as a function because toThrow has to call it itself.
    const send = () => linesToSave([line({ ...fields, datos_articulo: BY_WEIGHT })]);
    if (peso_vol === undefined) expect(send).toThrow('no lo tiene: "Merluza"');
    else expect(send()).toMatchObject([{ peso_vol, lotes: fields.lotes ?? [] }]);
  });
});

// Numbers may come back as text, such as '2.000' for 2, and lots in another order with a num_lote
// added; none of this makes a difference. A missing piece, another weight, lot or tipoDetalle
// does.
describe('what was sent', () => {
  const picked: ReceivedLine = { unidValidadas: 2, peso_vol: 3.3, lotes: lots(1.1, 2.2) };
  it.each<[string, ReceivedLine, boolean]>([
    [
      'is there as the server writes it',
      {
        ...{ unidValidadas: '2.000', cajasValidadas: '0.000', peso_vol: '3.300' },
        lotes: [
          { num_lote: '2', lote: 'L1', unidServidas: '1.000', cajasServidas: '0.000', peso_vol: '2.200' },
          { num_lote: '1', lote: 'L0', unidServidas: '1.000', cajasServidas: '0.000', peso_vol: '1.100' },
        ],
      },
      true,
    ],
    ['lacks a piece', { ...picked, unidValidadas: 1 }, false],
    ['lacks a weight', { ...picked, lotes: lots(1.1, 2.3) }, false],
    ['has another lot', { ...picked, lotes: lots(1.1, 2.2).map((lot) => ({ ...lot, lote: 'X' })) }, false],
    ['is of another line', { ...picked, tipoDetalle: 'R' }, false],
  ])('%s', (_, recorded, isThere) => {
    const sent = linesToSave([line(picked)]);
    // The line of another article stands first, so a match can't rest on position.
    expect(isRecorded(sent, [line({ articulo: '8' }), line(recorded)])).toBe(isThere);
    const kept = { order: { numped: '1', restaurante: '1', almacen: '1', lineas: [line(recorded)] } };
    kept.order.lineas[0]!.sin_enviar = true;
    // The mark sin_enviar goes only from a line that the server has as it was sent; otherwise it
    // stays, and the line still counts as unsent.
    expect(withoutNews(kept, sent)?.order.lineas[0]?.sin_enviar).toBe(isThere ? undefined : true);
  });

  // This article isn't sold by weight, so the line is sent without one, and the 0.4 that comes
  // back is no difference.
  it('says nothing of a weight that the server works out by itself', () => {
    const sent = linesToSave([line({ unidValidadas: 2 })]);
    expect(isRecorded(sent, [line({ unidValidadas: 2, peso_vol: 0.4 })])).toBe(true);
  });
});

// Codes are compared as numbers, so '2' finds the printer '02'. No printer has '07', so the code
// itself is shown. '0' means none and gives a warning, with a further line of advice for the
// delivery note.
it.each([
  ['0', '0', ['⚠︎ Falta', 'Puede guardar', '⚠︎ IMPRESORA ETIQUETA:\nNO DEFINIDA']],
  ['2', '07', ['IMPRESORA ALBARÁN:\nOficina <b>', 'IMPRESORA ETIQUETA:\n07']],
])('printers %s and %s are %j', (printer_reparto, printer_label_reparto, texts) => {
  const printers = [{ codigo: '02', nombre: 'Oficina <b>' }] as Impresoras[];
  const shown = printerTexts({ printer_reparto, printer_label_reparto }, printers, 'Falta');
  // Each text needs only to contain its fragment, but their number and order must match.
  expect(shown).toEqual(texts.map((text) => expect.stringContaining(text) as string));
});
