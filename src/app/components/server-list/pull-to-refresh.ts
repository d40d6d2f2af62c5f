import { Component, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { caretDown } from 'ionicons/icons';

import { ServerList } from './server-list';

/** Loads a list again when it is pulled down. It stands first in the page's `ion-content`. */
@Component({
  selector: 'app-pull-to-refresh',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="refresh($event.target)">
      <ion-refresher-content
        pullingText="Desliza para actualizar"
        refreshingSpinner="circles"
        [pullingIcon]="pullingIcon"
      />
    </ion-refresher>
  `,
  styles: `
    :host {
      inline-size: 100%;
      z-index: -1;
    }
  `,
  host: { slot: 'fixed' },
})
export class PullToRefresh {
  readonly list = input.required<Pick<ServerList<unknown>, 'renew'>>();

  protected readonly pullingIcon = caretDown;

  protected async refresh(refresher: HTMLIonRefresherElement): Promise<void> {
    await this.list().renew(); // without an answer it stays as it was
    await refresher.complete();
  }
}
