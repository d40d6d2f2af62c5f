/*
 * Has no state of its own: a tap goes to `renew()` of the given list, and the spinner follows that
 * list's `isLoading`, so a load that was begun elsewhere turns it too.
 */
import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { ServerList } from './server-list';

/** Loads a list again, from the page's header; it turns until the answer is there. */
@Component({
  selector: 'app-refresh-button',
  imports: [Icon, IonButton, IonSpinner, TextPipe],
  template: `
    <ion-button [attr.aria-label]="'REFRESH' | text" (click)="list().renew()">
      @if (list().isLoading()) {
        <ion-spinner aria-hidden="true" />
      } @else {
        <app-icon name="refresh" />
      }
    </ion-button>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RefreshButton {
  readonly list = input.required<ServerList<unknown>>();
}
