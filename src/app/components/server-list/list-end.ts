import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { TextKey } from '../../models/texts';
import { LoadAgain } from '../lists/load-again';
import { NearEnd } from '../lists/near-end';
import { TextPipe } from '../text.pipe';
import { ServerList } from './server-list';

/** Stands below the rows of a list: says when there are none, offers another try, and brings the next page in time. */
@Component({
  selector: 'app-list-end',
  imports: [IonSpinner, LoadAgain, NearEnd, TextPipe],
  template: `
    @if (list().hasFailed()) {
      <app-load-again (again)="list().loadMore()" />
    } @else if (list().isLoading()) {
      @if (list().hasMore()) {
        <p class="notice" role="status"><ion-spinner /> {{ 'LOADING_MORE_DATA' | text }}</p>
      }
    } @else if (list().items(); as items) {
      @if (list().hasMore()) {
        <app-near-end (near)="list().loadMore()" />
      } @else if (!(rows() ?? items.length)) {
        <p class="notice">{{ none() | text }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    ion-spinner {
      vertical-align: middle;
    }
  `,
})
export class ListEnd {
  readonly list = input.required<ServerList<unknown>>();
  /** What an empty list says. */
  readonly none = input.required<TextKey>();
  /** How many rows a search on the device leaves; while more may come it isn't over. */
  readonly rows = input<number>();
}
