/*
 * Draws one full-width button in an Ionic footer and passes its click on as `leave`; it closes
 * nothing itself, so the dialog around it has to listen and do that.
 */
import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';

import { TextPipe } from '../text.pipe';

/** The foot of a dialog that only shows something. */
@Component({
  selector: 'app-close-footer',
  imports: [IonButton, IonFooter, TextPipe],
  template: `
    <ion-footer>
      <ion-button expand="block" fill="outline" size="large" (click)="leave.emit()">
        {{ 'CLOSE' | text }}
      </ion-button>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class CloseFooter {
  readonly leave = output();
}
