/*
 * Collects files for one restaurant and uploads them as the type of document that the route's data
 * names. `send` uploads them, reports the counts from the reply and then decides: the files stay
 * if none succeeded and some failed, otherwise the list is emptied and the page goes back to the
 * menu, unless it has been left in the meantime. `hasWork` goes by the same list, so emptying it
 * is what ends the unfinished work.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { Attachments } from '../../../components/attachments/attachments';
import { OptionList } from '../../../components/fields/option-list';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Restaurante } from '../../../models/centro';
import { TextKey } from '../../../models/texts';
import { CurrentUser } from '../../../services/centre/current-user';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { DocumentoCompra, PedidosCompraService, ResultadoLectura } from '../pedidos-compra.service';

const TITLES: Record<DocumentoCompra, TextKey> = {
  'delivery-note': 'SCAN_DOC_PURCHASE_DELIVERY_NOTE',
  invoice: 'SCAN_DOC_PURCHASE_INVOICE',
};

/** Sends the delivery notes or invoices of providers to the back office, which reads them. */
@Component({
  selector: 'app-scan-doc-purchase',
  imports: [Attachments, Icon, IonButton, IonContent, IonFooter, OptionList, PageHeader, TextPipe],
  templateUrl: './scan-doc-purchase.page.html',
})
export default class ScanDocPurchase implements HoldsWork {
  private readonly currentUser = inject(CurrentUser);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly texts = inject(Texts);

  /**
   * Read once, as the page is created, so the type stays for its lifetime. The cast is not checked
   * at run time: a route to this page has to set `document` to a key of TITLES.
   */
  private readonly type = inject(ActivatedRoute).snapshot.data['document'] as DocumentoCompra;
  /**
   * Field initialisers run from top to bottom, so `type` must stand above.
   */
  protected readonly title = TITLES[this.type];

  protected readonly restaurantes = this.currentUser.user().restaurantes;
  /**
   * A single restaurant is chosen from the start; with none or several it is undefined at first.
   */
  protected readonly restaurante = signal<Restaurante | undefined>(
    this.restaurantes.length === 1 ? this.restaurantes[0] : undefined,
  );
  protected readonly documents = signal<readonly File[]>([]);

  private isLeft = false;

  hasWork(): boolean {
    return this.documents().length > 0;
  }

  ionViewWillLeave(): void {
    this.isLeft = true;
  }

  protected readonly send = oneAtATime(async (restaurante: Restaurante) => {
    const result = await this.overlays.upload((onProgress) =>
      this.pedidos.leerDocumentos(this.type, restaurante, this.documents(), onProgress),
    );
    await this.overlays.tell(this.inWords(result), 'OK', 'RESULT_OF_SHIPMENT');
    // The counts go through Number, since a '0' that came as text would be truthy. 0 read and 3
    // failed keeps the files; 2 read and 1 failed clears them all.
    if (!Number(result.qty_documents_success) && Number(result.qty_documents_fail)) return; // for another try
    this.documents.set([]);
    if (this.isLeft) return; // for something else, while they were on their way
    await this.nav.navigateBack('/menu');
  });

  private inWords({ qty_documents, qty_documents_success, qty_documents_fail }: ResultadoLectura): string {
    const lines = [
      this.texts.get('TOTAL_ARCHIVES_PROCESSED') + qty_documents,
      this.texts.get('SUCCESS_ARCHIVES') + qty_documents_success,
    ];
    if (Number(qty_documents_fail) > 0) lines.push(this.texts.get('FAILED_ARCHIVES') + qty_documents_fail);
    return lines.join('\n');
  }
}
