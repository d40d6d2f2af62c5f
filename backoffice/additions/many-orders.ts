/*
 * Extends the data in place with purchase orders, providers and the articles they offer, and hands
 * back the new records. Everything is cloned from records already present, so there must be a
 * pending, unlocked order of the wanted restaurant and offers of provider 14. Articles and
 * barcodes are stored by the helper that makes the offers, while its callers decide whether those
 * offers become order lines or part of an assortment. New codes and numbers go on from the highest
 * in the data, so earlier additions must be pushed before the next are numbered.
 */
import type { LineaPedidoCompra } from '../data/assortments.ts';
import type { RestaurantGroup } from '../data/group.ts';
import { lastNumber, type PedidoCompra } from '../data/purchase-orders.ts';
import type { Proveedor } from '../data/purchases.ts';
import { articleEan } from '../goods/lot-codes.ts';

/** So many more orders like the first pending one of restaurant 3, or of the one that is named; they are returned. */
export function addOrders(
  { purchaseOrders }: RestaurantGroup,
  count: number,
  fields: Partial<PedidoCompra> = {},
): PedidoCompra[] {
  const wanted = { restaurante: '3', en_historico: 'N', ...fields };
  // Templates are pending orders even when the fields ask for a historic one, since en_historico
  // is compared with N and not with the wanted value.
  const like = purchaseOrders.filter(
    ({ restaurante, en_historico, bloqueado_validando_pedido }) =>
      restaurante === wanted.restaurante && en_historico === 'N' && bloqueado_validando_pedido === 'N',
  );
  const last = lastNumber(purchaseOrders);
  const orders = Array.from({ length: count }, (_, index) => {
    const numped = String(last + index + 1);
    // The copy must be deep: renumbering the lines of a shallow one would also change the
    // template's lines.
    const order = structuredClone(like[index % like.length]!);
    for (const line of order.lineas) line.numped = numped;
    // The wanted fields come last and so win over the template, the new number and the new name.
    return { ...order, numped, nombre: `${order.nombre} ${index + 1}`, ...wanted };
  });
  purchaseOrders.push(...orders);
  return orders;
}

/** An order with so many lines, each of an article of its own that has a barcode. */
export function addLongOrder(
  data: RestaurantGroup,
  lineCount: number,
  fields: Partial<PedidoCompra> = {},
): PedidoCompra {
  const [order] = addOrders(data, 1, fields) as [PedidoCompra];
  // Each line orders 5 kilograms when its offer is bought by the kilogram and 5 units otherwise.
  order.lineas = moreOffers(data, lineCount).map((offer, index) => ({
    ...offer,
    ...{ numped: order.numped, num_linea: String(index + 1), ordenLinea: index + 1 },
    ...(offer.tipo_compra === 'K' ? { cant_kgs: '5' } : { cant_unid: '5' }),
  }));
  return order;
}

/** So many more providers, each with one article. */
export function addProviders(data: RestaurantGroup, count: number): Proveedor[] {
  const firstCode = nextCode(data.providers);
  const providers = Array.from({ length: count }, (_, index) => ({
    ...data.providers[index % data.providers.length]!,
    codigo: String(firstCode + index),
    nom_comerc: `Proveedor ${index + 1}`,
  }));
  const offers = moreOffers(data, count);
  data.providers.push(...providers);
  // Offers and providers are equally many and pair up by index, which gives each new provider
  // exactly one offer.
  data.assortments.push(...offers.map((offer, at) => ({ ...offer, proveedor: providers[at]!.codigo })));
  return providers;
}

/** One more provider, who supplies so many articles. */
export function addLongAssortment(data: RestaurantGroup, offerCount: number): Proveedor {
  const [provider] = addProviders(data, 1) as [Proveedor];
  provider.nom_comerc = 'Cash & Carry Mediterráneo';
  // One offer came with the provider, so an offerCount of 20 needs 19 more here.
  const offers = moreOffers(data, offerCount - 1);
  data.assortments.push(...offers.map((offer) => ({ ...offer, proveedor: provider.codigo })));
  return provider;
}

/** Of articles like those of provider 14, each new and with a barcode of its own. */
function moreOffers(data: RestaurantGroup, count: number): LineaPedidoCompra[] {
  const offers = data.assortments.filter(({ proveedor }) => proveedor === '14');
  // Both starting numbers are read once, before the loop pushes articles, so adding the index is
  // enough to keep them distinct.
  const firstCode = nextCode(data.articles);
  const firstLine = Math.max(...data.assortments.map((offer) => Number(offer.num_linea_surtido))) + 1;
  return Array.from({ length: count }, (_, index) => {
    const offer = structuredClone(offers[index % offers.length]!);
    const like = data.articles.find(({ codigo }) => codigo === offer.articulo)!;
    const codigo = String(firstCode + index);
    const desc_corta = `${like.desc_corta} ${index + 1}`;
    data.articles.push({ ...like, codigo, desc_corta });
    data.barcodes.push({ empresa: '1', cod_art: codigo, cod_ean: articleEan(codigo), unidades: '1' });
    return {
      ...offer,
      ...{ articulo: codigo, descripcion_articulo: desc_corta, foto: `${codigo}.jpg` },
      num_linea_surtido: String(firstLine + index),
      extra_data: { ...offer.extra_data, descri: desc_corta },
    };
  });
}

/**
 * Codes are compared as numbers, since as text 9 would rank above 10. The list must not be empty,
 * or the maximum is minus infinity.
 */
const nextCode = (records: { codigo: string }[]): number =>
  Math.max(...records.map(({ codigo }) => Number(codigo))) + 1;
