/*
 * Turns a code and the number of units typed for it into an assignment, which is queued on the
 * device in offline mode and otherwise sent to the server. The caller's records change and the
 * dialog closes only after that has succeeded, so a failure leaves them as they were. Whoever
 * opened the dialog finds the result in those records, which are changed in place, and not in a
 * value passed to close().
 */
import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { BarcodeReaderComponent } from '../../components/barcode-reader/barcode-reader.component';
import { AmountEntry } from '../../components/fields/amount-entry';
import { PageHeader } from '../../components/frame/page-header';
import { KeyboardComponent } from '../../components/keyboard/keyboard.component';
import { TextPipe } from '../../components/text.pipe';
import { articleNameWithCode } from '../../domain/articles/article-name';
import { readBarcode } from '../../domain/barcodes/barcode';
import { oneAtATime } from '../../domain/one-at-a-time';
import { ArticuloConCodigos } from '../../models/barcode-assignment';
import { CodigoEan } from '../../models/pedido-compra';
import { SETTING } from '../../models/settings';
import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { DONE, HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { BarcodeAssignments } from './barcode-assignments';
import { barcodesOf, join } from './barcodes';

/** Gives an article one more barcode by reading it. What it did stands in the two records that it was given. */
@Component({
  selector: 'app-barcode-assignment-modal',
  imports: [AmountEntry, BarcodeReaderComponent, IonContent, KeyboardComponent, PageHeader, TextPipe],
  templateUrl: './barcode-assignment-modal.page.html',
  styleUrl: './barcode-assignment-modal.page.scss',
})
export class BarcodeAssignmentModalPage extends Dialog {
  static readonly frame: DialogFrame = { label: 'ASSIGN_BARCODE', cssClass: 'modal-fullscreen80' };

  private readonly assignments = inject(BarcodeAssignments);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  readonly article = input.required<ArticuloConCodigos>();
  /** The barcodes of an order: the new one joins them. */
  readonly ware_barcodes = input<CodigoEan[]>();

  protected readonly name = computed(() => {
    const choice = this.settings.value(SETTING.DESCRIPCION_ARTICULOS);
    return articleNameWithCode(this.article(), this.article().codigo, choice);
  });
  /**
   * Signals learn nothing of a change made in place, so this list would go stale if the dialog
   * stayed open after join().
   */
  protected readonly barcodes = computed(() => barcodesOf(this.article(), this.ware_barcodes() ?? []));
  protected readonly isOffline = computed(() => this.settings.value(SETTING.OFFLINE_MODE));

  /** Units that the barcode stands for; null while the field is empty. */
  protected readonly quantity = signal<number | null>(1);
  protected readonly lacksQuantity = signal(false);
  private readonly field = viewChild.required(AmountEntry);

  /**
   * A new amount takes back the mark of a missing one, even when the field was just emptied; the
   * next code read checks it again.
   */
  protected typeQuantity(quantity: number | null): void {
    this.quantity.set(quantity);
    this.lacksQuantity.set(false);
  }

  /**
   * A code that comes while another is being saved is dropped, not queued, so one opening of the
   * dialog assigns one barcode.
   */
  protected readonly readBarcode = oneAtATime(async (code: string) => {
    const quantity = this.quantity();
    // Stops both null and 0 before anything is stored or sent; the code has to be read again once
    // there is a quantity.
    if (!quantity) {
      this.lacksQuantity.set(true);
      this.helper.displayToast('E:QUANTITY_MANDATORY');
      this.field().focus();
      return;
    }
    const { codigo: article } = this.article();
    // The label of a box: the next one has another lot.
    const codigoEAN = (code.length > 14 && readBarcode(code).codEan) || code;
    const assignment = { article, codigoEAN, quantity };
    // Has the form of an order's record, with the values known on the device; offline it joins
    // just so.
    const barcode: CodigoEan = { cod_art: article, cod_ean: codigoEAN, unidades: quantity };
    if (this.isOffline()) {
      await this.assignments.keep(assignment);
    } else {
      // The record is undefined when the article had the barcode already and its units were
      // changed. A new barcode gives an object, at the least an empty one, so testing it for truth
      // tells the two cases apart.
      const record = await this.untilSent(() =>
        this.overlays.loading('A:SAVING_ORDER_LINE', () => this.assignments.send(assignment)),
      );
      // What the server recorded goes over the scanned values, and undefined copies nothing. This
      // has to come before join(), which compares by cod_ean to keep duplicates out.
      Object.assign(barcode, record);
      this.helper.displayToast(record ? 'EAN_CODE_ASSIGNED' : 'EAN_CODE_UPDATED', DONE);
    }
    // Without an order the barcode goes into an array that nobody keeps, and just the article's
    // record shows it.
    join(this.article(), this.ware_barcodes() ?? [], barcode);
    await this.close();
  });
}
