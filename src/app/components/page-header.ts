import { Component, input } from '@angular/core';
import { IonBackButton, IonButtons, IonHeader, IonToolbar } from '@ionic/angular';

/** The bar on top of a page: back, the title, and on the right what the page puts inside. */
@Component({
  selector: 'app-page-header',
  imports: [IonBackButton, IonButtons, IonHeader, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (back(); as address) {
          <ion-buttons slot="start">
            <ion-back-button text="" aria-label="Volver" [defaultHref]="address" />
          </ion-buttons>
        }
        <h1>{{ title() }}</h1>
        <ion-buttons slot="end"><ng-content /></ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    /* Never cut: on a phone a long title takes two lines. */
    h1 {
      margin: 0;
      padding: 8px 20px;
      font-size: clamp(1.0625rem, 4.6vw, 1.25rem);
      font-weight: 650;
      line-height: 1.2;
    }
  `,
})
export class PageHeader {
  readonly title = input.required<string>();
  /** Where back leads when no earlier page is open; "" for a page without a way back. */
  readonly back = input('/menu');
}
