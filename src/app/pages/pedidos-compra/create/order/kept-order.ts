import { today } from '../../../../domain/formats';
import { Numeric } from '../../../../models/numeric';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { QueryParams } from '../../../../services/server/api.service';
import { NewOrderAddress, TipoPedido } from './address';
import { hasQuantity, LineaNueva, priced, PRICES, Prices } from './new-line';
import { NewOrder } from './new-order';

/** An order that is being made, as the device keeps it: the lines that somebody has seen to. */
export interface PedidoGuardado {
  type: TipoPedido;
  cabecera?: PedidoCompra | null;
  lineas?: LineaNueva[] | null;
  autorizacion_mod_precios_coste?: Numeric;
  /** When, as YYYY-MM-DD. */
  day?: string;
  /** Its name has no warehouse: an order for one is gone on with for another. */
  warehouse_name?: string;
  /** Are asked for again. */
  asked?: { name: string; query: QueryParams; typed: string }[];
  remarks?: readonly string[];
}

/** Something that is no order is passed over; one without lines can't be gone on with. */
export function isKeptOrder(kept: unknown): kept is PedidoGuardado {
  if (typeof kept !== 'object' || !kept || !('cabecera' in kept && 'lineas' in kept)) return false;
  return !Array.isArray(kept.lineas) || kept.lineas.length > 0 || 'asked' in kept;
}

/** The name under which it is kept and sent. A new order has no number. */
export function savedOrderName(address: NewOrderAddress): string {
  const { empresa, restaurant_id, provider_id, template_id } = address;
  const parts = [empresa, restaurant_id, '', provider_id, template_id];
  return ['saved-order', ...parts.map((part) => (part && part !== '0' ? part : 'null'))].join('_');
}

/** What kind of change it is to send one. */
export const NEW_ORDER = 'new-order';

/** What there is to keep of it; nothing while nothing is ordered. What somebody has set to 0 isn't proposed to them again. */
export function toKeep(order: NewOrder, warehouse_name?: string): PedidoGuardado | undefined {
  const { type, header: cabecera = null, lines, asked, remarks, autorizacion_mod_precios_coste } = order;
  const isGrouped = type === 'Grouped';
  if (!lines.some(hasQuantity) && !(isGrouped && (lines.length || asked.length))) return undefined;
  return {
    type,
    cabecera,
    day: today(),
    autorizacion_mod_precios_coste,
    warehouse_name,
    lineas: lines.filter((line) => hasQuantity(line) || !line.isUntouched),
    ...(isGrouped && {
      asked: asked.map(({ name, query, typed }) => ({ name, query, typed: typed() })),
      remarks,
    }),
  };
}

/**
 * Goes on with what the device has kept: its quantities hold, also where they are 0. Prices have moved on, but for those
 * that were typed, if the person may do that.
 */
export function resumed(opened: NewOrder, kept: PedidoGuardado, mayEditPrices: boolean): NewOrder {
  const lines = [...opened.lines];
  for (const line of kept.lineas ?? []) {
    const at = lines.findIndex((one) => isSameLine(one, line));
    const next = priced(atPricesOf(lines[at] ?? line, line, mayEditPrices));
    if (at < 0) lines.push({ ...next, isPast: true });
    else lines[at] = { ...next, isPast: false };
  }
  const { observ, observ_logistica, fec_entrega, enviar, direccion_envio_mail } = kept.cabecera ?? {};
  const header = opened.header && {
    ...opened.header,
    ...(observ !== undefined && { observ }),
    ...(observ_logistica !== undefined && { observ_logistica }),
    enviar,
    direccion_envio_mail,
    // Yesterday's order may have been for today.
    ...(fec_entrega && fec_entrega >= today() && { fec_entrega }),
  };
  return {
    ...opened,
    header: header ?? kept.cabecera ?? undefined,
    lines,
    remarks: kept.remarks ?? [],
    barcodes: [...opened.barcodes, ...lines.flatMap(({ codigoEanAsignado }) => codigoEanAsignado ?? [])],
    autorizacion_mod_precios_coste:
      opened.autorizacion_mod_precios_coste ?? kept.autorizacion_mod_precios_coste,
  };
}

function atPricesOf(fresh: LineaNueva, kept: LineaNueva, mayEditPrices: boolean): LineaNueva {
  const { extra_data, precio_coste, offered } = fresh;
  const isOpen = mayEditPrices && extra_data.precio_fijado !== 'S';
  const typed = PRICES.filter((name) => isOpen && kept[name] !== kept.offered?.[name]);
  const prices: Prices = { ...offered, ...Object.fromEntries(typed.map((name) => [name, kept[name]])) };
  const isSeenTo = kept.precio_bruto_calculado !== undefined;
  return {
    ...kept,
    extra_data,
    precio_coste,
    offered,
    ...prices,
    ...(isSeenTo && { precio_bruto_calculado: prices.coste_bruto }),
  };
}

/** The same article of the same provider, at the same place of what they supply. */
const isSameLine = (one: LineaNueva, other: LineaNueva): boolean =>
  (['articulo', 'num_linea_surtido', 'proveedor'] as const).every(
    (name) => String(one[name] ?? '') === String(other[name] ?? ''),
  );
