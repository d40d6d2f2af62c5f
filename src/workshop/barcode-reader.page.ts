/*
 * Puts a barcode reader next to a text field and buttons, and lists each code that the reader
 * emits. The same component serves as page and as dialog: the page opens it once more through the
 * overlays, and `isPage` then decides on titles, labels and buttons. Each instance has its own
 * list, which shows whether the page or the dialog above it received a code.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../app/components/barcode-reader/barcode-reader.component';
import { Typing } from '../app/components/fields/typing';
import { PageHeader } from '../app/components/frame/page-header';
import { Dialog, DialogFrame } from '../app/services/screen/dialog';
import { Overlays } from '../app/services/screen/overlays';

/** The barcode reader on a page and in a dialog above it, beside what else takes keys. */
@Component({
  selector: 'app-barcode-reader-workshop',
  imports: [BarcodeReaderComponent, IonButton, IonContent, PageHeader, Typing],
  template: `
    <app-page-header [title]="isPage ? 'Lector de códigos' : 'Lector del diálogo'" />
    <ion-content class="ion-padding">
      <div class="fields">
        <app-barcode-reader (barcode)="add($event)" />
        <ol [attr.aria-label]="isPage ? 'Leídos' : 'Leídos en el diálogo'">
          @for (code of codes(); track $index) {
            <li>{{ code }}</li>
          }
        </ol>
        <label>Nota <input class="entry" appTyping="text" /></label>
        <ion-button (click)="add('botón')">Pulsar</ion-button>
        @if (!isPage) {
          <ion-button (click)="close()">Cerrar</ion-button>
        } @else {
          <ion-button (click)="open()">Abrir diálogo</ion-button>
          <ion-button (click)="leave()">Otra página</ion-button>
        }
      </div>
    </ion-content>
  `,
})
export default class BarcodeReaderWorkshop extends Dialog {
  static readonly frame: DialogFrame = { label: 'BARCODE' };

  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);

  /**
   * In order of arrival, with repeated codes kept: the template tracks them by index, as the codes
   * themselves needn't be unique.
   */
  protected readonly codes = signal<string[]>([]);

  protected add(code: string): void {
    // A new array each time, because a signal compares by identity and wouldn't report a push into
    // the old one. The "Pulsar" button comes through here too, so a press shows up among the codes
    // as `botón`.
    this.codes.update((codes) => [...codes, code]);
  }

  protected open(): void {
    void this.overlays.open(BarcodeReaderWorkshop, {});
  }

  protected leave(): void {
    // Goes forward to another workshop page, to try the reader when its page is no longer the one
    // in front.
    void this.nav.navigateForward('/workshop/quantity-edition');
  }
}
