/*
 * Collects the delivery day, the e-mail choice and the remarks for an order and works out whether
 * they may be sent. The order's earlier notes are the starting point; each change goes into a
 * copy, from which the checks are derived. After closing, NewOrderEnd stores the notes in the
 * order before it asks for confirmation, so a dialog opened again after a "no" begins with them.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { DateField } from '../../../../components/date-field/date-field';
import { ClearButton } from '../../../../components/fields/clear-button';
import { FormField } from '../../../../components/fields/form-field';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { today } from '../../../../domain/formats';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { isForOneProvider } from '../order/address';
import { NewOrder } from '../order/new-order';
import { areMailAddresses } from './mail-addresses';
import { notesOf, OrderNotes, takesMail } from './order-notes';

/** Asks when an order is to come, whether it goes by e-mail and what the provider has to know. Closes with all of it. */
@Component({
  selector: 'app-order-deliver-date-obser-modal',
  imports: [
    ClearButton,
    DateField,
    FormField,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    TextPipe,
    TitleCasePipe,
    Typing,
  ],
  templateUrl: './order-deliver-date-obser.modal.html',
  styleUrl: './order-deliver-date-obser.modal.scss',
})
export class OrderDeliverDateObserModal extends Dialog<OrderNotes> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'INFO_FOR_PROVIDER', cssClass: 'modal-fullscreen80' };

  readonly order = input.required<NewOrder>();

  protected readonly only_one_provider = computed(() => isForOneProvider(this.order().type));
  protected readonly takesMail = computed(() => takesMail(this.order()));
  private readonly begun = computed(() => notesOf(this.order()));
  /**
   * Begins as the very object in begun, which hasWork relies on, and starts afresh if the order
   * yields other notes.
   */
  protected readonly notes = linkedSignal(() => this.begun());

  protected readonly isPast = computed(() => {
    const { fec_entrega } = this.notes();
    // Days as YYYY-MM-DD sort like text: "2026-03-29" comes before "2026-03-30". Today itself is
    // allowed, and an empty day is left to lacksDay.
    return !!fec_entrega && fec_entrega < today();
  });
  /** What stands there from before is the provider's own. */
  protected readonly isMailWrong = computed(() => {
    const { enviar, direccion_envio_mail = '' } = this.notes();
    const before = this.begun();
    // Switching from "N" to "S" counts as touching, so an old address is checked then too. An
    // emptied address is no mistake, since no address at all is accepted.
    const isTouched = enviar !== before.enviar || direccion_envio_mail !== before.direccion_envio_mail;
    return enviar === 'S' && isTouched && !areMailAddresses(direccion_envio_mail);
  });
  /**
   * Orders for several providers have no day in their notes, so its absence must not hold them
   * back.
   */
  protected readonly lacksDay = computed(() => this.only_one_provider() && !this.notes().fec_entrega);
  protected readonly allowToSend = computed(() => !this.lacksDay() && !this.isPast() && !this.isMailWrong());

  protected note(change: Partial<OrderNotes>): void {
    // A new object each time: changed in place, the notes would neither update the checks nor
    // count as work.
    this.notes.update((notes) => ({ ...notes, ...change }));
  }

  hasWork(): boolean {
    // Compared by identity, so a change that was typed and then undone still counts as work.
    return this.notes() !== this.begun();
  }
}
