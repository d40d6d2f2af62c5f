import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';

import { TextPipe } from '../text.pipe';

/** The foot of a dialog that asks for something: what stands there is accepted, or left as it was. */
@Component({
  selector: 'app-accept-footer',
  imports: [IonButton, IonFooter, TextPipe],
  template: `
    <ion-footer>
      <div class="actions">
        <ion-button expand="block" size="large" fill="outline" (click)="leave.emit()">
          {{ 'CANCEL' | text }}
        </ion-button>
        <ion-button expand="block" size="large" (click)="accept.emit()">{{ 'ACCEPT' | text }}</ion-button>
      </div>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class AcceptFooter {
  readonly accept = output();
  readonly leave = output();
}
