import { inject, Injectable } from '@angular/core';

import { timeStamp } from '../../../../domain/formats';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { Words } from '../../../../models/texts';
import { Overlays } from '../../../../services/screen/overlays';
import { nameOf } from '../../lines/order-line';
import { quantityText } from '../../lines/quantity-text';
import { ALL_WAREHOUSES, NO_FILTERS, ordersQuery } from '../../orders/orders-query';
import { PedidosCompraService } from '../../pedidos-compra.service';

/** By what an order is known again among those of the server. */
export interface Traces {
  /** Its own: after a restart another one is in force. */
  restaurante: string;
  /** Under which it may stand there, as YYYY-MM-DD. */
  days: string[];
  /** The codes of those who are to supply something. */
  providers: string[];
  /** The numbers of those days' orders that aren't it. */
  others: string[];
}

/** Looks for orders whose answer never came. The server gives them no mark of ours, so the person has the last word. */
@Injectable({ providedIn: 'root' })
export class LostOrders {
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);

  /** To be noted before an order is sent: what stands there by then isn't it. */
  async traces(restaurante: string, providers: string[]): Promise<Traces> {
    const days = daysAround(new Date());
    const others = (await this.orders(restaurante, days)).map(({ numped }) => String(numped));
    return { restaurante, days, providers, others };
  }

  /** Whether it is there; nothing when the person leaves that open. */
  async find({ restaurante, days, providers, others }: Traces): Promise<boolean | undefined> {
    const found = (await this.orders(restaurante, days)).filter(
      ({ numped, proveedor }) => !others.includes(String(numped)) && providers.includes(String(proveedor)),
    );
    if (!found.length) return false;
    const described = await this.overlays.loading('A:CREATING_ORDERS', () =>
      Promise.all(found.map((order) => this.described(order))),
    );
    const question: Words = ['A:IS_IT_THIS_ORDER', { orders: described.join('\n\n') }];
    const isTheirs = await this.overlays.decide({ message: question });
    // What is kept of it learns that, and nobody is asked twice.
    if (isTheirs === false) others.push(...found.map(({ numped }) => String(numped)));
    return isTheirs;
  }

  /** Nobody has seen its number yet: people know it by what is in it. */
  private async described(order: PedidoCompra): Promise<string> {
    const lines = await this.pedidos.lineas(order).catch(() => []);
    const contents = lines.map((line) => {
      const { unidad_medida_des: unit, cant_cajas, cant_unid, cant_kgs, tipo_compra } = line;
      const kilos = tipo_compra === 'K' ? cant_kgs : 0;
      return `${nameOf(line)}: ${quantityText(unit, cant_cajas, cant_unid, kilos)}`;
    });
    const more = contents.length > SHOWN ? `… (${contents.length})` : [];
    return [`${order.numped} ${order.nombre_proveedor}`, ...contents.slice(0, SHOWN)].concat(more).join('\n');
  }

  /** All of the centre that were ordered on these days, received by now or not. */
  private async orders(restaurante: string, days: string[]): Promise<PedidoCompra[]> {
    const filters = { ...NO_FILTERS, almacen: ALL_WAREHOUSES };
    const queries = days.flatMap((fecha_pedido) => [
      ordersQuery(restaurante, { ...filters, fecha_pedido }),
      ordersQuery(restaurante, { ...filters, fecha_pedido, historicos: true }),
    ]);
    const found = await this.overlays.loading('A:CREATING_ORDERS', () =>
      Promise.all(queries.map((query) => this.pedidos.lista(query))),
    );
    return found.flatMap(({ pedidos }) => pedidos);
  }
}

/** Lines by which an order is known again. */
const SHOWN = 3;

/** The day of a moment and those beside it: the device's clock may be wrong, or midnight near. */
export const daysAround = (moment: Date): string[] =>
  [-1, 0, 1].map((days) => {
    const noon = new Date(moment.getFullYear(), moment.getMonth(), moment.getDate() + days, 12);
    return timeStamp(noon).slice(0, 10);
  });
