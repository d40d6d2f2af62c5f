import { Component, input } from '@angular/core';
import { IonBackButton, IonButtons, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** The bar on top of a page: back, the title, and on the right what the page puts inside. */
@Component({
  selector: 'app-page-header',
  imports: [IonBackButton, IonButtons, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (back(); as address) {
          <ion-buttons slot="start">
            <ion-back-button text="" aria-label="Volver" [defaultHref]="address" />
          </ion-buttons>
        }
        <ion-title>{{ title() }}</ion-title>
        <ion-buttons slot="end"><ng-content /></ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PageHeader {
  readonly title = input.required<string>();
  /** Where back leads when no earlier page is open; "" for a page without a way back. */
  readonly back = input('/menu');
}
