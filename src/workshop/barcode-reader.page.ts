import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../app/components/barcode-reader/barcode-reader.component';
import { PageHeader } from '../app/components/page-header';
import { Typing } from '../app/components/typing';
import { Overlays } from '../app/services/overlays';

/** The barcode reader on a page and in a dialog above it, beside what else takes keys. */
@Component({
  selector: 'app-barcode-reader-workshop',
  imports: [BarcodeReaderComponent, IonButton, IonContent, PageHeader, Typing],
  template: `
    <app-page-header [title]="isDialog() ? 'Lector del diálogo' : 'Lector de códigos'" />
    <ion-content class="ion-padding">
      <div class="fields">
        <app-barcode-reader (barcode)="add($event)" />
        <ol [attr.aria-label]="isDialog() ? 'Leídos en el diálogo' : 'Leídos'">
          @for (code of codes(); track $index) {
            <li>{{ code }}</li>
          }
        </ol>
        <label>Nota <input class="entry" appTyping="text" /></label>
        <ion-button (click)="add('botón')">Pulsar</ion-button>
        @if (isDialog()) {
          <ion-button (click)="close()">Cerrar</ion-button>
        } @else {
          <ion-button (click)="open()">Abrir diálogo</ion-button>
          <ion-button (click)="leave()">Otra página</ion-button>
        }
      </div>
    </ion-content>
  `,
})
export default class BarcodeReaderWorkshop {
  private readonly modals = inject(ModalController);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);

  readonly isDialog = input(false);
  protected readonly codes = signal<string[]>([]);

  protected add(code: string): void {
    this.codes.update((codes) => [...codes, code]);
  }

  protected open(): void {
    void this.overlays.open(BarcodeReaderWorkshop, { isDialog: true });
  }

  protected close(): void {
    void this.modals.dismiss();
  }

  protected leave(): void {
    void this.nav.navigateForward('/workshop/quantity-edition');
  }
}
