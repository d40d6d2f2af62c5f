import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { BarcodeAssignmentModalPage } from '../../../modal/barcode-assignment/barcode-assignment-modal.page';
import { CodigoEan, PedidoCompraLinea } from '../../../models/pedido-compra';
import { Overlays } from '../../../services/screen/overlays';
import { nameOf } from './order-line';

/** Stands in the header of whatever is about a line, and gives its article one more barcode. */
@Component({
  selector: 'app-line-barcode-button',
  imports: [Icon, IonButton, TextPipe],
  template: `
    <ion-button [attr.aria-label]="'ASSIGN_BARCODE' | text" (click)="assign()">
      <app-icon name="barcode" />
    </ion-button>
  `,
})
export class LineBarcodeButton {
  private readonly overlays = inject(Overlays);

  readonly line = input.required<PedidoCompraLinea>();
  /** Those of the order: the new one joins them. */
  readonly barcodes = input.required<CodigoEan[]>();

  protected readonly assign = oneAtATime(async () => {
    await this.overlays.open(BarcodeAssignmentModalPage, {
      article: { codigo: this.line().articulo, desc_corta: nameOf(this.line()), cod_ean: [] },
      ware_barcodes: this.barcodes(),
    });
  });
}
