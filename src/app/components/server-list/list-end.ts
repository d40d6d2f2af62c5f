import { Component, effect, ElementRef, input, viewChild } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { TextKey } from '../../models/texts';
import { LoadAgain } from '../load-again';
import { TextPipe } from '../text.pipe';
import { ServerList } from './server-list';

/** Stands below the rows of a list: says when there are none, offers another try, and brings the next page in time. */
@Component({
  selector: 'app-list-end',
  imports: [IonSpinner, LoadAgain, TextPipe],
  template: `
    @if (list().hasFailed()) {
      <app-load-again (again)="list().loadMore()" />
    } @else if (list().isLoading()) {
      @if (list().hasMore()) {
        <p class="notice" role="status"><ion-spinner /> {{ 'LOADING_MORE_DATA' | text }}</p>
      }
    } @else if (list().items()?.length === 0) {
      <p class="notice">{{ none() | text }}</p>
    } @else if (list().items() && list().hasMore()) {
      <div #more></div>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    /* Reaches up over the last rows: the next page is there before a finger that flicks the list has come so far. */
    div {
      position: absolute;
      inset: -1500px 0 0;
      pointer-events: none;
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

  private readonly more = viewChild<ElementRef<HTMLElement>>('more');

  constructor() {
    effect((onCleanup) => {
      const end = this.more()?.nativeElement;
      if (!end) return;
      const seen = new IntersectionObserver(([entry]) => {
        if (entry?.isIntersecting) void this.list().loadMore();
      });
      seen.observe(end);
      onCleanup(() => seen.disconnect());
    });
  }
}
