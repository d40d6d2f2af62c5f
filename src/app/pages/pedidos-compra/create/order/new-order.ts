import { WritableSignal } from '@angular/core';

import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { CodigoEan, DetallePedidoCompra, PedidoCompra } from '../../../../models/pedido-compra';
import { QueryParams } from '../../../../services/server/api.service';
import { withBarcodes } from '../../lines/order-line';
import { isForOneProvider, TipoPedido } from './address';
import { hasQuantity, LineaNueva, priced, PRICES, Prices } from './new-line';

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
  header?: PedidoCompra;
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

/** Before anything has come of it. */
export const emptyOrder = (type: TipoPedido): NewOrder => ({
  type,
  lines: [],
  asked: [],
  remarks: [],
  barcodes: [],
  isManual: false,
  enviar_email_proveedor: 'N',
  email: '',
});

/** With what the server proposes, and with the quantities of its template. */
export function withProposal(before: NewOrder, reply: DetallePedidoCompra): NewOrder {
  const next = withReply(before, reply);
  const isFromTemplate = before.type.startsWith('Template');
  const lines = (reply.lineas ?? []).map((line) => ({
    ...priced(proposed(line, next.isManual), isFromTemplate),
    isUntouched: true,
  }));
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

/** What is ordered, in the order of its lines. */
export const cartOf = ({ lines }: NewOrder): LineaNueva[] => lines.filter(hasQuantity);

function withReply(before: NewOrder, reply: DetallePedidoCompra): NewOrder {
  const { pedido, codigos_ean = [], entrada_albaranes_pedido_0_zantivo: entry } = reply;
  const { observ, observ_logistica } = before.header ?? {};
  const header = {
    ...pedido,
    // What is noted on an order of several providers is no provider's own.
    ...(!isForOneProvider(before.type) && { observ, observ_logistica }),
    // Nobody has chosen yet whether it goes by e-mail.
    enviar: undefined,
    direccion_envio_mail: undefined,
  };
  return {
    ...before,
    header,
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
    ...line,
    ...offered,
    offered,
    extra_data: extra_data ?? {},
    unids: isManual ? 0 : numberOrZero(line.cant_unid),
    cajas: isManual ? numberOrZero(line.cajas) : numberOrZero(line.cant_cajas),
    kgs: isManual ? 0 : numberOrZero(line.cant_kgs),
  };
}
