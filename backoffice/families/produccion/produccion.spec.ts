/*
 * These tests drive the production routes through the office helpers and compare both the replies
 * and the state behind them. Stock is read as a pair of kilograms and units, so that each step
 * shows what it took or gave back. The longer tests are sequences: later calls use the number of
 * the production started first, and later figures build on earlier ones.
 */
import { describe, expect, it } from 'vitest';
import { useOffice } from '../spec-office.ts';

const { office, call, production, stock } = useOffice();
/**
 * Read afresh at each call, so it follows productions that are added during a test.
 */
const last = () => office().data.productions.at(-1);

/** An ingredient with two lots, the second one deleted again on the screen. */
const meat = (weight: number) => ({
  art_asociado: '55',
  lotes: ['TR-5510', 'TR-5498'],
  pesos: [weight, 1],
  units: [1, 1],
  lotes_internos: ['105', '106'],
  lotes_borrados: [false, true],
  desglose_peso: [{ pesos: [weight], cantidad: 1, peso_total: weight }, null],
});
/**
 * A counted ingredient: the weight is empty and 12 units are taken, so in the stock only the units
 * move.
 */
const eggs = { art_asociado: '73', lotes: ['H-2291'], pesos: [''], units: [12], lotes_internos: [0] };

it('a production lives from its start to its deletion, and the stock with it', async () => {
  const start = { materia_prima: [meat(2.4), eggs], idBalanza: '1', codigo_empleado: '2' };
  const { reply: started } = await production('POST', '1/1/1/21', start);
  expect(started).toMatchObject({
    ...{ articulo: '21', articulo_data: { codigo: '21' }, nombre_balanza: 'Mesa de producción' },
    ...{ codigo_empleado: '2', pendiente_iniciar: 'N', pausada: 'N' },
  });
  // From 22.400 kg and 5 units, the meat takes 2.4 kg and 1 unit. The lot marked as deleted is not
  // touched, and the eggs fall from 180 to 168.
  expect([stock('TR-5510'), stock('TR-5498'), stock('H-2291')]).toEqual([
    ['20.000', '4'],
    ['6.150', '2'],
    ['10.800', '168'],
  ]);

  const key = `1/1/${started.num_prod}/1`;
  // The two weights add up to 3.73456, which the production is expected to show as 3.7346, with
  // four decimals.
  for (const peso of [2.5, 1.23456]) {
    await production('POST', `Detalle/${key}/0/21`, { unidades: 1, peso, idImpresora: '1' });
  }
  expect((await production('GET', `pausa/${key}/21`)).reply).toMatchObject({ pausada: 'S', idBalanza: '0' });
  // Pausing a production that is already paused is no error.
  expect((await production('GET', `pausa/${key}/21`)).status).toBe(200);
  expect(last()).toMatchObject({ peso: '3.7346', unidades: '2', etiquetas_impresas: '2' });
  // The scale may be absent, empty behind the slash, or named; the first two resume without a
  // scale.
  for (const [scale, held] of [
    ['', '0'],
    ['/', '0'],
    ['/2', '2'],
  ]) {
    const { reply } = await production('GET', `continua-produccion-pausada/${key}/21${scale}`);
    expect(reply).toMatchObject({ pausada: 'N', idBalanza: held });
  }

  // The lots of a line that comes without them stay as they are.
  const corrected = { materia_prima: [meat(30), { art_asociado: '73' }] };
  // The new statement replaces the old one instead of adding to it: 22.400 less 30 gives -7.600.
  // The shortage is reported in the reply, but the change still goes through.
  expect((await production('POST', `update-materia-prima/${key}/21`, corrected)).reply).toMatchObject({
    lote: started.lote,
    errores_mat_prima: 'Al lote TR-5510 de Carne picada de ternera le faltan 7.600 kg.',
  });
  expect([stock('TR-5510'), stock('H-2291')]).toEqual([
    ['-7.600', '4'],
    ['10.800', '168'],
  ]);
  // Just one lot is expected, as the one that was deleted on the screen is not kept.
  expect((await production('GET', `MateriaPrima/lotes/${key}/55/21`)).reply).toMatchObject([
    { lote: 'TR-5510', pesoVolRestado: '30.000', pesos_desglose_json: '[30]' },
  ]);

  await production('DELETE', `${key}/21`);
  // Deleting returns the corrected 30 kg, not the 2.4 kg of the start, and with them the meat unit
  // and the 12 eggs.
  expect([stock('TR-5510'), stock('H-2291')]).toEqual([
    ['22.400', '5'],
    ['10.800', '180'],
  ]);
  // The number of a deleted production is not given out again, although the production has left
  // the list.
  expect((await production('POST', '1/1/1/21', start)).reply.num_prod).not.toBe(started.num_prod);
});

describe('a start that is refused leaves nothing behind', () => {
  // A sealed piece that a first production takes before each case, so that the last case asks for
  // a piece already in use.
  const taken = { art_asociado: '44', desglose_lotes: [{ precinto: 'BR730021', peso: 1.62, units: 1 }] };

  it.each([
    ['an article that is not there', '1/1/1/999', {}, 404],
    ['a scale that is not there', '1/1/1/21', { idBalanza: '99' }, 404],
    ['an order that is running', 'inicia-orden-produccion/1/1/1201/1/21', {}, 409],
    ['a sealed piece that is in another production', '1/1/1/22', { materia_prima: [meat(1), taken] }, 409],
  ])('%s', async (_, path, start, status) => {
    await production('POST', '1/1/1/22', { materia_prima: [taken] });
    const { productions, lots } = office().data;
    // A deep copy is needed, because the routes change these records in place and a mere reference
    // would change along with them.
    const before = structuredClone({ productions, lots });
    // A case with its own materia_prima replaces the default. In the last case the meat stands
    // before the sealed piece, so the unchanged lots also show that no meat was taken before the
    // refusal.
    const { reply, ...refused } = await production('POST', path, { materia_prima: [meat(1)], ...start });
    // With the reply split off, nothing but the status may be left over.
    expect(refused).toEqual({ status });
    expect(reply.error).toEqual(expect.any(String));
    expect({ productions, lots }).toEqual(before);
  });
});

it('lists the orders that wait by their area, until they are started', async () => {
  const path = 'producciones-pendientes-iniciar/1/1?atributos_devolver=codigo&order_by=fecha, articulo';
  const { reply } = await production('GET', path);
  expect(reply['3']).toMatchObject([{ num_prod: '1207', articulo: { codigo: '37' } }]);

  // Starts the waiting orders one by one; pausada 'S' has them begin as paused.
  for (const { num_prod, articulo, pendiente_iniciar } of office().data.productions) {
    if (pendiente_iniciar !== 'S') continue;
    await production('POST', `inicia-orden-produccion/1/1/${num_prod}/1/${articulo}`, { pausada: 'S' });
  }
  // With nothing left to group, the reply is an empty list and not an empty object.
  expect((await production('GET', path)).reply).toEqual([]);
  const { reply: started } = await production('GET', 'all?num_prod=1208&num_lin=1&articulo=30&detalles=true');
  // The lot made at the start is six digits followed by 08, the last two digits of production
  // 1208.
  expect(started).toMatchObject([{ pausada: 'S', lote: expect.stringMatching(/^\d{6}08$/), detalles: [] }]);
});

it('a label that was printed can be scanned as an ingredient', async () => {
  const weighing = { unidades: 1, peso: 2.485, idImpresora: '1', idEtiqueta: '1' };
  const { reply } = await production('POST', 'Detalle/1/1/1202/1/0/28', weighing);
  // Cuts the barcode out of the ZPL print job: the field data between ^FD and ^FS behind the ^BC
  // command.
  const code = /BCN,90\^FH\^FD(\w+)\^FS/.exec(reply.impresiones_ip[0].data)?.[1];
  // The scanned code has to lead back to the article, lot, weight and detail number of the piece
  // just weighed.
  expect((await call('GET', `Articulo/CodigoEAN/1/1/1/${code}`)).reply).toMatchObject({
    articulo: '28',
    lote: office().data.productions.find(({ num_prod }) => num_prod === '1202')?.lote,
    peso: 2.485,
    num_det: 7,
  });
});

it('a selection production takes sealed pieces and gives them back', async () => {
  const { reply: started } = await production('POST', '1/1/1/32', { pausada: 'S' });
  const key = `1/1/${started.num_prod}/1`;
  const lot = office().data.lots.find(({ articulo }) => articulo === '43')?.lote ?? '';
  // A label is asked for only when extra fields are passed, so the plain readings print nothing.
  const read = async (seal: string, more?: object) => {
    const reading = { imprimir_etiqueta: !!more, idImpresora: '1', ...more };
    const { reply } = await production('POST', `Detalle/precinto/${key}/32/${seal}`, reading);
    return reply as { num_det: string }[];
  };

  const [piece] = await read('BR730001');
  expect(piece).toMatchObject({
    peso: '3.880',
    produccion_lote: lot,
    objMateriaPrimaLote: { articulo: '43' },
  });
  // Reading the same seal again answers with the same piece and takes nothing more from the stock.
  expect(await read('BR730001')).toEqual([piece]);
  // An unknown seal gives an empty list, not a refusal.
  expect(await read('OTRO')).toEqual([]);
  await read('BR730002');
  expect(stock(lot)).toEqual(['37.020', '8']);

  const update = { actualiza_peso_precinto: true, num_det_actualizar: piece?.num_det, peso: 3.8 };
  expect(await read('BR730001', update)).toMatchObject([
    { peso: '3.800', impresiones_ip: [{ data: expect.stringContaining('3.800 kg') }] },
  ]);
  // Correcting the weight from 3.880 to 3.800 returns 0.080 kg to the lot; the units stay, as the
  // piece is still taken.
  expect(stock(lot)).toEqual(['37.100', '8']);

  await production('DELETE', `Detalle/seleccion/${key}/1/32/BR730001`);
  // The voided piece stays in the list with anulada 'S', but no longer counts in the totals below.
  expect((await production('GET', `Detalle/seleccion/${key}/32`)).reply).toMatchObject([
    { codigo_precinto_seleccion: 'BR730001', anulada: 'S' },
    { codigo_precinto_seleccion: 'BR730002', anulada: 'N' },
  ]);
  expect(last()).toMatchObject({ peso: '5.140', unidades: '1' });
  // The lot regains the corrected weight and one unit: 37.100 + 3.800 = 40.900.
  expect(stock(lot)).toEqual(['40.900', '9']);
});

it('the sealed pieces that go into a production come back with its recipe, not among its lots', async () => {
  const lot = office().data.lots.find(({ articulo }) => articulo === '44');
  const piece = { peso: 1.62, units: 1, produccion_idRegistroLote: lot?.idRegistro };
  // Marked as deleted, this piece must not turn up in the recipe.
  const deleted = { ...piece, precinto: 'BR730022', borrado: true };
  const lamb = { art_asociado: '44', desglose_lotes: [{ ...piece, precinto: 'BR730021' }, deleted] };
  const { reply: started } = await production('POST', '1/1/1/22', { materia_prima: [lamb] });
  expect(lot).toMatchObject({ kgs: '15.950', unidades: '9' });

  const recipe = await call('GET', `Articulo/Escandallo/1/22?num_prod=${started.num_prod}&num_lin=1`);
  expect(recipe.reply[0].desglose_lotes).toMatchObject([{ precinto: 'BR730021', peso: '1.620' }]);
  const lots = await production('GET', `MateriaPrima/lotes/1/1/${started.num_prod}/1/44/22`);
  // The route for lots leaves out those with a seal, so nothing remains for this ingredient.
  expect(lots.reply).toEqual([]);
});

it.each([
  ['what was weighed', '1201/1/21', '', { cantidad_neta_teorica_por_peso: '7987.2', merma: '249.6' }],
  ['a quantity in kilos', '1201/1/21', '?peso=5&unidades=2', { cantidad_neta_teorica_por_peso: '3200' }],
  ['a quantity in units', '1198/1/24', '?peso=10', { cantidad_teorica_por_peso: '1850' }],
])('works out a recipe for %s', async (_, key, query, line) => {
  // In the second case 5 kg give 3200 g, or 640 g a kilogram; at that rate the 7987.2 of the first
  // belong to 12.48 kg. In the last one peso carries units: 1850 for 10 is 185 each.
  const { reply } = await production('GET', `escandallo/1/1/${key}${query}`);
  expect(reply[0]).toMatchObject({ codigo: '55', sufijo_tipo: 'GR', ...line });
});
