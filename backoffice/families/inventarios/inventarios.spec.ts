/*
 * Sends requests to a test office and checks both the replies and what the data holds afterwards.
 * Small helpers build the requests for one place and name the asking device, so a test shows only
 * who counts what. The tests go from the list and the holds through single counts, offline uploads
 * and templates to seals and barcodes. They rely on figures of the sample data, such as the 54
 * units of article 62 in inventory 801. Several expect that figure although others change it, so
 * each test needs fresh data from `useOffice`.
 */
import { describe, expect, it } from 'vitest';
import { addLongInventory } from '../../additions/long-inventory.ts';
import { counted } from '../../goods/inventory-counts.ts';
import { ean13 } from '../../goods/lot-codes.ts';
import { useOffice } from '../spec-office.ts';

const { office, call } = useOffice();

const COUNTS = 'Inventario/ValidacionInventario';
/**
 * Asks for the office at each call, so it finds the data of the running test and not that of an
 * earlier one.
 */
const inventory = (codigo: string) => office().data.inventories.find((one) => one.codigo === codigo)!;
const line = (codigo: string, articulo: string) =>
  inventory(codigo).lineas.find((one) => one.articulo === articulo)!;
/**
 * Without a shelf this is the count of the line over all its shelves.
 */
const count = (codigo: string, articulo: string, shelf?: string) => counted(line(codigo, articulo), shelf);
/**
 * The token is the same for any client named here, so tests tell devices apart by the client id
 * alone.
 */
const device = (client: string) => ({ client_id_bloqueo: client, app_device_token_bloqueo: 'DEMO' });

const lock = (codigo: string, client: string, how: object = {}) =>
  call('PUT', `Inventario/bloquea/1/3/6/${codigo}`, { ...device(client), ...how });
const unlock = (codigo: string, client: string) =>
  call('PUT', `Inventario/desbloquea/1/3/6/${codigo}`, device(client));
const upload = (codigo: string, client: string, lineas: object[], more: object = {}) =>
  call('PUT', `${COUNTS}/1/3/6/${codigo}`, { ...device(client), lineas, ...more });
/**
 * The default client 'mine' has no hold unless a test locks the inventory for it.
 */
const put = (codigo: string, articulo: string, body: object, client = 'mine') =>
  call('PUT', `${COUNTS}/1/3/6/${codigo}/${articulo}/1`, { ...device(client), ...body });
const add = (codigo: string, articulo: string, body: object, client = 'mine') =>
  call('POST', `${COUNTS}/actualiza-linea-inventario/1/3/6/${codigo}/${articulo}`, {
    ...device(client),
    ...body,
  });

/**
 * Asks to count offline alone, which the office answers with state 'S'.
 */
const OFFLINE = { from_online_to_offline: true };
/**
 * Offline too, but beside others who do the same; the state is then 'M'.
 */
const AGENT = { ...OFFLINE, multiple_agents_enabled: true };
/**
 * Asks for the inventory as a whole, as a template needs it; this also gives 'S'.
 */
const TOTAL = { bloqueo_total: true };

it('the list names the inventories of a warehouse and who counts them', async () => {
  const { reply } = await call('GET', 'Inventario/RecepcionInventarios/1/1/1');
  expect(reply.almacenes).toContainEqual({ almacen: '2', nombre: 'Almacén de secos' });
  expect(reply.isActivoOfflineVariosAgentes).toBe(false);
  const states = reply.objInventarios.map((one: Record<string, string>) => [one.codigo, one.cargado_en_mip]);
  expect(Object.fromEntries(states)).toMatchObject({ '701': 'N', '706': 'S', '707': 'O', '708': 'M' });
  const held = reply.objInventarios.find(({ codigo }: { codigo: string }) => codigo === '707');
  // The online holds come as JSON text inside the JSON reply, so they need parsing once more.
  expect(JSON.parse(held.client_id_bloqueo_online)).toMatchObject([
    { client_id_bloqueo: 'tablet-ronda', token_dispositivo_bloqueo: 'RONDA', nombre: 'Tablet ronda' },
    { client_id_bloqueo: 'tablet-cocina' },
  ]);
  // The list leaves out the lines, which come with the inventory itself.
  expect(held).not.toHaveProperty('lineas');
  expect((await call('GET', 'Inventario/RecepcionInventarios/1/2')).reply.objInventarios).toEqual([]);
});

describe('who may hold an inventory', () => {
  /** Who asks, how, and what the inventory is then; a refusal leaves it as it was. */
  it.each<[string, [client: string, how: object, state: string | undefined][]]>([
    [
      'one offline',
      [
        ['a', {}, 'O'],
        ['a', OFFLINE, 'S'],
        ['b', {}, undefined],
        ['b', AGENT, undefined],
        ['a', {}, 'O'],
        ['b', {}, 'O'],
      ],
    ],
    [
      'nobody offline beside others online',
      [
        ['a', {}, 'O'],
        ['b', {}, 'O'],
        ['a', OFFLINE, undefined],
        ['a', TOTAL, undefined],
        ['a', AGENT, 'M'],
      ],
    ],
    [
      'several agents',
      [
        ['a', AGENT, 'M'],
        ['b', AGENT, 'M'],
        ['a', {}, 'M'],
        ['c', {}, 'M'],
        ['b', OFFLINE, undefined],
        ['b', TOTAL, undefined],
      ],
    ],
    [
      'one for a template',
      [
        ['a', TOTAL, 'S'],
        ['a', TOTAL, 'S'],
        ['b', TOTAL, undefined],
        ['b', {}, undefined],
      ],
    ],
  ])('%s', async (_name, steps) => {
    // The steps of a case run in turn on one inventory, so each meets the holds that earlier ones
    // left. In the first case 'a' goes from 'O' to 'S', which shuts 'b' out until 'a' is back at
    // 'O'.
    for (const [client, how, state] of steps) {
      // A deep copy, since a list that was changed in place would still equal itself.
      const before = structuredClone(inventory('801').bloqueos);
      const { status, reply } = await lock('801', client, how);
      // A step without a state expects a refusal: status 409, and a reply that has no
      // `cargado_en_mip`.
      expect([status, reply.cargado_en_mip]).toEqual([state ? 200 : 409, state]);
      if (!state) {
        expect(inventory('801').bloqueos).toEqual(before);
        expect(reply.error).toContain('Tablet obrador');
      }
    }
  });

  it('a device ends its own hold only', async () => {
    // 'mine' holds nothing here, so the one hold of the other tablet has to survive.
    await unlock('806', 'mine');
    expect(inventory('806').bloqueos).toHaveLength(1);
    // Two tablets count 807 online: it stays 'O' when the first leaves and becomes 'N' only with
    // the second.
    expect((await unlock('807', 'tablet-ronda')).reply.cargado_en_mip).toBe('O');
    expect((await unlock('807', 'tablet-cocina')).reply).toMatchObject({
      ...{ cargado_en_mip: 'N', client_id_bloqueo: '', client_id_bloqueo_online: '[]' },
    });
  });
});

it('nobody else changes what one device counts alone', async () => {
  const before = structuredClone(inventory('806'));
  // One request for each way to change a count, the reading of a seal included. They can go out
  // together because none of them may change anything.
  const answers = await Promise.all([
    put('806', '62', { cantidad_real: 1 }),
    add('806', '62', { unidades: 1 }),
    upload('806', 'mine', [{ articulo: '62', cantidad_real: 1 }]),
    call('POST', `${COUNTS}/save-inventory-template/1/3/6/806`, { ...device('mine'), lines: {} }),
    call('GET', `${COUNTS}/busca-precinto/1/3/6/806/62/X?client_id_bloqueo=mine`),
  ]);
  const error = 'Otro dispositivo está haciendo el inventario 806: Tablet bodega';
  for (const answer of answers) expect(answer).toEqual({ status: 409, reply: { error } });
  expect(inventory('806')).toEqual(before);
  expect((await put('806', '62', { cantidad_real: 1 }, 'tablet-bodega')).status).toBe(200);
  // A device that sends no client id is still known by its token, here that of the tablet that
  // holds the inventory.
  const nameless = { client_id_bloqueo: undefined, app_device_token_bloqueo: 'BODEGA' };
  expect((await add('806', '62', { ...nameless, unidades: 1 })).status).toBe(200);
});

describe('one count of a line', () => {
  it('a total replaces what was there, an addition raises it', async () => {
    // The sample line has a `RestoVta` of 1, so the 0 below shows that a total clears it.
    expect(count('801', '28')).toMatchObject({ unidades: 4, RestoVta: 1, kgs: 12.4 });
    await put('801', '28', { cantidad_real: 7, peso_real: '18.1', cajas: '0', desglose_maesur: [] });
    expect(count('801', '28')).toMatchObject({ unidades: 7, RestoVta: 0, kgs: 18.1 });

    await add('801', '62', { unidades: 5, cajas: 2, peso: 0.1 });
    // Text counts like a number, and a negative amount takes units back: 54 + 5 + 2 boxes of 24 -
    // 1 = 106.
    await add('801', '62', { unidades: '-1', peso: 0.2 });
    const { reply } = await call('GET', `${COUNTS}/1/3/6/801/62?codigo_estanteria=0`);
    // In floating point 0.1 + 0.2 is slightly more than 0.3; the reply gives three decimals.
    expect(reply.linea).toMatchObject({ unidades: '106.000', kgs: '0.300', unidades_caja: '24' });
  });

  it('lots are added up', async () => {
    const lot = { lote: 'TR-5510', controlar_lotes: 'S', unidades: 1, peso: 4.5 };
    // The lot had 3 units and 13.4 kg before, so one more of 4.5 kg makes 4 and 17.9.
    await add('803', '55', lot);
    await add('803', '55', { ...lot, lote: 'TR-5498' });
    // The line is under lot control, so an addition without a lot is refused and the sums below
    // hold only the two before it.
    expect((await add('803', '55', { ...lot, lote: '' })).status).toBe(400);
    const { reply } = await call('GET', `${COUNTS}/1/3/6/803/55`);
    expect(reply.linea).toMatchObject({
      ...{ unidades: '5.000', kgs: '22.400', controlar_lotes: 'S' },
      desglose_lotes: [
        { lote: 'TR-5510', unidades_reales: '4.000', kgs_reales: '17.900', unidades_caja: '1' },
        { lote: 'TR-5498', unidades_reales: '1.000' },
      ],
    });
  });

  it('purchase units typed now come on top of those before', async () => {
    const { reply } = await call('GET', `${COUNTS}/1/3/6/804/60`);
    const [box, pallet] = reply.linea.cantidades_maesur;
    // The 2 boxes counted before hold 4 units each.
    expect(box).toMatchObject({ unidades_reales: '2', equivalencia_con_umb: '4' });
    // Sends the opened records back with 3 more boxes: 5 boxes of 4 and 4 loose units are the 24
    // of the total.
    await put('804', '60', {
      ...{ cantidad_real: 24, unidades_sueltas: 4, cajas: 0 },
      desglose_maesur: [{ ...box, unidades: 3 }, pallet],
    });
    expect(count('804', '60')).toMatchObject({ unidades: 24, unidades_sueltas: 4, surtidos: [5, 0] });
    // A single line leaves the mark alone, even with purchase units; only an upload sets it.
    expect(inventory('804').es_inventario_surtido).toBe('N');
  });

  it('a shelf has its own, the inventory the sum of them', async () => {
    // Shelf codes may come as numbers or as text.
    await put('802', '51', { cantidad_real: 3, codigo_estanteria: 11 });
    await put('802', '51', { cantidad_real: 4, codigo_estanteria: '21' });
    // An unknown shelf is refused, so this 4 must not show up in the sum of 3 + 4 = 7 below.
    expect((await put('802', '51', { cantidad_real: 4, codigo_estanteria: 99 })).status).toBe(404);
    const units = async (shelf: string) => {
      const { reply } = await call('GET', `${COUNTS}/1/3/6/802?codigo_estanteria=${shelf}`);
      return reply.lineas[0].unidades as string;
    };
    expect([await units('11'), await units('12'), await units('0')]).toEqual(['3.000', '0.000', '7.000']);
    // Who knows no shelf saw 7.
    await put('802', '51', { cantidad_real: 8 });
    // The total of 8 is for the whole inventory, so shelf 11 keeps its 3 and the difference goes
    // elsewhere.
    expect([await units('11'), await units('0')]).toEqual(['3.000', '8.000']);
  });

  it.each([{}, { cantidad_real: 'dos' }, { cantidad_real: 1, peso_real: 'x' }])(
    '%o is refused',
    async (body) => {
      expect((await put('801', '62', body)).status).toBe(400);
      // The last case has a valid total beside an invalid weight; that the 54 stays shows that
      // nothing is stored in part.
      expect(count('801', '62').unidades).toBe(54);
    },
  );
});

describe('counts that were made offline', () => {
  // The second line is negative, which an upload accepts like any other finite amount.
  const lines = [
    { articulo: '62', unidades_caja: '24', cantidad_real: 10, peso_real: 0 },
    { articulo: '60', unidades_caja: 1, cantidad_real: -1, peso_real: 0 },
  ];
  const download = async (query: string) => {
    const path = `Articulo/articulos_inventario/1/3/6/801?client_id=a&${query}`;
    return (await call('GET', path)).reply as Record<string, string>[];
  };

  it('one device sends totals, and goes on online', async () => {
    await lock('801', 'a', OFFLINE);
    const [water] = await download('');
    expect(water).toMatchObject({ articulo: '62', unidades: '54.000' });
    // Only agents who count side by side get marked records, so a device on its own sees neither
    // mark nor zeros.
    expect(water).not.toHaveProperty('timestamp');
    // The two valid lines come first, yet the unknown article at the end keeps them from being
    // written as well.
    expect((await upload('801', 'a', [...lines, { articulo: '999', cantidad_real: 1 }])).status).toBe(404);
    expect(count('801', '62').unidades).toBe(54);
    await upload('801', 'a', lines);
    // Totals may be sent twice, as after a lost reply: the result is 10 and not 20.
    await upload('801', 'a', lines);
    expect([count('801', '62').unidades, count('801', '60').unidades]).toEqual([10, -1]);
    // The upload has turned the offline hold of 'a' into an online one.
    expect(inventory('801').bloqueos).toMatchObject([{ tipo: 'O', client_id_bloqueo: 'a' }]);
  });

  it('several agents count from 0, and what each sends is added', async () => {
    for (const client of ['a', 'b']) await lock('801', client, AGENT);
    const [water] = await download('multiple_agents_enabled=true');
    expect(water).toMatchObject({ articulo: '62', unidades: '0.000', client_id: 'a' });
    // With -5 digits `toBeCloseTo` allows half of 100,000 ms, so the time may be up to 50 seconds
    // off.
    expect(Date.parse(water!.timestamp!)).toBeCloseTo(Date.now(), -5);
    // A search shows agents the real 54 and not the 0 of their download.
    const found = await download('multiple_agents_enabled=true&descripcion=AGUA%20MIN');
    expect(found).toMatchObject([{ articulo: '62', unidades: '54.000' }]);

    const agents = { multiple_agents_enabled: true };
    await upload('801', 'a', lines, agents);
    // The upload of 'a' ends only its own offline hold; 'b' is still counting under 'M'.
    expect(inventory('801').bloqueos.map(({ tipo }) => tipo)).toEqual(['M', 'O']);
    await upload('801', 'b', lines, agents);
    // An upload without lines is accepted and adds nothing.
    await upload('801', 'b', [], agents);
    // Each agent has sent 10 and -1, so 54 becomes 74 and the other line drops by 2 to 1.
    expect([count('801', '62').unidades, count('801', '60').unidades]).toEqual([74, 1]);
    // The hold of 'b' remains, itself an online one since its upload.
    expect((await unlock('801', 'a')).reply.cargado_en_mip).toBe('O');
  });

  it('purchase units among them close the inventory to templates', async () => {
    // 3 counted before and 0 typed now still make 3, enough to mark the inventory.
    const desglose_maesur = [{ unidades_reales: 3, unidades: 0 }];
    await upload('804', 'a', [{ articulo: '53', cantidad_real: 31, unidades_sueltas: 1, desglose_maesur }]);
    expect(count('804', '53')).toMatchObject({ unidades: 31, unidades_sueltas: 1, surtidos: [3] });
    expect(inventory('804').es_inventario_surtido).toBe('S');
  });
});

describe('a template', () => {
  const open = async (codigo: string, shelf = '0') =>
    (await call('GET', `${COUNTS}/template/1/3/6/${codigo}?codigo_estanteria=${shelf}`)).reply as {
      lineas: Record<string, string | string[]>[];
    };
  const save = (codigo: string, lines: object, client = 'mine') =>
    call('POST', `${COUNTS}/save-inventory-template/1/3/6/${codigo}`, { ...device(client), lines });

  it('is saved in boxes and units, and frees the inventory', async () => {
    await lock('801', 'mine', TOTAL);
    const [water] = (await open('801')).lineas;
    // The 54 units appear as 2 boxes of 24 and 6 units.
    expect(water).toMatchObject({ cod: '62', cajas: 2, unid: 6, unid_caja: '24', desc_unidad: 'Unidades' });
    expect(water!.codigos_ean).toHaveLength(2);
    // 3 boxes of 24 make 72. Article 999 is no line of the inventory and is passed over, not
    // refused.
    await save('801', { '62': { ...water, cajas: 3, unid: 0 }, '999': { cajas: 0, unid: 1 } });
    expect(count('801', '62').unidades).toBe(72);
    expect(inventory('801').bloqueos).toEqual([]);

    await lock('801', 'mine', TOTAL);
    // An empty list in place of an object changes no count but still frees the inventory.
    await save('801', []);
    expect([count('801', '62').unidades, inventory('801').bloqueos]).toEqual([72, []]);
    // Other tablets count 807 online, and even that keeps a template from being saved.
    expect((await save('807', {})).status).toBe(409);
  });

  it('belongs to its shelf', async () => {
    await put('802', '51', { cantidad_real: 3, codigo_estanteria: 11 });
    const [flour] = (await open('802', '21')).lineas;
    // The opened line goes back with its shelf in it, so the 2 units land on shelf 21 and make 5
    // with the 3 on shelf 11.
    await save('802', { '51': { ...flour, unid: 2 } });
    expect([count('802', '51', '21').unidades, count('802', '51').unidades]).toEqual([2, 5]);
  });
});

describe('a seal', () => {
  const read = async (seal: string, article = '43', place = '1/3/6/805') => {
    // Encoding keeps a slash or a question mark in a seal from being taken for part of the
    // address.
    const path = `${COUNTS}/busca-precinto/${place}/${article}/${encodeURIComponent(seal)}`;
    return (await call('GET', path)).reply as Record<string, string>;
  };

  it('counts its piece once', async () => {
    const tuna = await read('BR730000');
    expect(tuna).toMatchObject({ articulo: '43', cantidad: '1', peso: '4.620', unidades_caja: '1', msg: '' });
    expect(tuna.lote).toBeTruthy();
    const again = await read('BR730000');
    // A second reading gives the same piece with a message, and the count below stays at one for
    // this seal.
    expect(again).toEqual({ ...tuna, msg: 'El precinto BR730000 ya estaba contado en este inventario' });
    await read('BR730001');
    // Two seals make 2 units; their weights add up to 8.5 kg, of which the first brings 4.62.
    expect(count('805', '43')).toMatchObject({ unidades: 2, kgs: 8.5, lotes: [{ lote: tuna.lote }] });
    // A seal is counted once for each inventory, so another one takes it without a message.
    expect((await read('BR730000', '43', '1/1/1/705')).msg).toBe('');
  });

  it.each([
    ['of another article', 'BR730020', '43'],
    ['that a production has taken', 'BR730010', '43'],
    ['of an empty text', ' ', '44'],
  ])('%s is not found', async (_case, seal, article) => {
    // A seal that is not found gives an empty list, where a found one gives an object.
    expect(await read(seal, article)).toEqual([]);
  });

  it('stays with the piece that a selection production makes', async () => {
    const { lots, productions } = office().data;
    const { lote } = productions.find(({ articulo }) => articulo === '32')!;
    // The production alone is not enough: until the restaurant has a lot of article 32 from it,
    // the seal is not found.
    expect(await read('BR730011', '32')).toEqual([]);
    // Copies a lot of the same restaurant and changes only article and lot, which is all that the
    // seal lacked.
    lots.push({ ...lots.find(({ restaurante }) => restaurante === '3')!, articulo: '32', lote });
    expect(await read('BR730011', '32')).toMatchObject({ articulo: '32', lote, peso: '4.700' });
  });

  it('may hold any character', async () => {
    const piece = office().data.productions.find(({ articulo }) => articulo === '44')!.detalles[0]!;
    // The text '%2F' is part of the seal itself, so decoding it twice would turn it into a slash
    // and miss the piece.
    piece.codigo_precinto = 'A/1%2F ñ?#';
    expect(await read('A/1%2F ñ?#', '44')).toMatchObject({ peso: '1.780' });
  });
});

describe('barcodes', () => {
  const codes = async (codigo: string) =>
    (await call('GET', `${COUNTS}/1/3/6/${codigo}`)).reply.codigos_ean as Record<string, object[]>;

  it('lead to their articles, also to those that the inventory lacks', async () => {
    const found = await codes('801');
    // One barcode can lead to several articles, so each code has a list.
    expect(found[ean13('841234575002')]).toEqual([
      { cod_art: '5002', nombre: 'Yogur natural (pack 4 u.)', situacion: 'A' },
      { cod_art: '5003', nombre: 'Yogur de limón (pack 4 u.)', situacion: 'A' },
    ]);
    // Articles in state 'B' are found too, not only those in state 'A'.
    expect(found[ean13('841234500020')]).toMatchObject([{ cod_art: '20', situacion: 'B' }]);
    expect(found[ean13('841234500063')]).toMatchObject([{ cod_art: '63' }]);
  });

  it.each(['810', '811'])('inventory %s has none', async (codigo) => {
    // Where there are no barcodes an empty list comes in place of the map.
    expect(await codes(codigo)).toEqual([]);
  });

  it('are there for each line of a long inventory', async () => {
    const { codigo } = addLongInventory(office().data, 1600);
    expect(codigo).toBe('813');
    const { reply } = await call('GET', `${COUNTS}/1/3/6/813`);
    const own = reply.lineas.flatMap(({ cods_ean }: { cods_ean: { cod_ean: string }[] }) => cods_ean);
    // A set drops duplicates, so 1600 means that each line has brought a barcode of its own.
    expect(new Set(own.map(({ cod_ean }: { cod_ean: string }) => cod_ean)).size).toBe(1600);
    // Looks up the last line, which would be the first to go if the map were cut short.
    expect(reply.codigos_ean[own.at(-1).cod_ean]).toMatchObject([{ cod_art: '11600' }]);
  });
});
