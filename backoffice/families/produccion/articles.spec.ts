/*
 * Asks the production catalogue over HTTP, with a back office started before each test and closed
 * after it. The tests share `office`: through it they reach the address of the API and also the
 * records in memory, which one of them changes before it asks. `get` adds the key and hands back
 * the status with the parsed reply. The last two tests make no request and check that the recipes,
 * articles and lots in the data agree with each other.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { articleEan, ean13, lotCode } from '../../goods/lot-codes.ts';
import { startBackOffice, type BackOffice } from '../../server.ts';

let office: BackOffice;

beforeEach(async () => {
  // Port 0 lets the system choose a free port, so the address has to be read from `office.apiUrl`.
  office = await startBackOffice({ port: 0 });
});
afterEach(() => office.close());

async function get(path: string, query: Record<string, string> = {}) {
  const asked = new URLSearchParams({ api_key: 'clave-api-demo', ...query });
  const response = await fetch(`${office.apiUrl}/api/${path}?${asked}`);
  return { status: response.status, reply: await response.json() };
}

describe('a code that is read', () => {
  // What goes into the code has to come out again: the first row expects these same fields back,
  // with the lot's record and the pieces added.
  const label = { articulo: '55', lote: 'TR-5510', peso: 2.485, num_det: 17 };
  const box = ean13('841234590062');

  it.each([
    ['a label', lotCode(label), { ...label, idRegistroLote: '105', unidades: 1 }],
    ['a label of goods that have gone', lotCode({ ...label, lote: 'VIEJO' }), { idRegistroLote: '0' }],
    ['a supplier', `010${articleEan('55')}10TR-5498`, { lote: 'TR-5498', peso: 0, idRegistroLote: '106' }],
    ['an article', articleEan('55'), { articulo: '55', lote: '', peso: 0, num_det: 0 }],
    ['its box', box, { articulo: '62', lote: '', unidades: 24 }],
  ])('of %s', async (_, code, expected) => {
    expect(await get(`ElementoGestion/Articulo/CodigoEAN/1/1/1/${code}`)).toMatchObject({
      status: 200,
      reply: expected,
    });
  });

  it('names what nobody knows', async () => {
    // `%2F` keeps the slash within one segment of the path; a bare one would make two. The message
    // shows it decoded.
    expect(await get('ElementoGestion/Articulo/CodigoEAN/1/1/1/A%2F1')).toEqual({
      status: 404,
      reply: { error: 'No existe ningún artículo con el código de barras A/1' },
    });
  });
});

// The kinds arrive quoted and with commas, and the same word finds other articles for other kinds.
// Empty values filter nothing, so '21' is found by its code alone.
it.each([
  [{ descripcion: 'atun', tipos_articulo: '"P", "I"' }, ['43', '32', '33']],
  [{ descripcion: 'atun', tipos_articulo: '"C", "CV"' }, ['65']],
  [{ codigo: '20' }, []],
  [{ codigo: '21', descripcion: '', tipos_articulo: '', barcode: '' }, ['21']],
  [{ barcode: articleEan('60'), tipos_articulo: '"C", "CV"' }, ['60']],
])('the articles of a search for %j', async (query, codes) => {
  const { reply } = await get('ElementoGestion/Articulo/articulos_produccion/1', query);
  // `toEqual` compares the order as well, which is that of `desc_corta` and not of the codes.
  expect(reply.map(({ codigo }: { codigo: string }) => codigo)).toEqual(codes);
});

it('an order has the recipe of its type, with the names of the ingredients', async () => {
  const path = 'ElementoGestion/Articulo/Escandallo/1/35';
  const asked = { tipo_escandallo: '1', num_prod: '1206', num_lin: '1' };
  expect((await get(path, asked)).reply).toMatchObject([
    {
      desc_corta: 'Patata cocida y pelada',
      tipo_escandallo_desc: 'Producción para eventos',
      permitir_definir_lote_un_ingrediente: 'S',
    },
    { art_asociado: '29' },
    { art_asociado: '69' },
  ]);
  // An empty text shows that type '0' exists without a name; for an unknown type the field would
  // be left out and be undefined.
  expect((await get(path, { tipo_escandallo: '0' })).reply[0].tipo_escandallo_desc).toBe('');
  // An article without a recipe gets an empty list, not a 404.
  expect((await get('ElementoGestion/Articulo/Escandallo/1/33')).reply).toEqual([]);
});

it('puts the states by default first, those that say nothing among them', async () => {
  // State 3 becomes the one by default, so it has to move from third place to first while 1, 2 and
  // 4 keep their order.
  for (const state of office.data.articleStates) state.estado_por_defecto = state.codigo === '3' ? 'S' : 'N';
  const { reply } = await get('ElementoGestion/Articulo/Estado/all', { empresa: '1', articulo: '21' });
  expect(reply.map(({ estado }: { estado: string }) => estado)).toEqual(['3', '1', '2', '4']);
});

it('a seal of a supplier does for one piece', async () => {
  const check = async (seal: string) =>
    (await get(`Stock/Lotes/Precinto/validar-brida/1/1/1300/1/43/${seal}`)).status;
  expect([await check('BR730050'), await check('BR730000'), await check('OTRA')]).toEqual([200, 409, 404]);
});

it('the kitchen has all that its recipes ask for', () => {
  const { articles, lots, recipes } = office.data;
  // A lot that is down to 0 kilos doesn't count as stock.
  const inStock = new Set(lots.filter(({ kgs }) => Number(kgs) > 0).map(({ articulo }) => articulo));
  const missing = recipes.filter(
    ({ art_asociado, mostrar_lote, lleva_precinto }) =>
      !articles.some(({ codigo }) => codigo === art_asociado) ||
      (mostrar_lote === '1' && lleva_precinto !== 'S' && !inStock.has(art_asociado)),
  );
  expect(missing).toEqual([]);
});

it('nothing weighs more than what goes into it', () => {
  const { articles, recipes } = office.data;
  // Ingredients counted in pieces ('U') are left out, as their `cant` is no weight.
  const weigh = (codigo: string) =>
    recipes
      .filter(({ articulo, tipo_cant }) => articulo === codigo && tipo_cant !== 'U')
      .reduce((total, { cant }) => total + Number(cant), 0);
  // Articles without a recipe would add up to 0 and fail the check as soon as they had a weight of
  // their own.
  const made = articles.filter(({ codigo }) => recipes.some(({ articulo }) => articulo === codigo));
  expect(made.filter(({ codigo, peso_medio_unid }) => weigh(codigo) < Number(peso_medio_unid))).toEqual([]);
});
