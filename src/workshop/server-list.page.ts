/*
 * Joins a filter field, pull to refresh and an end-of-list marker around one `ServerList`, which
 * they share. Typing puts the text into `name` and asks for a load soon, while completing the
 * entry loads at once. The list gets its query from `name` and its articles from the catalogue,
 * and the template draws whatever items it holds.
 */
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Catalogue } from '../app/components/article-selection-new/catalogue';
import { Choice } from '../app/components/fields/choice';
import { PageHeader } from '../app/components/frame/page-header';
import { FilterField } from '../app/components/server-list/filter-field';
import { ListEnd } from '../app/components/server-list/list-end';
import { PullToRefresh } from '../app/components/server-list/pull-to-refresh';
import { ServerList } from '../app/components/server-list/server-list';

/** A list that is searched, pulled down and fetched page by page. */
@Component({
  selector: 'app-server-list-workshop',
  imports: [Choice, FilterField, IonContent, ListEnd, PageHeader, PullToRefresh],
  template: `
    <app-page-header title="Artículos" />
    <ion-content>
      <app-pull-to-refresh [list]="list" />
      <app-filter-field
        label="Nombre"
        placeholder="Parte del nombre"
        [isSearching]="list.isLoading()"
        [(value)]="name"
        (valueChange)="list.loadSoon()"
        (complete)="list.load()"
      />
      <div class="choices">
        @for (article of list.items(); track article.codigo) {
          <button appChoice>{{ article.desc_corta }}</button>
        }
      </div>
      <app-list-end none="NO_ARTICLES_FOUND" [list]="list" />
    </ion-content>
  `,
})
export default class ServerListWorkshop {
  private readonly catalogue = inject(Catalogue);

  protected readonly name = signal('');
  /**
   * Both arguments are functions, so the name is read when the list asks for its filter and not
   * when the page is created. With "pan" in the field the filter is `{ filtro_articulo: 'pan' }`.
   */
  protected readonly list = new ServerList(
    (query) => this.catalogue.articles(query),
    () => ({ filtro_articulo: this.name() }),
    { limit: 15 },
  );

  /**
   * The first load starts here, and each later entry of the page loads again with the name still
   * in the field.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }
}
