import { inject, Injectable } from '@angular/core';

import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { KeptWork } from '../../../../services/kept/kept-work';
import { Change, Note, Recall, SendOnce } from '../../../../services/kept/send-once';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError, serverText } from '../../../../services/server/api-error';
import { Texts } from '../../../../services/texts';
import { OrderKey, PedidosCompraService } from '../../pedidos-compra.service';
import { RECEPTION } from '../kept-reception';
import { DeliveryIncidents } from '../purchase-incidents/delivery-incidents';
import { LineaRecepcion } from '../reception-line';

/** A reception that was sent. The provider's delivery note proves that it was booked. */
interface SentReception extends OrderKey, Pick<PedidoCompra, 'numped' | 'proveedor' | 'numalb_prov'> {
  /** The name under which the device keeps it. */
  name: string;
  /** How many notes of the provider bore that number before. */
  before: number;
  /** What had come, to be compared. */
  taken: string;
  /** Labels were asked for. */
  hasLabels: boolean;
  /** The answer, once it has come. */
  reply?: Booked;
  /** What was wrong with the delivery has been asked by now. */
  isAsked?: boolean;
}

/** What the server made of it: the number of its delivery note, or what it says in its place. */
export interface Booked {
  num_albaran_tov?: Numeric;
  /** They were in an answer that never came. */
  areLabelsLost?: boolean;
}

/** Books what came of an order, once: goods that are booked twice stand in the stock twice. */
@Injectable({ providedIn: 'root' })
export class Receptions implements Recall<SentReception> {
  private readonly incidents = inject(DeliveryIncidents);
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /**
   * `name`: under which the device keeps it. It is forgotten there before `seen` shows the outcome. Then the person says
   * what was wrong with the delivery: an app that is closed before that asks when it is opened again.
   */
  async book(
    name: string,
    order: PedidoCompra,
    lines: readonly LineaRecepcion[],
    seen: (booked: Booked) => unknown,
  ): Promise<void> {
    let tellIncidents: (() => Promise<void>) | undefined;
    await this.sendOnce.send(this.booking(name, order, lines), async (booked) => {
      await this.kept.done(name);
      await seen(booked);
      tellIncidents = await this.incidents.ask(order, booked.num_albaran_tov);
    });
    await tellIncidents?.();
  }

  /** How it is sent, and found in the server's records when no answer came. */
  private booking(
    name: string,
    order: PedidoCompra,
    lines: readonly LineaRecepcion[],
  ): Change<Booked, SentReception> {
    const { empresa, restaurante, numped, proveedor, numalb_prov } = order;
    const taken = takenOf(lines);
    const hasLabels = lines.some(asksForLabels);
    const sent = { name, empresa, restaurante, numped, proveedor, numalb_prov, taken, hasLabels };
    /** What had come when it was sent first. */
    let first = taken;
    const settle = async (lost: SentReception) => {
      const booked = await this.find(lost);
      if (booked && first !== taken) await this.overlays.tell('A:RECEIVED_AS_FIRST_SENT');
      return booked;
    };
    return {
      kind: RECEPTION,
      name,
      what: this.title(order),
      mark: async () => ({ ...sent, before: (await this.notes(sent)).length }),
      send: async (marked, note) => {
        try {
          const reply = await this.post(order, lines);
          await note({ ...marked, reply }, this.incidents.title(reply.num_albaran_tov));
          return reply;
        } catch (failure) {
          // It is refused, too, when an earlier try was only late.
          const booked = failure instanceof ApiError && failure.refused && (await settle(marked));
          if (booked) return booked;
          throw failure;
        }
      },
      settle: async (lost) => {
        first = lost.taken;
        const reply = await settle(lost);
        return reply ? { reply } : 'nothing';
      },
    };
  }

  /** It was sent, and nobody knows yet what became of it. */
  isOpen(name: string): Promise<boolean> {
    return this.sendOnce.isOpen(RECEPTION, name);
  }

  async recall(sent: SentReception, note: Note<SentReception>): Promise<boolean> {
    if (sent.isAsked) return true;
    const booked = sent.reply ?? (await this.find(sent));
    if (!booked) return false;
    await note({ ...sent, reply: booked }, this.incidents.title(booked.num_albaran_tov));
    await this.kept.done(sent.name);
    const { numped, numalb_prov } = sent;
    const words = { numped, numalb_prov, numalb: booked.num_albaran_tov ?? '' };
    const said = [this.texts.say(['A:RECEPTION_WAS_DONE', words]), this.aboutLabels(booked)];
    await this.overlays.tell(said.filter(Boolean).join('\n\n'));
    const tellIncidents = await this.incidents.ask(sent, booked.num_albaran_tov);
    await note({ ...sent, isAsked: true });
    await tellIncidents?.();
    return true;
  }

  /** What people have to know of the labels, if anything. */
  aboutLabels({ areLabelsLost }: Booked): string {
    return areLabelsLost ? this.texts.get('A:RECEPTION_LABELS_LOST') : '';
  }

  /** Some failures come as an ordinary reply. */
  private async post(order: PedidoCompra, lines: readonly LineaRecepcion[]): Promise<Booked> {
    const booked = await this.overlays.loading('SAVING_ORDER', () => this.pedidos.recibir(order, lines));
    const refusal = !isGiven(booked?.num_albaran_tov) && serverText(booked);
    if (refusal) throw new ApiError(refusal, 400, booked);
    return { num_albaran_tov: booked?.num_albaran_tov };
  }

  private async find(sent: SentReception): Promise<Booked | undefined> {
    const notes = await this.notes(sent);
    if (notes.length <= sent.before) return undefined;
    const numbers = notes.map(({ numalb }) => numberOrZero(numalb as Numeric));
    return { num_albaran_tov: Math.max(...numbers), areLabelsLost: sent.hasLabels };
  }

  /** Another order's note with the same number proves nothing. */
  private async notes({ numped, proveedor, numalb_prov }: Omit<SentReception, 'before'>) {
    const notes = await this.overlays.loading('SAVING_ORDER', () =>
      this.pedidos.albaranes(proveedor, numalb_prov ?? ''),
    );
    return notes.filter(
      (one) => !isGiven(one['numped'] as Numeric) || Number(one['numped']) === Number(numped),
    );
  }

  private title({ numped, nombre_proveedor }: PedidoCompra): string {
    return [`${this.texts.get('VALIDATE_ORDER')} ${numped}`, nombre_proveedor].filter(Boolean).join(': ');
  }
}

const asksForLabels = ({ deleted, unids, cajas, kgs, num_etiquetas_imprimir, extra_data }: LineaRecepcion) =>
  !deleted &&
  !!(unids || cajas || kgs) &&
  numberOrZero(num_etiquetas_imprimir) > 0 &&
  numberOrZero(extra_data.tipo_etiquetas_compra) !== 0;

const takenOf = (lines: readonly LineaRecepcion[]): string =>
  JSON.stringify(
    lines.map((line) => [
      line.articulo,
      ...[line.unids, line.cajas, line.kgs],
      ...[line.lote, line.fecha_caducidad, line.temperatura, line.estado].map((value) => value ?? ''),
    ]),
  );
