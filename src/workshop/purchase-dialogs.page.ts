/*
 * Lists the purchase orders and gives each one three buttons, for its information, its barcodes
 * and the articles to add. The orders are loaded when the page is entered, and each button hands
 * its order to a dialog through the overlays. The barcode and add dialogs leave their outcome in
 * the shared `result`, which the page prints below the orders; the information dialog leaves it
 * alone.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../app/components/page-header';
import { BarcodeAssignmentModalPage } from '../app/modal/barcode-assignment/barcode-assignment-modal.page';
import { PedidoCompra } from '../app/models/pedido-compra';
import { OrderInfoPopover } from '../app/pages/pedidos-compra/order-info/order-info.popover';
import { PedidosCompraService } from '../app/pages/pedidos-compra/pedidos-compra.service';
import { SearchSurtidosProveedorModal } from '../app/pages/pedidos-compra/receive/search-surtidos/search-surtidos-proveedor.modal';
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
          <ion-button (click)="barcode(order)">Código {{ order.numped }}</ion-button>
          <ion-button (click)="add(order)">Añadir {{ order.numped }}</ion-button>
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
  /**
   * Holds the outcome of whichever dialog wrote last, without saying which order it belongs to.
   */
  protected readonly result = signal<unknown>('');

  async ionViewWillEnter(): Promise<void> {
    // Runs at each entry of the page, so coming back to it fetches the orders again.
    this.orders.set((await this.pedidos.lista({})).pedidos);
  }

  protected info(order: PedidoCompra): Promise<unknown> {
    return this.overlays.open(OrderInfoPopover, { order });
  }

  protected async barcode({ numped }: PedidoCompra): Promise<void> {
    // The order is opened afresh by its number, as its lines and barcodes are needed here. Either
    // list may be absent and then counts as empty.
    const { lineas = [], codigos_ean = [] } = await this.pedidos.abrir(numped);
    const [line] = lineas;
    // Stands for the first line's article. An order without lines still opens the dialog, with an
    // empty code and no description. `cod_ean` starts empty, whatever barcodes the order brought.
    const article = {
      codigo: line?.articulo ?? '',
      desc_corta: line?.descripcion_articulo,
      cod_ean: [],
    };
    await this.overlays.open(BarcodeAssignmentModalPage, { article, ware_barcodes: codigos_ean });
    // What the dialog returns is dropped. Printed are the two objects that were passed to it, as
    // they stand once it has closed.
    this.result.set({ article, codigos_ean });
  }

  protected async add(order: PedidoCompra): Promise<void> {
    // Here the dialog's own return value is the outcome, and closing without one clears the last
    // result.
    this.result.set(await this.overlays.open(SearchSurtidosProveedorModal, { order }));
  }
}
