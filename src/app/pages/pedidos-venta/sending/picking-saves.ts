import { inject, Injectable } from '@angular/core';

import { isSame } from '../../../domain/json';
import { KeptWork } from '../../../services/kept/kept-work';
import { Recall, SendOnce, Settled } from '../../../services/kept/send-once';
import { settleEarlier } from '../../../services/kept/settle-earlier';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError, serverText } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { isClosed, OrderKey, PedidoCentral } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { isDelivered, isRecorded, OrderToSave, withoutNews } from './order-to-save';

/** What was picked of an order, on its way to the server. */
interface PickingSave {
  key: OrderKey;
  /** Under which the device keeps it. */
  copy: string;
  order: OrderToSave;
  /** The server didn't have all of it before: once it does, this was done. */
  isNew: boolean;
}

interface SentSave extends PickingSave {
  /** In milliseconds; 0 when it can't arrive any more, or a second one does no harm. */
  at: number;
}

/** What the server made of it. */
export interface Saved {
  /** It is saved all the same. */
  warning?: string;
  /** They were in an answer that never came. */
  areLabelsLost?: boolean;
}

/** Saves what was picked, once: a second time would make a second delivery note, and label the crates again. */
@Injectable({ providedIn: 'root' })
export class PickingSaves implements Recall<SentSave> {
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** The order that the last recalled try turned out to have closed. */
  private closed?: string;

  /** Nothing is given when the person decided against it. `seen` shows the outcome. */
  save(save: PickingSave, seen: (saved: Saved) => unknown): Promise<Saved | undefined> {
    const { key, order } = save;
    let earlier: SentSave | undefined;
    return this.sendOnce.send<Saved, SentSave>(
      {
        kind: PICKING,
        name: nameOf(key),
        what: `${this.texts.get('VALIDATE_ORDER')} ${key.numped}`,
        mark: () => ({ ...save, at: isDelivered(order) ? Date.now() : 0 }),
        send: async (sent, note) => {
          try {
            return await this.put(save);
          } catch (failure) {
            if (!(failure instanceof ApiError)) throw failure;
            // It is refused, too, when an earlier try was only late; and some answers say neither yes nor no.
            const doubtful = earlier ?? (failure.answered ? undefined : sent);
            const settled = failure.refused && doubtful && (await this.settle(doubtful, order));
            if (typeof settled === 'object') return settled.reply;
            if (failure.status && HAS_ENDED.includes(failure.status)) await note({ ...sent, at: 0 });
            throw failure;
          }
        },
        settle: (lost, isEarlier) => {
          const settle = () => this.settle(lost, order);
          if (!isEarlier) return settle();
          earlier = lost;
          return settleEarlier(this.overlays, lost.at, settle, { readsOn: true });
        },
      },
      seen,
    );
  }

  /** People learn what became of an earlier try. True when it has closed the order. */
  async learn(key: OrderKey): Promise<boolean> {
    this.closed = undefined;
    await this.sendOnce.recall(PICKING, nameOf(key));
    return this.closed === nameOf(key);
  }

  async recall(sent: SentSave): Promise<boolean> {
    const outcome = await this.outcome(sent);
    if (outcome === 'nothing') return false;
    const { key, copy, order } = sent;
    if (outcome === 'closed') this.closed = nameOf(key);
    if (outcome === 'closed' || order.desbloquea) await this.kept.done(copy);
    else {
      const news = (work: unknown) => withoutNews(work as { order: PedidoCentral } | undefined, order.lineas);
      await this.kept.change((works) => ({ [copy]: news(works[copy]) }));
    }
    const said = [
      `${this.texts.get('ORDER')} ${key.numped}`,
      this.texts.get(order.desbloquea ? 'ORDER_VALIDATED' : 'INDIVIDUO_SAVED_CONTINUE'),
      hasLabels(order) ? this.texts.get('A:RECEPTION_LABELS_LOST') : '',
    ];
    await this.overlays.tell(said.filter(Boolean).join('\n\n'));
    return true;
  }

  private async settle(lost: SentSave, order: OrderToSave): Promise<Settled<Saved>> {
    const outcome = await this.outcome(lost);
    const isAsSent = isSame(lost.order, order);
    if (outcome === 'nothing' || (outcome === 'saved' && !isAsSent)) return 'nothing';
    if (!isAsSent) await this.overlays.tell('A:ORDERED_AS_FIRST_SENT');
    return { reply: { areLabelsLost: hasLabels(lost.order) } };
  }

  /** `closed`: nobody can change the order any more. */
  private outcome({ key, order, isNew }: SentSave): Promise<'closed' | 'saved' | 'nothing'> {
    return this.overlays.loading('A:VALIDATING_ORDER', async () => {
      if (isDelivered(order)) {
        const estado = await this.pedidos.estado(key);
        if (!estado) throw new ApiError(this.texts.get('E:REPLY_NOT_UNDERSTOOD'), 200); // nothing is proven
        return isClosed(estado) ? 'closed' : 'nothing';
      }
      const { estado, lineas } = await this.pedidos.abrir(key);
      if (isClosed(estado)) return 'closed';
      return isNew && isRecorded(order.lineas, lineas) ? 'saved' : 'nothing';
    });
  }

  private async put({ key, order }: PickingSave): Promise<Saved> {
    const reply = await this.overlays.loading('A:VALIDATING_ORDER', () => this.pedidos.guardar(key, order));
    const { status = reply, message = '' } = typeof reply === 'object' && reply ? reply : {};
    if (String(status) === 'true') return {};
    if (status === 'warning' && message) return { warning: message };
    const refusal = serverText(reply);
    if (refusal) throw new ApiError(refusal, 400, reply);
    const said = [this.texts.get('NOT_RECORDED'), this.texts.get('E:REPLY_NOT_UNDERSTOOD')];
    throw new ApiError(said.join('.\n'), 400, reply, '');
  }
}

const PICKING = 'picking';

/** A server that broke, or takes nothing at present, is through with it: nothing can still arrive. */
const HAS_ENDED = [500, 503];

const nameOf = ({ empresa, anyped, numped }: OrderKey): string => [empresa, anyped, numped].join('/');

const hasLabels = (order: OrderToSave): boolean => isDelivered(order) && order.num_bultos > 0;
