import { WritableSignal } from '@angular/core';

import { today } from '../../../../domain/formats';
import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { CodigoEan, DetallePedidoCompra, PedidoCompra } from '../../../../models/pedido-compra';
import { QueryParams } from '../../../../services/api.service';
import { withBarcodes } from '../../lines/order-line';
import { isForOneProvider, TipoPedido } from './address';
import { hasQuantity, isSameLine, LineaNueva, priced, PRICES, Prices } from './new-line';

/** An article that was asked for and isn't in the order yet. */
export interface AskedArticle {
  /** The code that was read, or what the person has picked. */
  name: string;
  query: QueryParams;
  /** Its quantity, as far as it has been typed. */
  typed: WritableSignal<string>;
  /** Why it can't be added; nothing while it is on its way. */
  refusal: WritableSignal<string>;
  /** The network was gone: once it is back, it is asked for again. */
  isUnreached?: boolean;
}

/** An order that is being made. */
export interface NewOrder {
  type: TipoPedido;
  /** None before the first article of an order that began empty. */
  order?: PedidoCompra;
  /** None ever leaves its place. */
  lines: readonly LineaNueva[];
  asked: readonly AskedArticle[];
  /** What the house has noted on providers, until somebody has read it. */
  remarks: readonly string[];
  barcodes: CodigoEan[];
  /** Quantities begin at 0, whatever the server proposes. */
  isManual: boolean;
  /** The level from which on somebody may change its prices; none: nobody may. */
  autorizacion_mod_precios_coste?: Numeric;
  /** "S": it may go to the provider by e-mail, to these addresses. */
  enviar_email_proveedor: string;
  email: string;
}

/** The same as the device keeps it: the lines that somebody has seen to. */
export interface PedidoGuardado {
  type: TipoPedido;
  cabecera?: PedidoCompra | null;
  lineas?: LineaNueva[] | null;
  autorizacion_mod_precios_coste?: Numeric;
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

/** Before anything has come of it. */
export const emptyOrder = (type: TipoPedido): NewOrder => ({
  ...{ type, lines: [], asked: [], remarks: [], barcodes: [], isManual: false },
  ...{ enviar_email_proveedor: 'N', email: '' },
});

/** With what the server proposes, and with the quantities of its template. */
export function withProposal(before: NewOrder, reply: DetallePedidoCompra): NewOrder {
  const next = withReply(before, reply);
  const isFromTemplate = before.type.startsWith('Template');
  const lines = (reply.lineas ?? []).map((line) => priced(proposed(line, next.isManual), isFromTemplate));
  return { ...next, lines: withBarcodes(lines, next.barcodes) };
}

/** With one more article, which takes the last place. */
export function withArticle(before: NewOrder, reply: DetallePedidoCompra): NewOrder {
  const next = withReply(before, reply);
  const lines = (reply.lineas ?? []).slice(0, 1).map((line) => priced(proposed(line, before.isManual)));
  const { observ_internas_proveedor: remark } = reply;
  const isNew = (line: LineaNueva) => !before.lines.some(({ proveedor }) => proveedor === line.proveedor);
  const remarks = lines
    .filter((line) => remark && isNew(line))
    .map(({ extra_data }) => [extra_data.proveedor_nombre, remark].filter(Boolean).join(': '));
  return {
    ...next,
    lines: withBarcodes([...before.lines, ...lines], next.barcodes),
    remarks: [...before.remarks, ...remarks],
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
    if (at < 0) lines.push({ ...next, isPast: opened.type !== 'Grouped' });
    else lines[at] = { ...next, isPast: false };
  }
  const { observ, observ_logistica, fec_entrega, enviar, direccion_envio_mail } = kept.cabecera ?? {};
  const order = opened.order && {
    ...opened.order,
    ...(observ !== undefined && { observ }),
    ...(observ_logistica !== undefined && { observ_logistica }),
    ...{ enviar, direccion_envio_mail },
    // Yesterday's order may have been for today.
    ...(fec_entrega && fec_entrega >= today() && { fec_entrega }),
  };
  return {
    ...opened,
    order: order ?? kept.cabecera ?? undefined,
    lines,
    remarks: kept.remarks ?? [],
    barcodes: [...opened.barcodes, ...lines.flatMap(({ codigoEanAsignado }) => codigoEanAsignado ?? [])],
    autorizacion_mod_precios_coste:
      opened.autorizacion_mod_precios_coste ?? kept.autorizacion_mod_precios_coste,
  };
}

/** What is ordered, in the order of its lines. */
export const cartOf = ({ lines }: NewOrder): LineaNueva[] => lines.filter(hasQuantity);

function withReply(before: NewOrder, reply: DetallePedidoCompra): NewOrder {
  const { pedido, codigos_ean = [], entrada_albaranes_pedido_0_zantivo: entry } = reply;
  const { observ, observ_logistica } = before.order ?? {};
  const order = {
    ...pedido,
    // What is noted on an order of several providers is no provider's own.
    ...(!isForOneProvider(before.type) && { observ, observ_logistica }),
    // Nobody has chosen yet whether it goes by e-mail.
    ...{ enviar: undefined, direccion_envio_mail: undefined },
  };
  return {
    ...before,
    order,
    barcodes: [...before.barcodes, ...codigos_ean],
    isManual: entry === '' ? before.isManual : entry === 'S',
    autorizacion_mod_precios_coste: reply.autorizacion_mod_precios_coste,
    enviar_email_proveedor: reply.enviar_email_proveedor ?? 'N',
    email: reply.email?.trim() ?? '',
  };
}

/** Quantities are numbers from here on. The server's 0 for a price stands for that of the article. */
function proposed(line: LineaNueva, isManual: boolean): LineaNueva {
  const { coste_bruto, precio_coste, extra_data } = line;
  const offered: Prices = {
    ...Object.fromEntries(PRICES.map((name) => [name, line[name] ?? 0])),
    coste_bruto: numberOrZero(coste_bruto) ? coste_bruto : precio_coste,
  };
  return {
    ...{ ...line, ...offered, offered },
    extra_data: extra_data ?? {},
    unids: isManual ? 0 : numberOrZero(line.cant_unid),
    cajas: isManual ? numberOrZero(line.cajas) : numberOrZero(line.cant_cajas),
    kgs: isManual ? 0 : numberOrZero(line.cant_kgs),
  };
}

function atPricesOf(fresh: LineaNueva, kept: LineaNueva, mayEditPrices: boolean): LineaNueva {
  const { extra_data, precio_coste, offered } = fresh;
  const isOpen = mayEditPrices && extra_data.precio_fijado !== 'S';
  const typed = PRICES.filter((name) => isOpen && kept[name] !== kept.offered?.[name]);
  const prices: Prices = { ...offered, ...Object.fromEntries(typed.map((name) => [name, kept[name]])) };
  const isSeenTo = kept.precio_bruto_calculado !== undefined;
  return {
    ...{ ...kept, extra_data, precio_coste, offered, ...prices },
    ...(isSeenTo && { precio_bruto_calculado: prices.coste_bruto }),
  };
}
