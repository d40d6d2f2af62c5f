/*
 * Tests changes of state, transfers, waste and the ways to replenish a warehouse, by sending
 * requests and then reading the office's data directly. The figures build on the sample data:
 * production 1123, for one, has 12 units of which 4 have already changed state. Each test counts
 * from those figures again, whatever the tests before it have moved. Refusals are checked twice
 * over, by their answer and by data that stayed as it was.
 */
import { describe, expect, it } from 'vitest';
import { useOffice } from '../spec-office.ts';

const { office, call, production, stock } = useOffice();

const find = (num_prod: string) => office().data.productions.find((one) => one.num_prod === num_prod)!;
/**
 * Adds up the lots of all warehouses of the restaurant; quantities are stored as texts, hence
 * `Number`.
 */
const stockOf = (restaurante: string, articulo: string) =>
  office()
    .data.lots.filter((lot) => lot.restaurante === restaurante && lot.articulo === articulo)
    .reduce((total, { unidades }) => total + Number(unidades), 0);

describe('a change of state', () => {
  // The request names the lot and the article, not the production number, so productions that
  // share a lot compete for the quantity. `changes` comes last and can also blank a field with
  // `undefined`.
  const change = (num_prod: string, changes: object = {}) => {
    const { articulo, lote } = find(num_prod);
    return production('POST', `cambio_estado/1/1/${lote}`, {
      num_etiquetas: 2,
      estado: '2',
      idImpresora: '1',
      cantidad_cambio_estado_parcial: 5,
      almacen_cambio: '1',
      usuario_cambio: 'demo',
      dispositivo_cambio: 'DEMO',
      valor_medicion_1: -18,
      cod_articulo: articulo,
      ...changes,
    });
  };

  it('moves a part or all that is left, and twice what is sent twice', async () => {
    const { reply } = await change('1123');
    expect(reply.impresiones_ip).toHaveLength(2);
    expect(reply.impresiones_ip[0].data).toMatch(/Tarta de queso.*Congelado/);
    // The 4 that had changed before and the 5 of this request.
    expect(find('1123').cantidad_modificada_estado).toBe('9');
    await change('1123', { cantidad_cambio_estado_parcial: 1 });
    await change('1123', { cantidad_cambio_estado_parcial: 1 });
    // A quantity of 0 stands for all that is left: 4 + 5 + 1 + 1 makes 11 of 12, so this one moves
    // the last 1.
    await change('1123', { cantidad_cambio_estado_parcial: 0, estado: 4, num_etiquetas: 0 });
    expect(find('1123').cantidad_modificada_estado).toBe('12');
    expect(office().data.stateChanges.map(({ cantidad }) => cantidad)).toEqual(['5', '1', '1', '1']);
    // The request still carries -18, yet this state keeps no measurement. The device is recorded
    // by its name, not by the 'DEMO' that was sent.
    expect(office().data.stateChanges.at(-1)).toMatchObject({
      estado: '4',
      num_etiquetas: '0',
      valor_medicion_1: '',
      usuario: 'demo',
      dispositivo: 'Tablet obrador',
    });
  });

  it('takes the newest production of a lot first', async () => {
    await change('1125', { cantidad_cambio_estado_parcial: 10 });
    // Both productions have the same lot. The request was built from 1125, yet 9 of the 10 come
    // from 1126 and only the remaining 1 from 1125.
    expect(['1125', '1126'].map((number) => find(number).cantidad_modificada_estado)).toEqual(['1', '9']);
  });

  // The numbers sit just past the limits: 12 less 4 leaves 8, so 8.1 is too much, and -17.9 is
  // just above the -18 that passes elsewhere. The 0 asks for all that is left, which fails on 1131
  // because nothing is.
  it.each([
    ['more than there is', '1123', { cantidad_cambio_estado_parcial: 8.1 }, 'solo quedan 8'],
    ['nothing', '1131', { cantidad_cambio_estado_parcial: 0 }, 'no queda nada'],
    ['less than nothing', '1123', { cantidad_cambio_estado_parcial: -1 }, 'La cantidad no es válida'],
    ['without its measurement', '1123', { valor_medicion_1: undefined }, 'Falta un valor'],
    ['out of its range', '1123', { valor_medicion_1: -17.9 }, 'debe estar entre -30 y -18'],
    ['of another article', '1123', { cod_articulo: '21' }, 'No hay ninguna producción'],
    ['from no device', '1123', { dispositivo_cambio: '' }, 'Falta el identificador'],
  ])('is refused: %s', async (_, number, changes, error) => {
    // Taken before the request, so that a refusal that had already moved part of the quantity
    // would show.
    const moved = find(number).cantidad_modificada_estado;
    const { status, reply } = await change(number, changes);
    expect([status >= 400, reply.error]).toEqual([true, expect.stringContaining(error)]);
    expect([find(number).cantidad_modificada_estado, office().data.stateChanges]).toEqual([moved, []]);
  });

  it('asks what there is: the state, what has gone, and who produced it where', async () => {
    // The filter holds quotes and percent signs, so it has to be encoded before it can go into the
    // address.
    const asked = 'empresa=1&restaurante=1&almacen=1&origin=status-change&devolver_nombre_empleado=true';
    const read = async (number: string) =>
      (
        await production(
          'GET',
          `all?${asked}&where=${encodeURIComponent(`lote LIKE "%${find(number).lote}%"`)}`,
        )
      ).reply[0] as unknown;
    expect(await read('1123')).toMatchObject({
      unidades: '12',
      cantidad_modificada_estado: '4',
      estado_articulo: '1',
      desc_estado_articulo: 'Fresco',
      name_restaurante_produccion: 'Obrador Central',
      nombre_empleado: 'Iker Otxoa Mendía',
    });
    expect(await read('1130')).toMatchObject({ name_restaurante_produccion: 'Casa Marina Mercado' });
    expect(await read('1131')).toMatchObject({ estado_articulo: '0', desc_estado_articulo: '' });
    // Nobody has said it of this one.
    expect(await read('1198')).toMatchObject({ estado_articulo: '1' });
    expect((await call('GET', 'Articulo/Estado/1/39/3')).reply).toMatchObject({ nombre: 'Descongelado' });
  });
});

describe('a transfer', () => {
  // One line is 5 loose units and 2 boxes of 20, 45 units in all.
  const line = { articulo: '24', unidades: 5, cajas: 2, unid_caja: '20' };
  const send = (changes: object = {}) =>
    call('POST', '../Stock/TrasvaseGeneroEntreCentros/1/1', {
      lineas: [line],
      restaurante: '1',
      centro_dest: '3',
      almacen_origen: '1',
      almacen_destino: '6',
      fecha_trasv: '20270305',
      ...changes,
    });

  it('takes goods from one restaurant to another, each time that it is sent', async () => {
    const before = [stockOf('1', '24'), stockOf('3', '24')] as const;
    expect((await send()).reply).toEqual({ numtrasv: '501' });
    expect((await send()).reply).toEqual({ numtrasv: '502' });
    // Two sendings of 45 make 90: a repeated request is a new transfer with its own number, not a
    // duplicate to be dropped.
    expect([stockOf('1', '24'), stockOf('3', '24')]).toEqual([before[0] - 90, before[1] + 90]);
    // A transfer without lines is accepted and recorded as well.
    expect((await send({ lineas: [] })).status).toBe(200);
    expect(office().data.transfers).toMatchObject([{ lineas: [{ cajas: '2' }] }, {}, { lineas: [] }]);
  });

  it('lets people change the state of a lot where it has come to', async () => {
    const { lote } = find('1198');
    // Posts to restaurant 3, while `change` above posts to restaurant 1.
    const thaw = (cantidad: number) =>
      production('POST', `cambio_estado/1/3/${lote}`, {
        ...{ num_etiquetas: 1, estado: '3', idImpresora: '1', dispositivo_cambio: 'DEMO' },
        ...{ cantidad_cambio_estado_parcial: cantidad, cod_articulo: '24' },
      });
    // Nothing of the lot has come to restaurant 3 yet, so it is not found there.
    expect((await thaw(1)).status).toBe(404);
    await send({ lineas: [{ articulo: '24', unidades: 5, cajas: 0, unid_caja: '20' }] });
    await send({ lineas: [{ articulo: '24', unidades: 3, cajas: 0, unid_caja: '20' }] });
    // The limit is the sum of both transfers, 5 + 3: 9 is refused and 8 goes through.
    expect((await thaw(9)).reply.error).toContain('solo quedan 8');
    expect((await thaw(8)).status).toBe(200);
  });

  // The first case asks for 45 and 405 of one article, so its lines have to be judged by their sum
  // of 450. Each other case changes just what its title names and leaves the rest of the request
  // valid.
  it.each([
    [
      'more than there is, on two lines',
      { lineas: [line, { ...line, cajas: 20 }] },
      'Hamburguesa de ternera',
    ],
    ['to a warehouse that takes no part', { almacen_origen: '3' }, 'Congelador de expedición'],
    ['to a warehouse of another restaurant', { almacen_destino: '4' }, 'no tiene el almacén 4'],
    ['to itself', { centro_dest: '1', almacen_destino: '2' }, 'tiene que ser otro'],
    ['on a day written otherwise', { fecha_trasv: '2027-03-05' }, 'La fecha'],
  ])('is refused: %s', async (_, changes, error) => {
    // A copy, because a plain reference would show the same changes as the lots themselves and the
    // comparison could not fail.
    const before = structuredClone(office().data.lots);
    expect((await send(changes)).reply.error).toContain(error);
    expect([office().data.lots, office().data.transfers]).toEqual([before, []]);
  });
});

describe('waste', () => {
  const throwAway = (entry: object) =>
    call('POST', 'Merma/1/1', {
      almacen: '1',
      tipo_merma: '2',
      motivo: 'Se ha caído',
      usuario: 'demo',
      ...entry,
    });

  it('takes the stock down in the base unit, below nothing too', async () => {
    const { reply } = await throwAway({ articulo: '55', lote: 'TR-5510', cantidad: 0.35 });
    expect(reply).toMatchObject({ codigo: '1', articulo: '55', cantidad: '0.35' });
    expect(stock('TR-5510')).toEqual(['22.050', '5']);
    // What expires first goes first, what is missing is missing from the last.
    await throwAway({ articulo: '73', cantidad: 600 });
    // H-2291 gives its 180 units, which leaves 420 for H-2304 and takes it to -60. The weight
    // follows at 0.06 a unit, as in 10.800 for 180, hence -3.600.
    expect([stock('H-2291'), stock('H-2304')]).toEqual([
      ['0.000', '0'],
      ['-3.600', '-60'],
    ]);
    await throwAway({ articulo: '104', cantidad: 2 });
    // There was none of this article to begin with, and the waste is booked all the same.
    expect(stockOf('1', '104')).toBe(-2);
    expect(office().data.waste.map(({ codigo }) => codigo)).toEqual(['1', '2', '3']);
  });

  // Each entry spoils one field of a valid request. `null` has to be refused like 0, and the stock
  // of the lot that would go first must keep its 180 units.
  it.each([{ cantidad: 0 }, { cantidad: -1 }, { cantidad: null }, { tipo_merma: '9' }])(
    'is refused: %j',
    async (wrong) => {
      expect((await throwAway({ articulo: '73', cantidad: 1, ...wrong })).status).toBe(400);
      expect([office().data.waste, stock('H-2291')]).toEqual([[], ['10.800', '180']]);
    },
  );
});

it.each([
  ['1', '1', ['1', '2', '3']],
  ['1', '2', ['1', '2']],
  ['2', '4', ['4']],
  ['2', '5', []],
  ['3', '6', ['6', '7']],
])('restaurant %s has ways to replenish warehouse %s', async (restaurante, almacen, codes) => {
  const { reply } = await call('GET', `ReposicionAutomatica/Tipo/all?empresa=1&restaurante=${restaurante}`);
  const types = reply as { codigo: string; almacenes: { empresa: string; almacen: string }[] }[];
  // The request names only the restaurant, so the choice by warehouse is made here. A type with an
  // empty `almacenes` suits every warehouse; the others must name this one.
  const offered = types.filter(
    ({ almacenes }) =>
      !almacenes.length || almacenes.some((one) => one.empresa === '1' && one.almacen === almacen),
  );
  expect(offered.map(({ codigo }) => codigo)).toEqual(codes);
});
