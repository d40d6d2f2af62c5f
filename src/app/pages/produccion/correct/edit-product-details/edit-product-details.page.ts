/*
 * Keeps the screen for typing one amount against the row in `product`, and moves the focus to the
 * amount field once the dialog has come in. The class holds no copy of the row and calls no
 * service of its own.
 */
import { Component, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../../components/fields/amount-entry';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { SubproductoProducido } from '../../../../models/produccion';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';

/** Asks how many units a production gave of a subproduct. They stand in the given row as they are typed. */
@Component({
  selector: 'app-edit-product-details',
  imports: [
    AmountEntry,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './edit-product-details.page.html',
  styleUrl: './edit-product-details.page.scss',
})
export class EditProductDetailsPage extends Dialog {
  static readonly frame: DialogFrame = { label: 'INSERT_QUANTITY' };

  readonly product = input.required<SubproductoProducido>();

  /**
   * Required, so the template has to hold an AmountEntry, and reading this before the view exists
   * throws.
   */
  private readonly units = viewChild.required(AmountEntry);

  /**
   * Ionic calls this when the dialog has fully entered. By then the query above has its field,
   * which it wouldn't have in the constructor.
   */
  ionViewDidEnter(): void {
    this.units().focus();
  }
}
