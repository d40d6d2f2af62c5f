/*
 * Sends requests to the sale order routes and to those for codes, lots and packs, then checks the
 * replies and what they left behind in orders and stock. The helpers at the top build the requests
 * and look up the records. Many tests make several calls in a row, and there the sequence counts,
 * since each call starts from the locks, amounts and states that the one before it left.
 */
import { describe, expect, it } from 'vitest';
import { addLongSaleOrder, addSaleOrders } from '../../additions/many-sale-orders.ts';
import type { Ruta } from '../../data/customers.ts';
import type { ConsolidadoPreparacion, PedidoCentral } from '../../data/sale-order-records.ts';
import { articleEan, boxEan, lotCode } from '../../goods/lot-codes.ts';
import { useOffice } from '../spec-office.ts';

const { office, call, stock } = useOffice();

/**
 * findOrder compares the year exactly, so the paths need the one that the orders in the data
 * carry.
 */
const YEAR = new Date().getFullYear();
const ORDERS = 'PedidoCentral';
/**
 * Gives the live record, not a copy; a state that is to be compared later has to be cloned.
 */
const order = (numped: string) => office().data.saleOrders.find((one) => one.numped === numped)!;
const lotId = (text: string) => office().data.lots.find(({ lote }) => lote === text)!.idRegistro;

/**
 * With bloquea=S a granted call leaves a lock behind, which the following steps of a test rely on.
 */
const lock = (numped: string, part: string, client: string, token = 'DEMO') =>
  call(
    'GET',
    `${ORDERS}/BloqueoConsolidado/1/${YEAR}/${numped}/${part}` +
      `?bloquea=S&token_dispositivo_bloqueo=${token}&client_id_bloqueo=${client}`,
  );
const unlock = (numped: string, part: string) =>
  call('POST', `${ORDERS}/BloqueoConsolidado/desbloquea/1/${YEAR}/${numped}/${part}`, {});
/**
 * The lines are in the reply only because add_datos_articulo=S is sent.
 */
const open = async (numped: string) =>
  (
    await call(
      'GET',
      `${ORDERS}/1/${YEAR}/${numped}?add_datos_articulo=S&add_detalle_lineas_si_combinado_lote=S`,
    )
  ).reply as PedidoCentral;
/**
 * A line as a device sends it, with nothing picked unless fields says otherwise. ordlin is a
 * number here while the stored line has text, which findLine allows for.
 */
const line = (articulo: string, ordlin: number, fields: object = {}) => ({
  ...{ articulo, ordlin, tipoDetalle: 'N', control: '1', unidValidadas: 0, cajasValidadas: 0, lotes: [] },
  ...fields,
});
/**
 * A plain save is final: desbloquea is true and no choice about the delivery note is sent, so the
 * lines are finished and the device's locks go. Tests that need the order to stay open override
 * one of the two in more.
 */
const save = (numped: string, lineas: object[], more: object = {}, device = 'DEMO') =>
  call('PUT', `${ORDERS}/1/${YEAR}/${numped}`, { lineas, num_bultos: 0, desbloquea: true, ...more }, device);

describe('the list', () => {
  const list = async (query: Record<string, string>) => {
    // The query is spread last, so a case can replace the default states.
    const asked = new URLSearchParams({ restaurante: '3', estado: 'L,MI', ...query });
    const { reply } = await call('GET', `${ORDERS}/all?${asked}`);
    return (reply as PedidoCentral[]).map(({ numped }) => numped);
  };

  // In the second case offset 1 drops the first match in descending order and limit 2 keeps the
  // next two, 6114 and 6113. Order 6116 has state V, so it shows up only where a case asks for
  // that state.
  it.each<[Record<string, string>, string[]]>([
    [{ filtro_nombre_proveedor: 'ancla' }, ['6101']],
    [
      { filtro_numped: '611', order_by: 'anyped desc, numped desc', limit: '2', offset: '1' },
      ['6114', '6113'],
    ],
    [{ where: 'ruta = 5', filtro_numped: '610' }, ['6104', '6105']],
    [
      { where: 'ifnull(ruta,0) = 0', filtro_numped: '61', filtro_nombre_proveedor: 'ca' },
      ['6106', '6107', '6108'],
    ],
    [{ estado: 'V' }, ['6116']],
    [{ filtro_fec_ped: '20200101' }, []],
  ])('for %j', async (query, numbers) => {
    expect(await list(query)).toEqual(numbers);
  });

  it('says who ordered and how far it has come', async () => {
    const { reply } = await call(
      'GET',
      `${ORDERS}/all?restaurante=3&add_customer_info=true&devuelve_estado_pedidos=S`,
    );
    // Colours are looked up by order number, so this check doesn't depend on the sequence of the
    // list.
    const colors = Object.fromEntries(
      reply.map((one: Record<string, string>) => [one.numped, one.color_status]),
    ) as Record<string, string>;
    expect(colors).toMatchObject({ '6101': 'red', '6111': 'orange', '6116': 'green' });
    expect(reply[0]).toMatchObject({ customer_data: { nombre: 'TABERNA EL ANCLA' } });
    // Lines come with a single order, not with the list.
    expect(reply[0]).not.toHaveProperty('lineas');
  });
});

it('the routes, and none among them', async () => {
  const routes = async (numbers: string) => {
    const where = encodeURIComponent(`empresa = 1 and ruta in (${numbers})`);
    const { reply } = await call('GET', `Ruta/all?add_none_route=S&where=${where}`);
    return (reply as Ruta[]).map(({ ruta }) => ruta);
  };
  // Route 0 comes first although 3 was asked for before it, since it is put ahead of whatever was
  // found. Nothing is found for 9, so no route 0 is added either.
  expect([await routes('3,0'), await routes('9')]).toEqual([['0', '3'], []]);
});

describe('who picks what', () => {
  // Each case is a chain of requests for order 6106, where a step depends on the locks granted
  // before it. A device isn't hindered by its own locks: a takes part 1 twice and then the whole
  // order, while b is refused. Part 3 is refused to b because of the lines it shares with part 1.
  it.each<[string, [client: string, part: string, isGranted: boolean][]]>([
    [
      'one device',
      [
        ['a', '1', true],
        ['a', '1', true],
        ['a', '0', true],
        ['b', '1', false],
      ],
    ],
    [
      'two at parts that share no line',
      [
        ['a', '1', true],
        ['b', '2', true],
        ['a', '2', false],
      ],
    ],
    [
      'nobody at lines of somebody else',
      [
        ['a', '1', true],
        ['b', '0', false],
        ['b', '3', false],
      ],
    ],
  ])('%s', async (_, steps) => {
    for (const [client, part, isGranted] of steps) {
      // Both devices send the same token here, so it is the client that tells a from b.
      const { status, reply } = await lock('6106', part, client);
      expect([client, part, status]).toEqual([client, part, isGranted ? 200 : 409]);
      // The name comes from the device record of the token, which is why the error reads the same
      // whoever holds the lock.
      if (!isGranted) expect(reply.error).toContain('Tablet obrador');
    }
  });

  it('a part is freed by anybody', async () => {
    // No lock call comes first: this order is already held by another device in the data.
    expect(await lock('6109', '0', 'mine')).toEqual({
      status: 409,
      reply: { error: 'El pedido 6109 se está preparando en otro dispositivo: Tablet expedición' },
    });
    // The request names no client, yet the lock of the other device is gone afterwards.
    expect((await unlock('6109', '0')).reply).toBe('Pedido 6109 desbloqueado');
    expect(await lock('6109', '0', 'mine')).toEqual({ status: 200, reply: true });
  });

  it('a device saves beside another one, not over it', async () => {
    await lock('6106', '1', 'tablet-ronda', 'RONDA');
    // Cloned because a save changes the order in place; without the copy the comparison below
    // would hold whatever happened.
    const before = structuredClone(order('6106'));
    const cold = line('24', 1, { unidValidadas: 1 });
    expect(await save('6106', [line('60', 2, { unidValidadas: 2 }), cold])).toMatchObject({ status: 409 });
    expect(order('6106')).toEqual(before);
    await save('6106', [line('60', 2, { unidValidadas: 2 })]);
    // The save was final, but it releases only the locks of its own device, so the one on part 1
    // stays.
    expect(order('6106')).toMatchObject({ estado: 'L', bloqueos: [{ consolidado: '1' }] });
    // The save gives no client and is known by its token alone, which is enough to release the
    // lock that was taken with both.
    await save('6106', [cold], {}, 'RONDA');
    expect(order('6106').bloqueos).toEqual([]);
  });
});

describe('what is picked', () => {
  // Lots are sent with -1 as their number; read back from the order, they are numbered '1' and
  // '2'.
  const from = (lote: string, amounts: object) => ({
    num_lote: -1,
    idRegistroLote: lotId(lote),
    lote,
    ...amounts,
  });

  it('goes out of its lots once, however often it is saved, and comes back when it is picked no more', async () => {
    // Ten and one make the eleven units, and the one is sent as text, since amounts may come
    // either way.
    const burgers = line('24', 1, {
      unidValidadas: 11,
      lotes: [from('ME-2401', { unidServidas: 10 }), from('ME-2402', { unidServidas: '1' })],
    });
    const croquettes = line('25', 2, {
      ...{ cajasValidadas: 2, unidValidadas: 1 },
      lotes: [from('ME-2501', { cajasServidas: 2, unidServidas: 1 })],
    });
    // With '0' a final save neither delivers the order nor finishes its lines, so it can be saved
    // again.
    const later = { picking_venta_generar_albaran: '0' };
    // The second round sends the same and must find the same stock: ME-2401 stays at 390, which is
    // 400 less 10, and doesn't fall to 380.
    for (const answer of [true, true]) {
      expect((await save('6103', [burgers, croquettes], later)).reply).toBe(answer);
      expect([stock('ME-2401'), stock('ME-2402'), stock('ME-2501')]).toEqual([
        ['70.200', '390'],
        ['0.180', '1'],
        ['190.680', '227'],
      ]);
    }
    expect((await open('6103')).lineas[0]).toMatchObject({
      unidValidadas: '11.000',
      lotes: [{ num_lote: '1', unidServidas: '10.000' }, { num_lote: '2' }],
    });
    await save('6103', [line('24', 1), croquettes], later);
    expect([stock('ME-2401'), stock('ME-2402')]).toEqual([
      ['72.000', '400'],
      ['0.360', '2'],
    ]);
    expect(order('6103').estado).toBe('L');
  });

  it('comes off the oldest goods where nobody writes lots down, and only once', async () => {
    const oil = line('60', 6, { unidValidadas: 3 });
    const later = { picking_venta_generar_albaran: '0' };
    // Each round counts from the untouched lot of 90.000 and 9 units, not from what the round
    // before left. Two units of 19.95 leave 70.050 and 7, however often they are sent; one unit of
    // 10.1 leaves 79.900 and 8.
    for (const [unidValidadas, peso_vol, left] of [
      [2, 19.95, ['70.050', '7']],
      [2, 19.95, ['70.050', '7']],
      [1, 10.1, ['79.900', '8']],
    ]) {
      await save('6001', [line('59', 5, { unidValidadas, peso_vol }), oil], later);
      expect(stock('PA-220')).toEqual(left);
    }
    // The rest of the older lot isn't enough for three bottles.
    expect([stock('AOVE-15'), stock('AOVE-17')]).toEqual([
      ['3.200', '-1'],
      ['27.480', '6'],
    ]);
  });

  it('goes into the stock when it is returned', async () => {
    // Negative amounts are goods that come back, so they are added to the lot.
    const lotes = [from('ME-7401', { unidServidas: -2, peso_vol: -2.35 })];
    await save('6105', [line('74', 1, { unidValidadas: -2, peso_vol: -2.35, lotes })]);
    expect(stock('ME-7401')).toEqual(['74.350', '62']);
  });

  it('leaves with one delivery note and a label on each package', async () => {
    const lines = [line('60', 6, { unidValidadas: 3 }), line('78', 8)];
    const more = { picking_venta_generar_albaran: '2', num_bultos: 2, observ_reparto: 'Frágil' };
    const { reply } = await save('6101', lines, more);
    expect(reply.status).toBe('true');
    expect(reply.impresiones_ip.map(({ data }: { data: string }) => /bulto \d\/\d/.exec(data)?.[0])).toEqual([
      'bulto 1/2',
      'bulto 2/2',
    ]);
    expect(reply.impresiones_ip[0].data).toContain('TABERNA EL ANCLA');
    expect(office().data.saleDeliveryNotes).toMatchObject([
      {
        ...{ numped: '6101', num_bultos: '2', observ_reparto: 'Frágil' },
        lineas: [{ articulo: '60', unidValidadas: '3.000' }],
      },
    ]);
    // The order is delivered by now, and this body lacks the fields in more, so it isn't taken for
    // a repeat of the last save.
    expect(await save('6101', lines)).toEqual({
      status: 409,
      reply: { error: 'El pedido ya no se puede modificar' },
    });
    // The answer got lost, and the device sends the same again.
    expect((await save('6101', lines, more)).status).toBe(200);
    // The repeated body equals the last one saved, so it is let through although the order is
    // closed, and it adds a second note.
    expect(office().data.saleDeliveryNotes).toHaveLength(2);
  });

  it('ends the order when the last of its lines has been saved', async () => {
    const children = [line('81', 1, { unidValidadas: 6 }), line('78', 3, { unidValidadas: 2 })];
    // Without desbloquea the amounts are stored, but no line is marked as finished.
    await save('6110', children, { desbloquea: false });
    await save('6110', [line('38', 2, { unidValidadas: 12 }), line('81', 4, { unidValidadas: 5 })]);
    expect(order('6110').estado).toBe('L');
    // Nothing is picked on this line, yet a final save finishes it, and the order with it.
    await save('6110', [line('60', 5)]);
    expect(order('6110').estado).toBe('V');
  });

  it('ends it with a shortage, too, once a device has finished with all that it holds', async () => {
    // Part 0 is the whole order, which matters for the last save below.
    await lock('6110', '0', 'mine');
    await save('6110', [line('81', 1, { unidValidadas: 5 })], { desbloquea: false });
    expect(order('6110').estado).toBe('L');
    await save('6110', [line('38', 2, { unidValidadas: 12 })]);
    expect(order('6110')).toMatchObject({ estado: 'V', bloqueos: [] });
  });

  it('is kept where the answer is a warning', async () => {
    const { reply } = await save('6113', [line('60', 1, { unidValidadas: 2 })]);
    expect(reply).toMatchObject({ status: 'warning', message: expect.stringContaining('límite de crédito') });
    // The warning changes only the answer: the order has been saved and finished all the same.
    expect(order('6113').estado).toBe('V');
  });

  // Each of these has to fail before the first change. The first five name an order that exists
  // and fail on a line, an amount, the packages, the printer or the state; the last one finds no
  // order.
  it.each([
    ['a line that is gone', '6103', [line('99', 1)], {}, 409],
    ['no amount', '6103', [line('24', 1, { unidValidadas: 'dos' })], {}, 400],
    ['no number of packages', '6103', [], { num_bultos: 1.5 }, 400],
    [
      'no printer',
      '6103',
      [],
      { num_bultos: 1, picking_venta_generar_albaran: '2', printer_label_reparto: 99 },
      404,
    ],
    ['an order that is closed', '6116', [], {}, 409],
    ['an order that nobody knows', '7999', [], {}, 404],
  ])('is refused with %s', async (_, numped, lines, more, status) => {
    // A deep copy, since orders and lots are changed in place and would otherwise be compared with
    // themselves.
    const before = structuredClone(office().data);
    expect((await save(numped, lines, more)).status).toBe(status);
    expect(office().data.saleOrders).toEqual(before.saleOrders);
    expect(office().data.lots).toEqual(before.lots);
  });
});

it('a pack is as many as its components make', async () => {
  const pack = (await open('6104')).lineas[0]!;
  expect(pack).toMatchObject({
    datos_articulo: { nombre: 'Cesta de bienvenida', tipo_combinado: 'T' },
    articulos_asociados: [{ data: { controlar_lotes: 'S' } }, {}, { data: { controlar_lotes: 'N' } }],
  });
  // units follows the sequence of the components. Only the first one is sent with a lot, and its
  // amount is the same as that of the component.
  const serve = (units: number[]) =>
    call('PUT', `PedidoCentralLinea/multiple/1/6104/${YEAR}/5101/1/N/1`, {
      articulos_asociados: pack.articulos_asociados.map((one: object, at: number) => ({
        ...{ ...one, unidServidas: units[at], validado: true, allowCheck: true, class: '' },
        lotes: at ? [] : [{ idRegistroLote: lotId('ME-7701'), unidServidas: units[0], isNuevo: true }],
      })),
      desbloquea: false,
    });
  // The scarcest component decides: with 4, 1 and 2 there is one pack, a second unit of the second
  // component makes it two, and a single unit of the first makes none. The lot is counted from 120
  // each time, so 4 served leave 116 and 1 leaves 119, even after a save that took more.
  for (const [units, packs, left] of [
    [[4, 1, 2], '1.000', '116'],
    [[1, 1, 2], '0.000', '119'],
    [[4, 2, 2], '2.000', '116'],
  ] as const) {
    const { reply } = await serve([...units]);
    expect([reply[0].unidValidadas, stock('ME-7701')[1]]).toEqual([packs, left]);
    // The reply must be the line just as a fresh reading of the order gives it.
    expect(reply).toEqual([(await open('6104')).lineas[0]]);
    // Fields that the device adds for itself aren't stored; only the served units and the lots are
    // taken over.
    expect(reply[0].articulos_asociados[0]).not.toHaveProperty('validado');
  }
});

describe('a code', () => {
  const label = { articulo: '25', lote: 'ME-2501', peso: 0, num_det: 0 };
  const lot = { idRegistroLote: '303', idRegistro: '303', lote: 'ME-2501', unidades_en_stock: '240' };

  // A piece counts as 1 unit and a box as 6. Codes of an article or a box know no lot, so its
  // fields come back empty.
  it.each([
    ['of a piece of a lot', lotCode(label), { ...lot, cod_art: '25', unidades: '1', unidades_caja: '6' }],
    ['of several', lotCode({ ...label, cantidad: 12 }), { ...lot, cantidad: '12' }],
    ['of an article', articleEan('25'), { cod_art: '25', idRegistroLote: '', lote: '', unidades: '1' }],
    ['of a box', boxEan('25'), { cod_art: '25', idRegistroLote: '', unidades: '6' }],
  ])('%s', async (_, code, expected) => {
    const { reply } = await call('GET', `Articulo/CodigoEAN/1/${code}`);
    expect(reply).toMatchObject(expected);
    // toMatchObject passes over extra fields, so a cantidad that shouldn't be there needs a check
    // of its own.
    expect('cantidad' in reply).toBe('cantidad' in expected);
  });

  it('is of a lot that the stock knows by its number, its text and its boxes', async () => {
    // The lot isn't called 7, so it is found by the other half of the or.
    const where = 'almacen = 6 and unidades_caja = 6 and idRegistro = 303 and (lote = "ME-2501" or lote = 7)';
    const { reply } = await call('GET', `StockLotes/all?where=${encodeURIComponent(where)}`);
    expect(reply).toMatchObject([{ lote: 'ME-2501', unidades_caja: '6' }]);
  });

  it('that lies in two stores is that of the one from which the device picks', async () => {
    // After this, two lots in different stores share the text OB-2501, and the text alone no
    // longer says which one is meant.
    for (const one of office().data.lots) one.lote = one.lote.replace('ME-', 'OB-');
    const code = lotCode({ ...label, lote: 'OB-2501' });
    const read = () => call('GET', `Articulo/CodigoEAN/1/${code}`, undefined, 'DEMO');
    await lock('6103', '0', 'mine');
    expect((await read()).reply.idRegistroLote).toBe('303');
    // Freed first, so that the device holds a single order when it reads the code again.
    await unlock('6103', '0');
    await lock('6003', '0', 'mine');
    expect((await read()).reply.idRegistroLote).toBe('203');
  });
});

it('many orders, and a long one', async () => {
  addSaleOrders(office().data, 120);
  const { reply } = await call('GET', `${ORDERS}/all?restaurante=3&estado=L,MI&limit=100&offset=100`);
  // 35 orders after an offset of 100 mean that 135 match in all.
  expect(reply).toHaveLength(35);
  const { numped } = addLongSaleOrder(office().data, 300);
  const { lineas } = await open(numped);
  expect(lineas).toHaveLength(300);
  // Scans the article of the very last line, at index 299.
  const { reply: read } = await call('GET', `Articulo/CodigoEAN/1/${articleEan(lineas[299]!.articulo)}`);
  expect(read.cod_art).toBe(lineas[299]!.articulo);
});

it('labels that a test wants come with a save that answers no more than yes', async () => {
  office().printOnNextReply([{ data: '^XA^XZ' }]);
  const { reply } = await save('6103', []);
  // A bare true has no room for labels, so the answer becomes an object once there are some.
  expect(reply).toEqual({ status: 'true', impresiones_ip: [{ data: '^XA^XZ' }] });
});

it('the parts of an order', async () => {
  const { reply } = await call('GET', `${ORDERS}/ConsolidadoPreparacion/all/1/${YEAR}/6106`);
  // Gives the columns and the number of rows of each part; the last part has no datos at all,
  // hence the undefined.
  const parts = (reply as ConsolidadoPreparacion[]).map(({ columnas, datos }) => [columnas, datos?.length]);
  expect(parts).toEqual([
    ['1', 5],
    ['1', 2],
    ['1', 3],
    ['2', 3],
    ['1', 1],
    ['1', undefined],
  ]);
});
