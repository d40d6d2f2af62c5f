import { Component, computed, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Grupo } from '../../models/articulo';
import { PageHeader } from '../frame/page-header';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';

/** The title of a page that finds an article by its tile or by a search, with the button that changes between both. */
@Component({
  selector: 'app-finder-header',
  imports: [Icon, IonButton, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="heading()">
      @if (maySearch()) {
        <ion-button
          [attr.aria-label]="(visual() ? 'FIND_THE_ARTICLE' : 'ARTICLE_GROUPS') | text"
          (click)="visual.set(!visual())"
        >
          <app-icon [name]="visual() ? 'search' : 'apps'" />
        </ion-button>
      }
    </app-page-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class FinderHeader {
  readonly title = input.required<string>();
  /** Whose tiles are shown. */
  readonly group = input<Grupo>();
  readonly maySearch = input.required<boolean>();
  /** Tiles, or the search. */
  readonly visual = model.required<boolean>();

  protected readonly heading = computed(() => {
    const group = (this.visual() || !this.maySearch()) && this.group();
    return this.title() + (group ? ` - ${group.nombre}` : '');
  });
}
