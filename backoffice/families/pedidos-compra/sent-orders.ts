/*
 * Turns the baskets sent by devices into open purchase orders, one for each provider. Both routes
 * end in the same steps: check the header, match each line with the provider's offer, drop lines
 * without amounts, group the rest and build the orders. Prices and product data come from the
 * offer, and a device may change a price if the person's authorisation allows it. Orders are added
 * to the shared data after all checks, so a refusal creates none of them.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { Account } from '../../data/people.ts';
import { blankOrder, lastNumber, type PedidoCompra } from '../../data/purchase-orders.ts';
import { findOffer, ORDERS, PLACE } from './lookup.ts';

type Amount = number | string | null | undefined;
/**
 * The price fields that a device may send; each is compared with the same field of the offer.
 */
const PRICES = ['coste_bruto', 'dto', 'dto2', 'dto_i', 'car', 'car_i', 'pvu', 'pvc', 'pvkg'] as const;

type SentLine = Record<'unids' | 'cajas' | 'kgs' | (typeof PRICES)[number], Amount> &
  Pick<LineaPedidoCompra, 'proveedor' | 'articulo' | 'num_linea_surtido'> &
  Partial<Pick<LineaPedidoCompra, 'observaciones' | 'observaciones_logistica'>> & { validado: unknown };

interface SentOrder {
  cabecera: Partial<PedidoCompra>;
  lineas: SentLine[];
}

/** Orders come in from the devices, and wait for their goods from then on. */
export const sentOrders: Family = (api, data) => {
  // An unknown token gives no account, which counts below as authorisation 0.
  const asker = (token = '') => data.sessions.get(token);

  api.post(`${ORDERS}/new-purchase-order${PLACE}`, (c) => {
    const sent = c.get('body') as SentOrder;
    const { proveedor = '' } = sent.cabecera;
    // This route makes a single order, so one line from another provider refuses the whole basket.
    const foreign = sent.lineas.find((line) => line.proveedor !== proveedor);
    if (foreign) refuse(400, `El artículo ${foreign.articulo} no es del proveedor ${proveedor}`);
    return c.json(take(data, c.req.param(), sent, asker(c.get('query').token)));
  });

  /** One for each provider, who has an address of its own. */
  api.post(`${ORDERS}/new-multiple-purchase-orders${PLACE}`, (c) => {
    const { cabecera, lineas } = c.get('body') as SentOrder;
    // One address cannot serve several providers; emptying it makes take fall back on each
    // provider's own.
    const sent = { cabecera: { ...cabecera, direccion_envio_mail: '' }, lineas };
    return c.json(take(data, c.req.param(), sent, asker(c.get('query').token)));
  });
};

function take(
  data: RestaurantGroup,
  place: { empresa: string; restaurante: string },
  { cabecera, lineas }: SentOrder,
  account?: Account,
) {
  refuseHeader(data, place, cabecera);
  // Nothing but a real true counts as validated; the text "true" is refused.
  if (lineas.some(({ validado }) => validado !== true)) refuse(400, 'El pedido tiene líneas sin validar');
  const ordered = lineas.map((line) => orderedLine(data, line, account)).filter((line) => line !== undefined);
  if (!ordered.length) refuse(400, 'Ningún artículo del pedido tiene cantidad');

  // Read once, before any order is added. If the last number is 3158, two providers get 3159 and
  // 3160 by their index.
  const first = lastNumber(data.purchaseOrders) + 1;
  // Groups keep the order in which providers first appear in the basket, and so do the order
  // numbers.
  const byProvider = [...Map.groupBy(ordered, ({ proveedor }) => proveedor)];
  const made = byProvider.map(([proveedor, lines], index) => {
    const { email, nom_comerc } =
      data.providers.find(({ codigo }) => codigo === proveedor) ??
      refuse(400, `No existe el proveedor ${proveedor}`);
    const numped = String(first + index);
    // The address sent wins over the provider's own. It stays empty when no mail is wanted or
    // neither is known, and the order is then marked N.
    const address = cabecera.enviar === 'S' ? cabecera.direccion_envio_mail?.trim() || email : '';
    const order: PedidoCompra = {
      ...{ ...blankOrder(), ...place, numped, proveedor, almacen: cabecera.almacen ?? '' },
      nombre: cabecera.nombre_plantilla || 'Pedido desde el dispositivo',
      nombre_plantilla: cabecera.nombre_plantilla ?? '',
      fec_entrega: cabecera.fec_entrega || day(),
      ...{ observ: cabecera.observ ?? '', observ_logistica: cabecera.observ_logistica ?? '' },
      ...{ enviar: address ? 'E' : 'N', direccion_envio_mail: address },
      lineas: lines.map((line, at) => ({ ...line, numped, num_linea: String(at + 1), ordenLinea: at + 1 })),
    };
    // A missing address does not stop the order; the provider's name is kept for the message to
    // the user.
    return { order, unreached: cabecera.enviar === 'S' && !address ? nom_comerc : '' };
  });

  // Nothing is refused from here on.
  data.purchaseOrders.push(...made.map(({ order }) => order));
  const numbers = made.map(({ order }) => order.numped);
  const unreached = made.map((one) => one.unreached).filter(Boolean);
  // A single order answers with its bare number, several with a sentence that lists them.
  return {
    num_pedido: numbers.length > 1 ? `Pedidos ${numbers.join(', ')} creados` : numbers[0],
    ...(unreached.length && {
      mensaje_usuario: `No se ha enviado por correo a ${unreached.join(', ')}: falta su dirección`,
    }),
  };
}

function refuseHeader(
  { warehouses }: RestaurantGroup,
  { empresa, restaurante }: { empresa: string; restaurante: string },
  { almacen, fec_entrega }: Partial<PedidoCompra>,
): void {
  // The warehouse must belong to this company and restaurant and have situacion A.
  const isKnown = warehouses.some(
    (one) =>
      one.empresa === empresa &&
      one.restaurante === restaurante &&
      one.almacen === almacen &&
      one.situacion === 'A',
  );
  if (!isKnown) refuse(400, `El restaurante ${restaurante} no tiene el almacén ${almacen ?? ''}`);
  // The date is optional; the order then gets today's.
  if (!fec_entrega) return;
  if (!/^\d{4}-\d\d-\d\d$/.test(fec_entrega)) refuse(400, 'No se entiende la fecha de entrega');
  // Comparing as text works because the form was checked just above. Today is still accepted.
  if (fec_entrega < day()) refuse(400, 'La fecha de entrega ya ha pasado');
}

/** The provider's offer with what is ordered of it; nothing when that is nothing. */
function orderedLine(
  data: RestaurantGroup,
  line: SentLine,
  account?: Account,
): LineaPedidoCompra | undefined {
  const offer =
    findOffer(data, line.articulo, line) ??
    refuse(400, `El proveedor ${line.proveedor} no tiene el artículo ${line.articulo}`);
  const name = offer.extra_data.descri;
  // Null and missing amounts read as 0; text that is not a number is refused with the article's
  // name.
  const read = (amount: Amount) => {
    const number = Number(amount ?? 0);
    return Number.isFinite(number) ? number : refuse(400, `No se entiende un importe o cantidad de ${name}`);
  };
  const [unids, cajas, kgs] = [line.unids, line.cajas, line.kgs].map(read) as [number, number, number];
  // Comes before the price checks, so an article that is not ordered cannot be refused for its
  // price.
  if (!unids && !cajas && !kgs) return undefined;

  const changed = PRICES.filter((field) => {
    // A price left out is as agreed, and so is a gross cost of 0 or null. For the other fields 0
    // is a real value and counts as a change if the offer differs.
    const isAsAgreed = line[field] === undefined || (field === 'coste_bruto' && !read(line[field]));
    // Compared as numbers, so 2.50 in the offer and 2.5 from the device are the same price.
    return !isAsAgreed && read(line[field]) !== Number(offer[field]);
  });
  if (changed.length) {
    // A fixed price cannot be changed at any level of authorisation, so this is asked first.
    if (offer.extra_data.precio_fijado === 'S') refuse(400, `El precio de ${name} no se puede cambiar`);
    const needed = Number(data.parameters.autorizacion_mod_precios_coste);
    if (Number(account?.usuario.autorizacion ?? 0) < needed) {
      refuse(403, `No está autorizado a cambiar el precio de ${name}`);
    }
  }
  // Whoever receives tins counts them.
  const isWeighed = offer.tipo_compra === 'K' || offer.tipo_valoracion === 'P';
  // The offer is copied to keep it apart from the order, and the changed prices come last so that
  // they replace the agreed ones. Weight is kept for weighed goods and set to 0 for the others.
  return {
    ...structuredClone(offer),
    ...{ cant_unid: String(unids), cant_cajas: String(cajas), cant_kgs: String(isWeighed ? kgs : 0) },
    ...{
      observaciones: line.observaciones ?? '',
      observaciones_logistica: line.observaciones_logistica ?? '',
    },
    ...Object.fromEntries(changed.map((field) => [field, String(read(line[field]))])),
  };
}
