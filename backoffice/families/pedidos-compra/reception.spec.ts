/*
 * Exercises ordering, reception, delivery notes and barcodes through the HTTP interface, then
 * checks both the replies and the office's data behind them. Most reception tests fetch an order,
 * fill in what came and post it back, as a device would. The expected numbers depend on the
 * starting data: several tests count on 5007 as the next delivery note, so they must not see each
 * other's changes.
 */
import { describe, expect, it } from 'vitest';
import { addLongOrder, addOrders } from '../../additions/many-orders.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import { useOffice } from '../spec-office.ts';

const { office, call, stock } = useOffice();

/**
 * Looks the order up afresh on each call, so an assertion sees its present state.
 */
const order = (numped: string) => office().data.purchaseOrders.find((one) => one.numped === numped)!;
/**
 * Opens an order and locks it for the named device.
 */
const open = (numped: string, device = 'mine') =>
  call('GET', `PedidoCompra/pedido/1/3/${numped}?bloquea=S&client_id_bloqueo=${device}`);

/** Receives what the lines say, by article; of the others nothing comes. */
async function receive(numped: string, came: Record<string, object>, numalb_prov = 'A-1') {
  const { reply } = await call('GET', `PedidoCompra/pedido/1/3/${numped}`);
  // Amounts start at zero and what came is laid over them, so articles that are not named are sent
  // with nothing and reception skips them.
  const lineas = (reply.lineas as LineaPedidoCompra[]).map((line) => ({
    ...line,
    ...{ unids: 0, cajas: 0, kgs_recibidos: 0 },
    ...came[line.articulo],
  }));
  // A second delivery from the same provider needs another note number than the default, or it is
  // refused as already entered.
  return call('POST', `PedidoCompra/recibe/1/3/${numped}`, {
    cabecera: { ...reply.pedido, numalb_prov, fecha_albaran: '2026-05-04' },
    lineas,
  });
}

it('goods that come in lie in the stock, and the order waits for the rest', async () => {
  const hake = { unids: 3, kgs_recibidos: 8.6, lote: 'M-1', fecha_caducidad: '20260507', temperatura: 0 };
  const salmon = { unids: 2, kgs_recibidos: 9.7, lote: 'S-1', num_etiquetas_imprimir: 2 };
  const { reply } = await receive('3147', { '58': hake, '64': salmon });
  // The two labels are both for the salmon; the hake names no number of labels and gets none.
  expect(reply).toEqual({ num_albaran_tov: '5007', impresiones_ip: [expect.anything(), expect.anything()] });
  expect(reply.impresiones_ip[0].data).toContain('Lote S-1');
  expect([stock('M-1'), stock('S-1')]).toEqual([
    ['8.600', '3'],
    ['9.700', '2'],
  ]);
  // Lots are stored in the order of the lines, so the hake lies just before the salmon. Its expiry
  // date was sent as 20260507.
  expect(office().data.lots.at(-2)).toMatchObject({
    ...{ restaurante: '3', almacen: '6', articulo: '58', fecha_caducidad: '2026-05-07' },
  });
  expect(order('3147').en_historico).toBe('N');

  // The tuna is ordered by weight alone, and never weighs what was ordered.
  await receive('3147', { '58': { ...hake, unids: 1 }, '65': { kgs_recibidos: 10, lote: 'T-1' } }, 'A-2');
  const { reply: rest } = await call('GET', 'PedidoCompra/pedido/1/3/3147');
  // The reply gives the weight still to come, not what was first ordered: after 10 kg, 5 are left.
  expect(rest.lineas[2].cant_kgs).toBe('5.000');
  // 4.7 kg against the 5 still open is near enough to close the order. The same lot code adds up:
  // 10 + 4.7 = 14.7.
  await receive('3147', { '65': { kgs_recibidos: 4.7, lote: 'T-1' } }, 'A-3');
  expect(stock('T-1')).toEqual(['14.700', '0']);
  expect(order('3147').en_historico).toBe('S');
  // The order now lies in the history, so more goods for it are refused.
  expect(await receive('3147', { '65': { kgs_recibidos: 1 } }, 'A-4')).toMatchObject({ status: 409 });
});

it('boxes count with what is in them, a removed line is waited for no longer', async () => {
  const lots = office().data.lots.length;
  // The 10 units on the removed line must not count, and the order still closes because that line
  // no longer waits for anything.
  await receive('3157', { '71': { deleted: true, unids: 10 }, '72': { unids: 4 } });
  expect(order('3157').en_historico).toBe('S');
  // A lot without a code of its own is named after the delivery note, AC and its number.
  expect(office().data.lots.slice(lots)).toMatchObject([{ articulo: '72', lote: 'AC5007', unidades: '4' }]);

  // Four boxes of 30 and 10 loose pieces make 130. No weight was sent, so it comes from the
  // pieces: 130 × 0.06 = 7.8 kg.
  await receive('3152', { '73': { cajas: 4, unids: 10, lote: 'H-1' } }, 'A-2');
  expect(stock('H-1')).toEqual(['7.800', '130']);
});

it('an article that was not ordered comes into the order', async () => {
  // Without an order number the path yields a line made from the provider's offer, ready to be
  // added.
  const { reply } = await call('GET', 'PedidoCompra/pedido/1/3/?proveedor=11&idArticulo_surtido=69');
  expect(reply.lineas).toMatchObject([{ articulo: '69', num_linea_surtido: '3' }]);
  const cabecera = { numalb_prov: 'A-1', fecha_albaran: '2026-05-04' };
  // The empty line number marks the article as not ordered.
  const lineas = [{ ...reply.lineas[0], num_linea: null, unids: 0, kgs_recibidos: 2, lote: 'P-1' }];
  await call('POST', 'PedidoCompra/recibe/1/3/3142', { cabecera, lineas });
  expect(stock('P-1')).toEqual([undefined, undefined]); // it lies in the history
  // The same reception is posted twice; what lets the second one through is moving the order out
  // of the history.
  await call('GET', 'PedidoCompra/to_pending/1/3/3142');
  await call('POST', 'PedidoCompra/recibe/1/3/3142', { cabecera, lineas });
  expect(stock('P-1')).toEqual(['2.000', '0']);
  // The order had two lines, so the new one becomes number 3.
  expect(order('3142').lineas.at(-1)).toMatchObject({
    articulo: '69',
    num_linea: '3',
    cant_rec_kgs: '2.000',
  });
});

it('a delivery note is entered once, and the refusal changes nothing', async () => {
  const find = async (number: string) => {
    const where = encodeURIComponent(`proveedor = 12 AND numalb_prov = "${number}"`);
    return (await call('GET', `AlbaranCompras/all?where=${where}`)).reply as unknown;
  };
  // A deep copy, since a plain reference would change along with the stock and the comparison
  // would prove nothing.
  const before = structuredClone(office().data.lots);
  const beef = { '84': { unids: 2, kgs_recibidos: 12, lote: 'L-1' } };
  // This provider's note LD-2306 is already on record.
  expect(await receive('3155', beef, 'LD-2306')).toMatchObject({ status: 409 });
  // The beef is valid, the -1 is not: one bad line must keep the whole delivery out.
  expect(await receive('3155', { ...beef, '66': { unids: -1 } })).toMatchObject({ status: 400 });
  expect(office().data.lots).toEqual(before);
  expect(await find('A-1')).toEqual([]);
  // The number A-1 is still free, because the refused attempt kept no note.
  await receive('3155', beef);
  expect(await find('A-1')).toMatchObject([{ numalb: '5007', numped: '3155' }]);
});

it('one device at a time has an order, until somebody frees it', async () => {
  // In the starting data another device already holds this order.
  expect(await open('3157')).toMatchObject({
    status: 409,
    reply: { error: 'El pedido 3157 se está validando en otro dispositivo' },
  });
  // The refused attempt must not have taken the lock over.
  expect(order('3157').client_id_bloqueo).toBe('tablet-del-muelle');
  await call('POST', 'PedidoCompra/desbloquea/1/3/3157', { historico: 'false' });
  expect((await open('3157')).status).toBe(200);
  // Opening twice from the same device is allowed; a third try from another one is not.
  expect((await open('3157')).status).toBe(200);
  expect((await open('3157', 'another')).status).toBe(409);
});

it('as many orders and lines as a test needs are there at once', async () => {
  addOrders(office().data, 300);
  const { numped } = addLongOrder(office().data, 200, { nombre: 'Largo' });
  const { reply } = await call('GET', 'PedidoCompra?restaurante=3&offset=300&limit=15');
  // Seven open orders were there, 300 and one long one are added: 308 in all, so 8 are left after
  // the first 300.
  expect(reply.objPedidos).toHaveLength(8);
  const { reply: long } = await call('GET', `PedidoCompra/pedido/1/3/${numped}?devolver_codigos_ean=S`);
  // Counting distinct codes shows that no two of the 200 lines share one.
  expect(new Set(long.codigos_ean.map(({ cod_ean }: { cod_ean: string }) => cod_ean)).size).toBe(200);
});

describe('the list', () => {
  // Open orders run from the earliest delivery on, the history the other way round.
  it.each([
    ['', ['3147', '3150', '3155', '3156', '3157', '3152', '3158']],
    ['filtro_nombre_proveedor=carnicas', ['3155']],
    ['filtro_numped=315&offset=1&limit=2', ['3155', '3156']],
    ['filtro_almacen=undefined&filtro_observ=muelle', ['3152']],
    ['filtro_almacen=1', []],
    ['ver_pedidos_historicos=S', ['3142', '3141']],
  ])('%s', async (query, found) => {
    const { reply } = await call('GET', `PedidoCompra?restaurante=3&${query}`);
    expect(reply.objPedidos.map(({ numped }: { numped: string }) => numped)).toEqual(found);
    // The warehouses come with the reply whatever the filters leave of the orders, even when they
    // leave none.
    expect(reply.almacenes).toEqual([{ almacen: '6', nombre: 'Cocina Mercado' }]);
  });
});

it('incidents and papers stay with their line and their delivery note', async () => {
  // The extra field correcto is sent on purpose: the exact comparison below would fail if it were
  // stored.
  const measured = [{ codigo: '3', valor: 5.5, correcto: 'N' }];
  const path = 'PedidoCompraLinea/Incidencia/save-multiple-incidents-lines/1/3/3147/58';
  await call('POST', path, measured);
  const { reply } = await call('GET', 'PedidoCompra/pedido/1/3/3147?devolver_incidencias_linea=S');
  expect(reply.lineas[0].incidencias['3']).toEqual({
    ...{ codigo: '3', valor: 5.5, valor_minimo: '-2', valor_maximo: '4' },
  });

  await call('POST', 'AlbaranCompras/Incidencia/1/3/5002', { codigo: '2', incidentDetail: 'Mojado' });
  const upload = async (path: string) => {
    // Files travel as a multipart form, for which fetch sets the content type and its boundary
    // itself.
    const body = new FormData();
    body.append('a.jpg', new File(['foto'], 'a.jpg', { type: 'image/jpeg' }));
    body.append('b.txt', new File(['texto'], 'b.txt', { type: 'text/plain' }));
    const address = `${office().apiUrl}/api/${path}?api_key=clave-api-demo`;
    return (await fetch(address, { method: 'POST', body })).json() as Promise<unknown>;
  };
  await upload('ElementoGestion/AlbaranCompras/Documento/files/1/3/5002');
  const note = office().data.deliveryNotes.find(({ numalb }) => numalb === '5002');
  expect(note?.incidencias).toMatchObject([{ incidentDetail: 'Mojado' }]);
  expect(note?.documentos.map(({ nombre, contenido }) => [nombre, String(contenido)])).toEqual([
    ['a.jpg', 'foto'],
    ['b.txt', 'texto'],
  ]);
  // The same two files go to the invoice upload, which accepts one and counts the other as failed.
  expect(await upload('plugins/ocr/Purchase/invoice/upload/3')).toEqual({
    ...{ qty_documents: 2, qty_documents_success: 1, qty_documents_fail: 1 },
  });
});

it('a code belongs to one article, which may have it changed', async () => {
  const assign = (method: string, article: string, unidades = 6) =>
    call(method, `Articulo/CodigoEAN/1/7613034626844/${article}`, { unidades });
  // Changing a code that nobody has yet is a 404; it must be assigned first.
  expect((await assign('PUT', '51')).status).toBe(404);
  expect((await assign('POST', '51')).reply).toMatchObject({ cod_art: '51', cod_ean: '7613034626844' });
  const taken = { status: 409, reply: { error: 'Ya existe el código EAN 7613034626844 en el artículo 51' } };
  for (const method of ['POST', 'PUT']) expect(await assign(method, '52')).toEqual(taken);
  // Even its own article cannot be given the code a second time; changing it takes a PUT.
  expect(await assign('POST', '51')).toEqual(taken);
  expect((await assign('PUT', '51', 12)).reply).toMatchObject({ cod_art: '51', unidades: '12' });
});
