import { inject, Injectable } from '@angular/core';

import { Numeric } from '../../../../models/numeric';
import { PedidoCompra } from '../../../../models/pedido-compra';
import { DeviceStore, ENTRY } from '../../../../services/device-store';
import { Overlays } from '../../../../services/overlays';
import { PedidosCompraService } from '../../pedidos-compra.service';
import { PurchaseIncidentsModal } from '../purchase-incidents/purchase-incidents.modal';

/** An incident or a photo, as people know it, and how it gets to the server. */
interface Part {
  name: string;
  send(): Promise<void>;
}

/** What was wrong with a delivery whose goods stand in the stock by now. */
@Injectable({ providedIn: 'root' })
export class DeliveryIncidents {
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly store = inject(DeviceStore);

  /** Asks where there is something to choose from, and sends it to the delivery note `numalb`. */
  async ask(order: PedidoCompra, numalb: Numeric): Promise<void> {
    const incidents = (await this.store.get(ENTRY.PURCHASE_INCIDENTS).catch(() => undefined)) ?? [];
    if (!incidents.length) return;
    const told = await this.overlays.open(PurchaseIncidentsModal, { incidents });
    if (!told) return;
    const parts: Part[] = [
      ...told.incidents
        .filter(({ isChecked }) => isChecked)
        .map((incident) => ({
          name: incident.nombre,
          send: () => this.pedidos.guardarIncidencia(order, numalb, incident),
        })),
      ...told.photos.map((photo) => ({
        name: photo.name,
        send: () => this.pedidos.enviarFotos(order, numalb, [photo]),
      })),
    ];
    await this.send(parts);
  }

  /** One that fails holds none of the others up, and is offered again until it is there or the person has enough. */
  private async send(parts: readonly Part[]): Promise<void> {
    if (!parts.length) return;
    const failed = await this.overlays.loading('SENDING_INCIDENTS', async () => {
      const left: Part[] = [];
      for (const part of parts) await part.send().catch(() => left.push(part));
      return left;
    });
    if (!failed.length) return;
    const names = failed.map(({ name }) => name).join('\n');
    const question = {
      message: ['A:SEND_FAILED_ONES_AGAIN', { names }],
      yes: 'TRY_AGAIN',
      no: 'NO',
    } as const;
    if (await this.overlays.confirm(question)) await this.send(failed);
  }
}
