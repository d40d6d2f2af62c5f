/*
 * Offers text, numeric and Ionic fields to the on-screen keyboard and prints what the page has
 * learned from them. Each field writes to a signal, and the output joins the three signals, so a
 * key that changes a field without an input event would leave the output behind. The component
 * opens itself as a dialog, where it brings a keyboard of its own and `isPage` changes the title
 * and the buttons.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';

import { AmountField } from '../app/components/fields/amount-field';
import { Typing } from '../app/components/fields/typing';
import { PageHeader } from '../app/components/frame/page-header';
import { KeyboardComponent } from '../app/components/keyboard/keyboard.component';
import { Numeric } from '../app/models/numeric';
import { Dialog, DialogFrame } from '../app/services/screen/dialog';
import { Overlays } from '../app/services/screen/overlays';

/** Fields of every kind for the on-screen keyboard, on a page and in a dialog with a keyboard at its foot. */
@Component({
  selector: 'app-keyboard-workshop',
  imports: [AmountField, IonButton, IonContent, IonFooter, IonInput, KeyboardComponent, PageHeader, Typing],
  template: `
    <app-page-header [title]="isPage ? 'Teclado' : 'Teclado del diálogo'" />
    <ion-content>
      <div class="fields">
        <label>
          Texto
          <input
            #text
            class="entry"
            appTyping="text"
            [typingClears]="false"
            [value]="note()"
            (input)="note.set(text.value)"
          />
        </label>
        <label>
          Cantidad
          <input
            class="entry"
            appTyping="numeric"
            [appAmount]="amount()"
            (amountTyped)="amount.set($event)"
          />
        </label>
        <label>
          Cantidad corregida
          <input
            #corrected
            class="entry"
            appTyping="numeric"
            [typingClears]="false"
            [value]="amount()"
            (input)="amount.set(corrected.value)"
          />
        </label>
        <ion-input
          label="Lote"
          labelPlacement="stacked"
          appTyping="text"
          [value]="lot()"
          (ionInput)="lot.set('' + $event.detail.value)"
        />
        <output aria-label="Lo que sabe la página">{{ note() }}|{{ amount() }}|{{ lot() }}</output>
        @if (isPage) {
          <ion-button (click)="open()">Abrir diálogo</ion-button>
        }
      </div>
    </ion-content>
    <ion-footer>
      <ion-button expand="block" size="large" (click)="accept()">Aceptar</ion-button>
    </ion-footer>
    @if (!isPage) {
      <app-keyboard />
    }
  `,
})
export default class KeyboardWorkshop extends Dialog {
  static readonly frame: DialogFrame = { label: 'COMMENTS' };

  private readonly overlays = inject(Overlays);

  /**
   * Filled from the start, so that its field, which has `typingClears` off, has a text to type
   * into.
   */
  protected readonly note = signal('Harina');
  /**
   * Two fields share this value, so typing in one also changes what the other is given. It starts
   * as the number 12, and the corrected field stores its raw text, such as `'125'`: both forms
   * have to be allowed.
   */
  protected readonly amount = signal<Numeric>(12);
  protected readonly lot = signal('L-1');

  protected open(): void {
    // The dialog is a new instance with its own signals: it starts at `Harina|12|L-1` whatever has
    // been typed on the page.
    void this.overlays.open(KeyboardWorkshop, {});
  }

  protected accept(): void {
    // The page has nothing to close, so it leaves a trace instead: untouched fields then read
    // `aceptado|12|L-1`. In the dialog the same button closes it.
    if (this.isPage) this.note.set('aceptado');
    else void this.close();
  }
}
