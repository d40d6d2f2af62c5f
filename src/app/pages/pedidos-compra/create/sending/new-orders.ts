import { inject, Injectable } from '@angular/core';

import { isGiven } from '../../../../domain/rounding';
import { KeptWork } from '../../../../services/kept/kept-work';
import { LATER, Recall, SendOnce, Settled } from '../../../../services/kept/send-once';
import { settleEarlier } from '../../../../services/kept/settle-earlier';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError, notUnderstood, serverText } from '../../../../services/server/api-error';
import { Texts } from '../../../../services/texts';
import { isNumber, PedidoCreado, PedidosCompraService } from '../../pedidos-compra.service';
import { isKeptOrder, NEW_ORDER } from '../order/kept-order';
import { NewOrderWork } from '../order/new-order-work';
import { LostOrders, Traces } from './lost-orders';
import { OrderToSend, orderToSend, providersOf, saidIn } from './order-to-send';

/** An order that was sent. */
interface SentOrder extends Traces {
  /** The name under which the device keeps it. */
  name: string;
  /** What people said in it, to be compared. */
  said: string;
  /** When it was sent or, by now, waited for in vain: in milliseconds. */
  at: number;
  /** The answer, once it has come. */
  reply?: PedidoCreado;
}

/** Sends new orders, each once: what is ordered twice is delivered twice. */
@Injectable({ providedIn: 'root' })
export class NewOrders implements Recall<SentOrder> {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly lostOrders = inject(LostOrders);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** True once the server has it and the person knows. */
  async send(work: NewOrderWork): Promise<boolean> {
    const { name, address, isForOneProvider } = work;
    const made = work.order()!;
    const order = orderToSend(made, address);
    const what = this.title(order, isForOneProvider);
    const said = saidIn(made.header, made.lines);
    /** Neither an answer nor the server's records have told whether it was made. */
    let isOpen = false;
    const sending = this.sendOnce.send<PedidoCreado, SentOrder>(
      {
        kind: NEW_ORDER,
        name,
        what,
        mark: async () => ({
          ...(await this.lostOrders.traces(address.restaurant_id ?? '', providersOf(order))),
          name,
          said,
          at: Date.now(),
        }),
        send: async (sent, note) => {
          isOpen = true;
          const reply = await this.post(order, isForOneProvider).catch(async (failure: unknown) => {
            await note({ ...sent, at: Date.now() });
            throw failure;
          });
          await note({ ...sent, reply });
          return reply;
        },
        settle: async (lost, isEarlier) => {
          isOpen = true;
          const settle = () => this.settle(lost);
          const settled = await (isEarlier ? settleEarlier(this.overlays, lost.at, settle) : settle());
          isOpen = false;
          if (typeof settled === 'object' && lost.said !== said) {
            await this.overlays.tell('A:ORDERED_AS_FIRST_SENT');
          }
          return settled;
        },
      },
      (created) => {
        work.end();
        return this.conclude(name, created);
      },
    );
    return !!(await sending.catch((failure: unknown) => {
      this.helper.playBeep(); // people look at the next shelf by now
      throw isOpen ? this.openEnded(failure) : failure;
    }));
  }

  async recall(sent: SentOrder): Promise<boolean> {
    const settled = await this.settle(sent);
    if (settled === 'stop') throw LATER;
    if (typeof settled === 'string') return false;
    const kept = await this.kept.read(sent.name);
    await this.conclude(sent.name, settled.reply);
    // Somebody has gone on with it after it was sent.
    if (isKeptOrder(kept) && saidIn(kept.cabecera, kept.lineas) !== sent.said) {
      await this.overlays.tell('A:ORDERED_AS_FIRST_SENT');
    }
    return true;
  }

  private async settle(lost: SentOrder): Promise<Settled<PedidoCreado>> {
    if (lost.reply) return { reply: lost.reply };
    const isThere = await this.lostOrders.find(lost);
    if (isThere === undefined) return 'stop';
    return isThere ? { reply: {} } : 'nothing';
  }

  /** The kept order goes first: who closes the app at the message is not offered it again. */
  private async conclude(
    name: string,
    { num_pedido, mensaje_usuario: problem }: PedidoCreado,
  ): Promise<void> {
    await this.kept.done(name);
    if (!isGiven(num_pedido)) return; // the person has just said that it is there
    const made = isNumber(num_pedido)
      ? this.texts.get('A:ORDER_CREATED_OK', { numped: num_pedido })
      : String(num_pedido);
    const but = problem && this.texts.get('A:ORDER_HAS_PROBLEM', { problem });
    await this.overlays.tell([made, but].filter(Boolean).join('\n\n'));
  }

  private async post({ cabecera, lineas }: OrderToSend, isForOneProvider: boolean): Promise<PedidoCreado> {
    const reply = await this.overlays.loading('A:CREATING_ORDERS', () =>
      this.pedidos.crear(cabecera, lineas, isForOneProvider),
    );
    const refusal = serverText(reply);
    if (refusal) throw new ApiError(refusal, 400, reply);
    if (reply && isGiven(reply.num_pedido)) return reply;
    throw notUnderstood(reply, this.texts);
  }

  /** Says that it may have been made. Without its status it still holds when the connection is back. */
  private openEnded(failure: unknown): unknown {
    if (!(failure instanceof ApiError) || failure.refused) return failure;
    const open = `${this.texts.get('OUTCOME_UNKNOWN')} ${this.texts.get('ORDER')}`;
    const message = `${failure.message}\n\n${open}`;
    return new ApiError(message, undefined, failure.body, failure.details);
  }

  private title({ cabecera }: OrderToSend, isForOneProvider: boolean): string {
    const provider = isForOneProvider ? cabecera.nombre_proveedor : this.texts.get('MULTIPLE_PROVIDERS');
    return [this.texts.get('ORDER'), provider].filter(Boolean).join(': ');
  }
}
