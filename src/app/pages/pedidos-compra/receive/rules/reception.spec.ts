/*
 * Follows a reception through its rules: opening an order, comparing what came with what was
 * ordered, changing lines, resuming a kept reception, checking before sending, and searching or
 * scanning. Small builders make an order line and open a reception with it; the tests then pass
 * lines through setReceived, equalised or removed and on to settled, which brings status and
 * amounts up to date. Statuses are written as their raw codes, so a changed code fails here. The
 * screen tests share one reception and derive their variants from it without changing it.
 */
import { describe, expect, it } from 'vitest';

import { DetallePedidoCompra, PedidoCompra, PedidoCompraLinea } from '../../../../models/pedido-compra';
import { incompleteLine } from '../../lines/line-doubts';
import { isValidated, LineaRecepcion, setReceived } from '../reception-line';
import { addedLine, canBeEqualised, equalised, movedToEnd, removed, settled } from './line-changes';
import { signOf } from './line-sign';
import { openReception } from './open-reception';
import { resume } from './resume';
import { lineOfCode } from './scan';
import { doubtsAboutReception } from './send-check';
import { rowsOf, searchedTexts } from './shown-lines';

/**
 * Quantities are mostly texts, so the rules have to convert them. Given fields replace whole
 * defaults: passing extra_data would drop the decimals and the VAT rate.
 */
const source = (fields: Partial<PedidoCompraLinea> = {}): PedidoCompraLinea => ({
  ...{ articulo: '51', num_linea: '1', ordenLinea: 1, descripcion_articulo: 'HARINA' },
  ...{ unidad_medida_des: 'Saco', unidades_por_caja: '6', unid_caja: '6', equivalencia_con_umb: '1' },
  ...{ cant_unid: '4', cant_cajas: '0', cant_kgs: '0', cant_rec_unid: '0', cant_rec_cajas: '0' },
  ...{ tipo_valoracion: 'U', coste_bruto: '2', dto: '', dto2: '', dto_i: '', car: '', car_i: '' },
  ...{ pvu: '', pvc: '', pvkg: '' },
  ...{ pedir_lotes: 'N', pedir_caducidad: 'N', pedir_temperatura: 'N' },
  extra_data: {
    num_decimales: '2',
    num_decimales_coste: '4',
    iva_porc: '0.1',
    peso_medio_unid_surtido: '0.5',
  },
  ...fields,
});
/**
 * A numalb_central of '0' makes the order not one of the central kitchen, so lines are compared
 * with cant_unid and cant_cajas.
 */
const pedido = { numped: '3052', empresa: '1', restaurante: '1', numalb_central: '0' } as PedidoCompra;
/**
 * The true is the device's own choice of manual entry and counts only for an empty mode. With no
 * mode given, lines open filled with what is pending and are settled at once.
 */
const open = (lineas: Partial<PedidoCompraLinea>[], more: Partial<DetallePedidoCompra> = {}) =>
  openReception({ pedido, lineas: lineas.map(source), ...more }, true);
const lineOf = (fields: Partial<PedidoCompraLinea>, more?: Partial<DetallePedidoCompra>) =>
  open([fields], more).lines[0]!;

describe('what is pending of a line', () => {
  // With 3 of 4 units received, a quarter is pending, so 20 kilos become 5. Receiving 6 of 4 units
  // leaves 0, not -2, and doesn't touch the box that is still to come. A line with nothing pending
  // is dropped, hence undefined.
  it.each<[string, Partial<PedidoCompraLinea>, [number, number, number] | undefined]>([
    ['ordered', {}, [4, 0, 0]],
    ['partly received', { cant_unid: '10.3', cant_rec_unid: '5.1' }, [5.2, 0, 0]],
    ['partly received, with its weight', { cant_kgs: '20', cant_rec_unid: '3' }, [1, 0, 5]],
    ['received, with its weight', { cant_kgs: '20', cant_rec_unid: '4' }, undefined],
    ['received in units, not in boxes', { cant_rec_unid: '6', cant_cajas: 2, cant_rec_cajas: 1 }, [0, 1, 0]],
    ['ordered by weight', { cant_unid: '0', cant_kgs: '12.5' }, [0, 0, 12.5]],
    ['not ordered at all', { cant_unid: '' }, undefined],
  ])('%s', (_, fields, pending) => {
    const [line] = open([fields]).lines;
    expect(line && [line.cant_unid, line.cant_cajas, line.kgs_pedidos]).toEqual(pending);
  });
});

// Only the empty text asks the device; a missing mode counts as not manual.
it.each<[string | undefined, boolean, boolean]>([
  ['S', true, true],
  ['L', false, true],
  ['', true, false],
  ['N', false, false],
  [undefined, false, false],
])('the order enters quantities by %j', (mode, isManual, isAgainstNote) => {
  const reception = open([{ cant_kgs: '20' }], { entrada_albaranes_pedido_0_zantivo: mode });
  expect(reception).toMatchObject({
    entrada_manual_cant_alb_ped: isManual,
    entrada_albaranes_pedido: isAgainstNote,
  });
  const kgs = isManual ? 0 : 20;
  expect(reception.lines[0]).toMatchObject({
    unids: isManual ? 0 : 4,
    kgs,
    cant_kgs: kgs,
    kgs_recibidos: kgs,
  });
  // Manual lines aren't settled on opening, so they keep the empty status until something is
  // recorded; the others already match the order.
  expect(reception.lines[0]?.status).toBe(isManual ? '' : '1');
});

describe('what came is compared with what was ordered', () => {
  // Weight decides only where no units or boxes were ordered, with a tolerance of a tenth: of 12.5
  // kilos, 12.18 is 0.32 short and within 1.25, while 8 is 4.5 short. Units and boxes are compared
  // separately, so 12 units don't stand for 3 boxes.
  it.each<[string, Partial<PedidoCompraLinea>, [number, number, number], string]>([
    ['all of it, heavier', { cant_kgs: '20' }, [4, 0, 20.4], '1'],
    ['less', {}, [3, 0, 0], '2'],
    ['nothing', {}, [0, 0, 0], '3'],
    ['boxes alone', { cant_unid: 0, cant_cajas: 3 }, [0, 3, 0], '1'],
    ['units in place of boxes', { cant_unid: 0, cant_cajas: 3 }, [12, 0, 0], '2'],
    ['boxes without the loose units', { cant_cajas: 3 }, [0, 3, 0], '2'],
    ['weight alone, a little less', { cant_unid: 0, cant_kgs: '12.5' }, [0, 0, 12.18], '1'],
    ['a crate less by weight', { cant_unid: 0, cant_kgs: '12.5' }, [0, 0, 8], '2'],
  ])('%s', (_, fields, [unids, cajas, kgs], status) => {
    // A copy, because setReceived writes into the line it gets.
    const line = { ...lineOf(fields, { entrada_albaranes_pedido_0_zantivo: 'S' }) };
    setReceived(line, { unids, cajas, kgs });
    expect(settled(line, false).status).toBe(status);
  });

  // Four units were ordered, so weight alone leaves the status at zero quantity; the text of what
  // was received makes the sign tell the two apart.
  it.each([
    [0, 'LINE_NOT_ARRIVED'],
    [1.2, 'LINE_DIFFERENT'],
  ])('fish that weighs %s and was not counted: %s', (kgs, text) => {
    const line = { ...lineOf({ cant_kgs: '11' }), validado: 'S' };
    setReceived(line, { unids: 0, cajas: 0, kgs });
    expect(signOf(settled(line, false)).text).toBe(text);
  });

  it('with what the central kitchen was asked for', () => {
    const central = { pedido: { ...pedido, numalb_central: '8801' } };
    // The 4 pending units are filled in as received but compared with the 8 asked of the central
    // kitchen, so they differ.
    expect(lineOf({ unid_pedidas_central: '8' }, central).status).toBe('2');
    expect(lineOf({ unid_pedidas_central: '4' }, central).status).toBe('1');
  });

  it('once nothing is missing any more', () => {
    const line = lineOf({ pedir_lotes: 'S', pedir_temperatura: 'S', pedir_caducidad: 'SO' });
    expect(line).toMatchObject({ status: '4', allowToSetSameQty: false });
    // A temperature of 0 counts as given. The expiration date is only optional, so it isn't listed
    // while something mandatory is lacking.
    expect(signOf({ ...line, temperatura: 0 })).toMatchObject({ name: 'incomplete', lacks: ['LOT'] });
    expect(lineOf({ pedir_lotes: 'SO' }).status).toBe('5');
  });
});

it('the ordered text names what can be filled in', () => {
  const line = lineOf({ cant_cajas: '2', cant_kgs: '12.5' });
  expect(line.desc_unidades_cajas_pedidas).toBe('2 Cajas / 4 Saco / 12,500\u00a0KGs');
  expect(line).toMatchObject({ mostrar_cajas: true, mostrar_unidades: true, mostrar_kilos: true });
  // In units of measure the weight is left out unless the line already asks to show kilos, and
  // this one is priced by unit.
  const inUnits = lineOf({ cant_kgs: '12.5' }, { usar_unidades_medida: true });
  expect(inUnits).toMatchObject({ desc_unidades_cajas_pedidas: '4 Saco', mostrar_kilos: false });
});

it('a line is priced by what came, whatever name its weight has, and others keep their amounts', () => {
  const reception = open([{ tipo_valoracion: 'P', cant_kgs: '20' }, {}], {
    entrada_albaranes_pedido_0_zantivo: 'L',
  });
  const [line, other] = reception.lines as [LineaRecepcion, LineaRecepcion];
  const lighter = { ...line };
  setReceived(lighter, { unids: 4, cajas: 0, kgs: 18 });
  // 18 kilos at 2 are 36, and 10% VAT makes 39.60.
  expect(settled(lighter, false).importe_calculado).toBe('39.60');
  const gone = settled(removed(line), false);
  expect(gone).toMatchObject({ deleted: true, unids: 0, kgs: 0, cant_kgs: 0, kgs_recibidos: 0, status: '3' });
  expect(Number(gone.importe_calculado)).toBe(0);
  // The very same object must come back when nothing has changed.
  expect(settled(other, false)).toBe(other);
});

it('one tap says that all has come', () => {
  const reception = open([{ cant_kgs: '20' }], { entrada_albaranes_pedido_0_zantivo: 'S' });
  const [line] = reception.lines as [LineaRecepcion];
  expect(canBeEqualised(line, reception)).toBe(true);
  const equal = settled(equalised(line), false);
  expect(equal).toMatchObject({ unids: 4, kgs: 20, cant_kgs: 20, kgs_recibidos: 20, status: '1' });
  expect(equal.desc_recibido).toBe(line.desc_unidades_cajas_pedidas);
  expect([isValidated(equal), canBeEqualised(equal, reception)]).toEqual([true, false]);
  // The line that was passed in stays untouched, so equalising works on a copy.
  expect(line.unids).toBe(0);
});

it('of an article that was not ordered anything can be filled in', () => {
  const added = addedLine(source({ tipo_compra: 'K', ordenLinea: 9 }), pedido);
  expect(added).toMatchObject({
    status: '7',
    num_linea: null,
    numped: '3052',
    cant_unid: 0,
    validado: false,
  });
  // Boxes of 6 and the tipo_compra 'K' are what showAllQuantities asks for before it shows boxes
  // and kilos.
  expect(added).toMatchObject({ mostrar_unidades: true, mostrar_cajas: true, mostrar_kilos: true });
});

it('only missing data holds a reception back; the rest is asked about', () => {
  const status = (...codes: string[]) => codes.map((code) => ({ status: code }) as LineaRecepcion);
  expect(incompleteLine(status('1', '4'))?.status).toBe('4');
  expect(incompleteLine(status('1', '5', '3'))).toBeUndefined();
  // The '1' here is unticked and still raises no doubt, because no line has been ticked at all;
  // the last check ticks one, and the other is then asked about.
  expect(doubtsAboutReception(status('1', '6', '7', '0'))).toEqual([]);
  expect(
    doubtsAboutReception(status('3', '2', '', '5', '3')).map(([text, { lines }]) => [text, lines]),
  ).toEqual([
    ['A:LINES_LACK_OPTIONAL_INFO', 1],
    ['A:LINES_NOT_DEFINED', 1],
    ['A:LINES_WITH_DIFFERENT_QUANTITIES', 1],
    ['A:LINES_WITH_ZERO_QUANTITY', 2],
  ]);
  const [ticked, other] = status('1', '1') as [LineaRecepcion, LineaRecepcion];
  expect(doubtsAboutReception([{ ...ticked, validado: true }, other])).toEqual([
    ['A:LINES_NOT_VALIDATED', { lines: 1 }],
  ]);
});

it('goes on with what was kept, but for lines that another device has received since', () => {
  const lines = ['1', '2', '3', '4'].map((num_linea) => ({ num_linea, articulo: `A${num_linea}` }));
  const before = open(lines);
  const done = before.lines.map((line) => settled(equalised(line), false));
  const code = { cod_art: '99', cod_ean: '8400000000099' };
  const added = { ...addedLine(source({ articulo: '99' }), pedido), codigoEanAsignado: code };
  const kept = {
    cabecera: { ...pedido, numalb_prov: 'A-1' },
    lineas: [...done.slice(0, 3), before.lines[3]!, added],
  };
  const now = open([lines[0]!, { ...lines[1], cant_rec_unid: '1' }, { ...lines[3], cant_rec_unid: '1' }]);
  const { reception, changed } = resume(now, kept);
  expect(reception.lines.map(({ articulo, unids }) => [articulo, unids])).toEqual([
    ['A1', 4],
    ['A2', 3],
    ['A4', 3],
    ['99', 0],
  ]);
  // A4 starts afresh too, but it was neither validated nor removed, so nothing recorded is lost
  // and it isn't reported.
  expect(changed.map(({ articulo }) => articulo)).toEqual(['A2', 'A3']);
  expect(reception.order.numalb_prov).toBe('A-1');
  expect(reception.barcodes).toContain(code);
});

describe('on the screen', () => {
  const barcodes = [
    { cod_art: '51', cod_ean: '8412345000518' },
    { cod_art: '99', cod_ean: '8412345000990' },
  ];
  // Places 0 and 2 share article '51', and the barcode of '99' belongs to no line; the search and
  // scan cases rest on both.
  const reception = open(
    ['Harina', 'Salmón', 'Harina', 'Sal'].map((descripcion_articulo, at) => ({
      ...{ descripcion_articulo, articulo: at % 2 ? `7${at}` : '51', num_linea: at, ordenLinea: at * 5 },
    })),
    { codigos_ean: barcodes, entrada_albaranes_pedido_0_zantivo: 'L' },
  );
  const view = { movesToEnd: false, showsValidated: false, term: '', resting: new Set<number>() };
  const with0 = (line: LineaRecepcion) => ({
    ...reception,
    lines: [settled(line, false), ...reception.lines.slice(1)],
  });
  const ticked = with0(equalised(reception.lines[0]!));
  const gone = with0(removed(reception.lines[0]!));
  const last = with0(movedToEnd(equalised(reception.lines[0]!)));

  it.each<[string, typeof reception, Partial<typeof view>, number[]]>([
    ['what is ticked off is hidden', ticked, {}, [1, 2, 3]],
    ['but not at once', ticked, { resting: new Set([0]) }, [0, 1, 2, 3]],
    ['nor when it is wanted', ticked, { showsValidated: true }, [0, 1, 2, 3]],
    ['nor when it is looked for', ticked, { term: 'harina' }, [0, 2]],
    ['what is removed is hidden', gone, { showsValidated: true }, [1, 2, 3]],
    ['or stays, where nothing is hidden', gone, { movesToEnd: true }, [0, 1, 2, 3]],
    ['where what is ticked off moves to the end', last, { movesToEnd: true }, [1, 2, 3, 0]],
    ['a name is found without its accent', reception, { term: ' salmon' }, [1]],
    ['and an article by its barcode', reception, { term: '8412345000518' }, [0, 2]],
  ])('%s', (_, shown, wanted, ids) => {
    // rowsOf gives back hidden rows too, only marked, so they are filtered before the ids are
    // compared.
    const rows = rowsOf(shown, { ...view, texts: searchedTexts(shown), ...wanted }).filter(
      ({ isShown }) => isShown,
    );
    expect(rows.map(({ id }) => id)).toEqual(ids);
  });

  // In the GS1 label, 01 opens a 14-digit article code, here the barcode with a leading 0, and 10
  // opens the lot. A barcode known for an article without a line gives another error than an
  // unknown one.
  it.each<[string, typeof reception, string, unknown]>([
    ['its line', reception, '8412345000518', { id: 0, label: {} }],
    ['the next line of the article', ticked, '8412345000518', { id: 2, label: {} }],
    ['no line that was removed', gone, '8412345000518', { id: 2, label: {} }],
    ['the line with its lot', reception, '010841234500051810L-7', { id: 0, label: { lote: 'L-7' } }],
    ['no line', reception, '8412345000990', 'E:ARTICLE_UNAVAILABLE_IN_ORDER'],
    ['nothing that is known', reception, '8412345000211', 'E:BARCODE_NOT_FOUND_IN_ORDER'],
  ])('a code leads to %s', (_, scanned, code, found) => {
    expect(lineOfCode(scanned, code)).toEqual(found);
  });
});
