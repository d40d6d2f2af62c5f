import { inject, Injectable } from '@angular/core';

import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { KeptWork } from '../../../../services/kept-work';
import { Overlays } from '../../../../services/overlays';
import { Recall, SendOnce } from '../../../../services/send-once';
import { Texts } from '../../../../services/texts';
import { PedidosCompraService } from '../../pedidos-compra.service';
import { LineaRecepcion } from '../reception-line';

/** A reception that was sent. The provider's delivery note proves that it was booked. */
interface SentReception extends Pick<PedidoCompra, 'numped' | 'proveedor' | 'numalb_prov'> {
  /** The name under which the device keeps it. */
  name: string;
  /** How many notes of the provider bore that number before. */
  before: number;
  /** What had come, to be compared. */
  taken: string;
}

/** What the server made of it: the number of its delivery note, or what it says in its place. */
export interface Booked {
  num_albaran_tov?: Numeric;
}

export const isNumber = (numalb: Numeric): boolean => isGiven(numalb) && !Number.isNaN(Number(numalb));

const KIND = 'reception';

/** Books what came of an order, once: goods that are booked twice stand in the stock twice. */
@Injectable({ providedIn: 'root' })
export class Receptions implements Recall<SentReception> {
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** `name`: under which the device keeps it. It is forgotten there before `seen` shows the outcome. */
  book(
    name: string,
    order: PedidoCompra,
    lines: readonly LineaRecepcion[],
    seen: (booked: Booked) => unknown,
  ): Promise<Booked | undefined> {
    const { numped, proveedor, numalb_prov } = order;
    const taken = takenOf(lines);
    const sent = { name, numped, proveedor, numalb_prov, taken };
    return this.sendOnce.send<Booked, SentReception>(
      {
        kind: KIND,
        name,
        what: this.title(order),
        mark: async () => ({ ...sent, before: (await this.notes(sent)).length }),
        send: async () =>
          (await this.overlays.loading('SAVING_ORDER', () => this.pedidos.recibir(order, lines))) ?? {},
        settle: async (lost) => {
          const booked = await this.find(lost);
          if (!booked) return 'nothing';
          if (lost.taken !== taken) await this.overlays.tell('A:RECEIVED_AS_FIRST_SENT');
          return { reply: booked };
        },
      },
      async (booked) => {
        await this.kept.forget(name);
        await seen(booked);
      },
    );
  }

  /** It was sent, and nobody knows yet what became of it. */
  isOpen(name: string): Promise<boolean> {
    return this.sendOnce.isOpen(KIND, name);
  }

  /** People learn what became of one that the last run of the app has left. */
  async recallOf(name: string): Promise<void> {
    await this.sendOnce.recall(KIND, name);
  }

  async recall(sent: SentReception): Promise<boolean> {
    const booked = await this.find(sent);
    if (!booked) return false;
    await this.kept.forget(sent.name);
    const { numped, numalb_prov } = sent;
    const words = { numped, numalb_prov, numalb: booked.num_albaran_tov ?? '' };
    await this.overlays.tell(['A:RECEPTION_WAS_DONE', words]);
    return true;
  }

  private async find(sent: SentReception): Promise<Booked | undefined> {
    const notes = await this.notes(sent);
    if (notes.length <= sent.before) return undefined;
    return { num_albaran_tov: Math.max(...notes.map(({ numalb }) => numberOrZero(numalb as Numeric))) };
  }

  private notes({ proveedor, numalb_prov }: Pick<PedidoCompra, 'proveedor' | 'numalb_prov'>) {
    return this.overlays.loading('SAVING_ORDER', () => this.pedidos.albaranes(proveedor, numalb_prov ?? ''));
  }

  private title({ numped, nombre_proveedor }: PedidoCompra): string {
    return [`${this.texts.get('VALIDATE_ORDER')} ${numped}`, nombre_proveedor].filter(Boolean).join(': ');
  }
}

const takenOf = (lines: readonly LineaRecepcion[]): string =>
  JSON.stringify(
    lines.map((line) => [
      line.articulo,
      ...[line.unids, line.cajas, line.kgs],
      ...[line.lote, line.fecha_caducidad, line.temperatura, line.estado].map((value) => value ?? ''),
    ]),
  );
