/*
 * Takes an order and an optional day as inputs and derives from them the number and the date to
 * start with; both are writable signals, so a new value lasts until the input changes. `missing`
 * names the first of the two that is still empty. `next` looks the trimmed number up among the
 * notes of the order's provider: without a match the dialog closes with number and date, while a
 * known number is reported and the dialog stays open for another.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { DateField } from '../../../components/date-field/date-field';
import { FormField } from '../../../components/fields/form-field';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { today } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { PedidoCompra } from '../../../models/pedido-compra';
import { TextKey } from '../../../models/texts';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { PedidosCompraService } from '../pedidos-compra.service';

/** The provider's delivery note; its date as YYYY-MM-DD. */
export interface DeliveryNote {
  deliveryNote: string;
  deliveryNoteDate: string;
}

/** Asks for the number and the date of the provider's delivery note, which must be new. Closes with both. */
@Component({
  selector: 'app-validate-order',
  imports: [
    DateField,
    DayPipe,
    FormField,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    TextPipe,
    TitleCasePipe,
  ],
  templateUrl: './validate-order.modal.html',
})
export class ValidateOrderModal extends Dialog<DeliveryNote> {
  static readonly frame: DialogFrame = { label: 'ORDER_VALIDATION', cssClass: 'modal-fullscreen80' };

  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly texts = inject(Texts);

  readonly order = input.required<PedidoCompra>();
  /** The date that was given before. */
  readonly day = input<string>();

  protected readonly title = computed(() => `${this.texts.get('ORDER_VALIDATION')} ${this.order().numped}`);
  /** The central kitchen's own note goes before one that was written earlier. */
  protected readonly number = linkedSignal(() => {
    // Only a central number of 0, as text or as a number, lets the earlier one through: 0 with
    // 'A-7' gives 'A-7', '8801' with 'A-7' gives '8801'. Without a central number the result is
    // empty, whatever was written earlier.
    const { numalb_central: central, numalb_prov: earlier } = this.order();
    return String((String(central) === '0' ? earlier : central) ?? '');
  });
  protected readonly date = linkedSignal(() => this.day() ?? today());

  /** What it can't go on without. */
  protected readonly missing = computed<TextKey | undefined>(() => {
    // The number goes first: with both empty only its text is returned, and the date's turn comes
    // after.
    if (!this.number()) return 'PROVIDER_DELIVERY_NOTE_NUMBER';
    return this.date() ? undefined : 'PROVIDER_DELIVERY_NOTE_NUMBER_DATE';
  });

  private readonly numberField = viewChild.required(FormField);

  ionViewDidEnter(): void {
    if (!this.number()) this.numberField().focus();
  }

  protected readonly next = oneAtATime(async () => {
    // Trimmed once, so that the number looked up is also the one handed back: '  B 8 ' becomes 'B
    // 8' in both.
    const deliveryNote = this.number().trim();
    const { proveedor } = this.order();
    const known = await this.overlays.loading('', () =>
      this.pedidos.albaranes(proveedor ?? '', deliveryNote),
    );
    if (!known.length) {
      await this.close({ deliveryNote, deliveryNoteDate: this.date() });
      return;
    }
    const [before, after] = [
      this.texts.get('E:DUPLICATED_DELIVERY_NOTE_1'),
      this.texts.get('E:DUPLICATED_DELIVERY_NOTE_2'),
    ];
    await this.overlays.tell(`${before} ${deliveryNote} ${after}`, 'OK', 'E:DUPLICATED_DELIVERY_NOTE_0');
    // Reached only after the message has been awaited; the number stays in its field to be
    // corrected.
    this.numberField().focus();
  });
}
