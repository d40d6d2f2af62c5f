import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TextPipe } from './text.pipe';

/** Stands where a list would be that could not be loaded. The reason has been shown already. */
@Component({
  selector: 'app-load-again',
  imports: [IonButton, TextPipe],
  template: `
    <p class="notice">{{ 'LIST_NOT_LOADED' | text }}</p>
    <ion-button expand="block" size="large" (click)="again.emit()">{{ 'TRY_AGAIN' | text }}</ion-button>
  `,
  styles: `
    ion-button {
      margin: var(--gap);
    }
  `,
})
export class LoadAgain {
  readonly again = output();
}
