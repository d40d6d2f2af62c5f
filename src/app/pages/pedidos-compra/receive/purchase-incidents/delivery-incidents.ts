import { inject, Injectable } from '@angular/core';

import { Numeric } from '../../../../models/numeric';
import { DeviceStore, ENTRY } from '../../../../services/kept/device-store';
import { KeptWork } from '../../../../services/kept/kept-work';
import { LATER, Note, Recall, SendOnce } from '../../../../services/kept/send-once';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { Texts } from '../../../../services/texts';
import { isNumber, OrderKey, PedidosCompraService } from '../../pedidos-compra.service';
import { IncidenciaEntrega } from './findings';
import { BegunIncidents, PurchaseIncidentsModal } from './purchase-incidents.modal';

/** What the server still lacks of a delivery note: incidents and photos. */
interface Outstanding {
  order: OrderKey;
  numalb: Numeric;
  parts: readonly (IncidenciaEntrega | File)[];
}

/**
 * What was wrong with a delivery whose goods stand in the stock by now. The device keeps all of it until it is with the
 * delivery note: the lorry has gone, and nobody can take that photo again.
 */
@Injectable({ providedIn: 'root' })
export class DeliveryIncidents implements Recall<Outstanding> {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly sendOnce = inject(SendOnce);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);

  /** Asks where there is something to choose from. What it gives sends all of it to the delivery note `numalb`. */
  async ask(order: OrderKey, numalb: Numeric): Promise<(() => Promise<void>) | undefined> {
    if (!isNumber(numalb)) return undefined;
    const incidents = (await this.store.get(ENTRY.PURCHASE_INCIDENTS).catch(() => undefined)) ?? [];
    if (!incidents.length) return undefined;
    const name = `incidents_${numalb}`;
    const begun = await this.kept.read<BegunIncidents>(name).catch(() => undefined);
    const told = await this.overlays.open(PurchaseIncidentsModal, { incidents, name, begun });
    // Nobody has closed it: the page below went, and what was recorded is asked for again.
    if (!told && (await this.kept.read(name).catch(() => undefined))) throw LATER;
    await this.kept.forget(name).catch(() => undefined);
    const parts = [...(told?.incidents ?? []).filter(({ isChecked }) => isChecked), ...(told?.photos ?? [])];
    return parts.length ? () => this.send({ order, numalb, parts }) : undefined;
  }

  /** What people read of them while the server lacks them; nothing without a delivery note that takes them. */
  title(numalb: Numeric): string | undefined {
    if (!isNumber(numalb)) return undefined;
    return `${this.texts.get('INCIDENTS')}: ${this.texts.get('DELIVERY_NOTE')} ${numalb}`;
  }

  private async send(outstanding: Outstanding): Promise<void> {
    const { numalb } = outstanding;
    await this.sendOnce.send<void, Outstanding>({
      kind: 'incidents',
      name: String(numalb),
      what: this.title(numalb),
      mark: () => outstanding,
      send: (all, note) => this.sendAll(all, note),
      settle: () => Promise.resolve('nothing'), // each part is noted as soon as it is there
    });
  }

  /** From the menu: what is left of them goes now, unless the server will never have it. */
  async recall(outstanding: Outstanding, note: Note<Outstanding>): Promise<boolean> {
    const { left, failure } = await this.post(outstanding, note);
    const { numalb } = outstanding;
    if (!left.parts.length) {
      this.helper.displayToast(['INCIDENTS_SENT', { numalb }], DONE);
      return true;
    }
    const isHopeless = failure instanceof ApiError && failure.refused;
    const words = { numalb, names: namesOf(left), error: this.texts.say(failure ?? '') };
    const question = {
      message: ['A:INCIDENTS_REFUSED', words],
      yes: 'DELETE',
      no: 'LATER',
      loses: true,
    } as const;
    if (isHopeless && (await this.overlays.confirm(question))) return true;
    throw LATER;
  }

  /** What fails is offered again, until it is there or the person wants to go on. */
  private async sendAll(all: Outstanding, note: Note<Outstanding>): Promise<void> {
    const { left } = await this.post(all, note);
    if (!left.parts.length) return;
    const message = ['A:SEND_FAILED_ONES_AGAIN', { names: namesOf(left) }] as const;
    if (!(await this.overlays.confirm({ message, yes: 'TRY_AGAIN', no: 'LATER' }))) throw LATER;
    await this.sendAll(left, note);
  }

  /** One that fails holds none of the others up. */
  private post(all: Outstanding, note: Note<Outstanding>): Promise<{ left: Outstanding; failure?: Error }> {
    return this.overlays.loading('SENDING_INCIDENTS', async () => {
      let left = all;
      let failure: Error | undefined;
      for (const part of all.parts) {
        try {
          if (part instanceof File) await this.pedidos.enviarFotos(all.order, all.numalb, [part]);
          else await this.pedidos.guardarIncidencia(all.order, all.numalb, part);
          left = { ...left, parts: left.parts.filter((other) => other !== part) };
          await note(left);
        } catch (error) {
          failure = error as Error;
        }
      }
      if (failure) await note(left, this.title(all.numalb));
      return { left, failure };
    });
  }
}

const namesOf = ({ parts }: Outstanding): string =>
  parts.map((part) => (part instanceof File ? part.name : part.nombre)).join('\n');
