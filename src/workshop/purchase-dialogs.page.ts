import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../app/components/page-header';
import { PedidoCompra } from '../app/models/pedido-compra';
import { OrderInfoPopover } from '../app/pages/pedidos-compra/order-info/order-info.popover';
import { PedidosCompraService } from '../app/pages/pedidos-compra/pedidos-compra.service';
import { Overlays } from '../app/services/overlays';
import { Emitted } from './emitted';

/** The dialogs that are opened from a purchase order, each by its button. */
@Component({
  selector: 'app-purchase-dialogs-workshop',
  imports: [Emitted, IonButton, IonContent, PageHeader],
  template: `
    <app-page-header title="Pedidos" />
    <ion-content>
      @for (order of orders(); track order.numped) {
        <div class="fields">
          <ion-button (click)="info(order)">Info {{ order.numped }}</ion-button>
        </div>
      }
      <app-emitted name="result" [value]="result()" />
    </ion-content>
  `,
})
export default class PurchaseDialogsWorkshop {
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);

  protected readonly orders = signal<readonly PedidoCompra[]>([]);
  protected readonly result = signal<unknown>('');

  async ionViewWillEnter(): Promise<void> {
    this.orders.set((await this.pedidos.lista({})).pedidos);
  }

  protected info(order: PedidoCompra): Promise<unknown> {
    return this.overlays.open(OrderInfoPopover, { order });
  }
}
