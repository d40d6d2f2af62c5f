/*
 * Tests how purchase orders are begun, filled in and sent, and how providers and articles are
 * found for them. begin fetches a proposed order and puts quantities into it, send logs in and
 * posts it, and the tests then compare the reply with what office().data holds. The expected codes
 * and numbers rest on the sample data. Two tests both expect 3159 as the next order number, so
 * each needs that data as it was at the outset.
 */
import { expect, it } from 'vitest';
import { addLongAssortment, addProviders } from '../../additions/many-orders.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import { articleEan, lotCode } from '../../goods/lot-codes.ts';
import { useOffice } from '../spec-office.ts';

const { office, call } = useOffice();

/**
 * The values are unknown on purpose of the checks below, which also send what no typed line would
 * hold, such as 'dos'.
 */
type Typed = Record<string, Partial<Record<keyof LineaPedidoCompra | 'unids' | 'cajas' | 'kgs', unknown>>>;

/** An order of restaurant 3 as its page begins it, with what was typed into the lines by their article. */
async function begin(query: string, typed: Typed) {
  const { reply } = await call('GET', `PedidoCompra/pedido/1/3/?almacen=6&${query}`);
  // Each line starts at zero and validated, and what was typed overrides that. An article in
  // `typed` that the reply lacks is ignored silently, so a wrong code shows up as a line without
  // quantity.
  const lineas = (reply.lineas as LineaPedidoCompra[]).map((line) => ({
    ...line,
    ...{ unids: 0, cajas: 0, kgs: 0, validado: true },
    ...typed[line.articulo],
  }));
  // Sent as 'S'; the stored orders below then show 'E', or 'N' where the provider's address is
  // missing.
  return { cabecera: { ...reply.pedido, enviar: 'S' }, lineas };
}

/**
 * Logs in for each order, because what a user may change in the prices is part of what is tested.
 */
async function send(order: object, { user = 'demo', several = false } = {}) {
  const { reply } = await call('GET', `../Auth/login/?user=${user}&password=${user}`);
  const kind = several ? 'new-multiple-purchase-orders' : 'new-purchase-order';
  return call('POST', `PedidoCompra/${kind}/1/3?token=${reply.token}`, order);
}

const codes = (reply: { codigo: string }[]) => reply.map(({ codigo }) => codigo);
/**
 * A function, so that the count is read afresh before and after a call.
 */
const orderCount = () => office().data.purchaseOrders.length;

it('what is ordered of a provider waits for its goods', async () => {
  // The unused parameters are sent as the text null, the way a device does it.
  const order = await begin('proveedor=12&template_id=&idArticulo_surtido=null&numLineaSurtido=null', {
    '55': { unids: 2, kgs: 10, observaciones: 'Sin grasa' },
    '67': { cajas: 1, kgs: 10.8 },
  });
  expect(order.cabecera).toMatchObject({ nombre_proveedor: 'Cárnicas La Dehesa', almacen: '6' });
  expect(await send(order)).toEqual({ status: 200, reply: { num_pedido: '3159' } });
  const { reply } = await call('GET', 'PedidoCompra/pedido/1/3/3159');
  expect(reply.pedido).toMatchObject({ enviar: 'E', direccion_envio_mail: 'pedidos@proveedor12.example' });
  // The 10.8 kgs typed for 67 are not kept, while the 10 kgs of 55 are.
  expect(reply.lineas).toMatchObject([
    { articulo: '55', num_linea: '1', cant_unid: '2', cant_kgs: '10', observaciones: 'Sin grasa' },
    { articulo: '67', num_linea: '2', cant_cajas: '1', cant_kgs: '0' },
  ]);

  // Receives the second line as it was read back, which shows that a stored order can go straight
  // on to goods reception.
  const received = { ...reply.lineas[1], cajas: 1 };
  const cabecera = { numalb_prov: 'A-1', fecha_albaran: '2026-05-04' };
  await call('POST', 'PedidoCompra/recibe/1/3/3159', { cabecera, lineas: [received] });
  expect(office().data.purchaseOrders.at(-1)?.lineas[1]?.cant_rec_cajas).toBe('1');
});

it('a template of several providers becomes an order for each of whom something is wanted', async () => {
  const order = await begin('proveedor=0&template_id=6', {
    '51': { unids: 4 },
    '74': { unids: 1, kgs: 1.2 },
  });
  expect(order.cabecera).toMatchObject({ proveedor: null, nombre_plantilla: 'Básicos de cocina' });
  // Article 73 is proposed with quantities of the template, 3 cajas and 15 units, but nothing was
  // typed for it. It must therefore appear in neither of the orders below.
  expect(order.lineas).toContainEqual(
    expect.objectContaining({ articulo: '73', plantilla_cant_cajas: '3', plantilla_cant_unid: '15' }),
  );
  // A missing address stops the e-mail, not the order: both numbers are given out, and the second
  // order is stored with 'N'.
  expect((await send(order, { several: true })).reply).toEqual({
    num_pedido: 'Pedidos 3159, 3160 creados',
    mensaje_usuario: 'No se ha enviado por correo a Cocina Central: falta su dirección',
  });
  expect(office().data.purchaseOrders.slice(-2)).toMatchObject([
    { proveedor: '14', enviar: 'E', lineas: [{ articulo: '51' }] },
    { proveedor: '15', enviar: 'N', lineas: [{ articulo: '74', cant_kgs: '1.2' }] },
  ]);
});

// Each row has a title, changes to the header, changes to the line of article 55, and the error
// expected. The dates lie far in the past or future, so that the rows don't depend on the day they
// run.
it.each([
  ['no quantity', {}, {}, 'Ningún artículo del pedido tiene cantidad'],
  ['a line that was not validated', {}, { unids: 1, validado: 'S' }, 'El pedido tiene líneas sin validar'],
  ['an unreadable quantity', {}, { unids: 'dos' }, /^No se entiende un importe o cantidad/],
  ['yesterday', { fec_entrega: '2020-01-01' }, { unids: 1 }, 'La fecha de entrega ya ha pasado'],
  ['a date as people write it', { fec_entrega: '04/05/2035' }, { unids: 1 }, /fecha/],
  [
    'another restaurant’s warehouse',
    { almacen: '1' },
    { unids: 1 },
    'El restaurante 3 no tiene el almacén 1',
  ],
  ['an unknown provider', { proveedor: '99' }, { unids: 1, proveedor: '99' }, /^El proveedor 99 no tiene/],
])('nothing is ordered with %s', async (_, header, line, error) => {
  const order = await begin('proveedor=12&idArticulo_surtido=55', { '55': line });
  // Applied after the order was begun, since an unknown provider would already be refused there
  // and leave no lines to send.
  Object.assign(order.cabecera, header);
  const before = orderCount();
  // stringMatching turns a plain string into a pattern, so it too may match just a part of the
  // message.
  expect(await send(order)).toMatchObject({ status: 400, reply: { error: expect.stringMatching(error) } });
  expect(orderCount()).toBe(before);
});

// compras is refused a cost of 9.5 but not '9.75' with dto 0 and an empty car, so such values have
// to count as no change, whether they come as text or number.
it.each([
  ['demo', '55', { coste_bruto: 9.5, dto: '3' }, 200],
  ['compras', '55', { coste_bruto: 9.5 }, 403],
  ['compras', '55', { dto2: 1 }, 403],
  ['compras', '55', { coste_bruto: '9.75', dto: 0, car: '' }, 200],
  ['demo', '56', { coste_bruto: 9.5 }, 400], // a fixed price
])('%s orders article %s with %o: %i', async (user, article, prices, status) => {
  const order = await begin('proveedor=12', { [article]: { unids: 1, ...prices } });
  expect((await send(order, { user })).status).toBe(status);
  // Just the first row gets here. It shows that the number 9.5 is stored as the text '9.5'.
  if (user === 'demo' && status === 200) {
    expect(office().data.purchaseOrders.at(-1)?.lineas).toMatchObject([{ coste_bruto: '9.5', dto: '3' }]);
  }
});

// Article 59 has two suppliers, 11 and 16, and without idProveedor the first one is given. The
// label of a lot leads to the same offer as the plain barcode.
it('an article leads to the first who supplies it', async () => {
  const offer = async (query: string) => (await call('GET', `SurtidoProveedor/1?${query}`)).reply as unknown;
  const potatoes = { proveedor: '11', articulo: '59', num_linea: '1' };
  const label = lotCode({ articulo: '59', lote: 'L-1', peso: 2, num_det: 0 });
  expect(await offer(`codEan=${articleEan('59')}`)).toEqual(potatoes);
  expect(await offer(`codEan=${label}`)).toEqual(potatoes);
  expect(await offer('idArticulo=59&idProveedor=16')).toMatchObject({ proveedor: '16', articulo: '59' });
  // In turn: an article without supplier, an unknown barcode, a provider who doesn't supply the
  // article, and no question at all. None of them is an error.
  for (const none of [`codEan=${articleEan('61')}`, 'codEan=123', 'idArticulo=59&idProveedor=12', '']) {
    expect(await offer(none)).toEqual({});
  }
});

// The blank at the end of '61 ' belongs to the result: an article that nobody supplies is listed
// with an empty provider.
it.each([
  ['filtro_articulo=patata', ['59 11', '59 16']],
  ['filtro_articulo=queso', ['61 ', '85 14']],
  ['filtro_cod_art_prov=p16-6', ['68 16', '69 16']],
  ['filtro_cod_art_prov=59', ['59 11', '59 16']],
  ['filtro_proveedor_nombre=carnicas&filtro_articulo=pollo', ['67 12']],
  [`filtro_barcode=${articleEan('62')}`, ['62 14']],
])('articles to order: %s', async (query, found) => {
  // The quotes, commas and blank are part of the value, so it has to be encoded to survive in the
  // query.
  const kinds = encodeURIComponent('"C", "CV"');
  const { reply } = await call('GET', `Articulo/1?tipo_articulo=${kinds}&${query}`);
  expect(reply.map(({ codigo, proveedor }: Record<string, string>) => `${codigo} ${proveedor}`)).toEqual(
    found,
  );
});

it('providers are found by code or name, page by page', async () => {
  const find = async (query: string) =>
    codes((await call('GET', `Proveedor/all?empresa=1&solo_con_articulos_surtido=true&${query}`)).reply);
  expect(await find('filtro_proveedor=CARNICAS')).toEqual(['12']);
  expect(await find('filtro_proveedor=13&limit=50')).toEqual(['13']);
  expect(await find('filtro_proveedor=aldana')).toEqual([]); // supplies nothing
  // Counted before 60 more are added. The first page then takes 50 of all + 60, which leaves all +
  // 10 for the second.
  const all = (await find('')).length;
  addProviders(office().data, 60);
  expect(await find('offset=0&limit=50')).toHaveLength(50);
  expect(await find('offset=50&limit=50')).toHaveLength(all + 10);
  // forma_envio_email is in the reply although it was not asked for.
  const { reply } = await call('GET', 'Proveedor/all?atributos_devolver=codigo,cantidad_surtidos&limit=1');
  expect(reply).toEqual([{ codigo: '11', cantidad_surtidos: 3, forma_envio_email: true }]);
});

it('a provider may supply hundreds of articles, each with its barcode', async () => {
  const { codigo } = addLongAssortment(office().data, 600);
  const { reply } = await call('GET', `PedidoCompra/pedido/1/3/?proveedor=${codigo}&devolver_codigos_ean=S`);
  for (const all of [reply.lineas, reply.codigos_ean]) expect(all).toHaveLength(600);
  // The last of the 600, whose barcode must lead back to the same provider and article.
  const { cod_art, cod_ean } = reply.codigos_ean[599];
  const found = await call('GET', `SurtidoProveedor/1?codEan=${cod_ean}`);
  expect(found.reply).toMatchObject({ proveedor: codigo, articulo: cod_art });
});
