/*
 * Shows the family picker with the inputs that one of its real pages would give it, and prints the
 * article it emits last. The route's `host` parameter chooses the set of inputs, the template
 * binds them one by one, and the emitted article travels through a signal to the line below the
 * picker.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { ArticleSelectionNewComponent } from '../app/components/article-selection-new/article-selection-new.component';
import { Emitted } from './emitted';

/** What each page that shows the family picker asks of it. */
const HOSTS = {
  mermas: {
    showLot: true,
    origin: 'mermas',
    atributos_adicionales: 'unidad_medida_base',
    filter_articles: '',
    additionalParams: [],
  },
  recipes: {
    showLot: false,
    origin: 'recipes',
    atributos_adicionales: '',
    filter_articles: " tipo_articulo != 'C' ",
    additionalParams: [{ get_if_has_escandallo: true }],
  },
  ingredients: {
    showLot: false,
    origin: '',
    atributos_adicionales: '',
    filter_articles: " tipo_articulo != 'V' ",
    additionalParams: [{ get_ultimo_coste: true }],
  },
};

/** The family picker as one of its pages shows it. */
@Component({
  imports: [ArticleSelectionNewComponent, Emitted, IonContent],
  template: `
    <ion-content [scrollY]="false">
      <app-article-selection-new
        [showLot]="host.showLot"
        [origin]="host.origin"
        [atributos_adicionales]="host.atributos_adicionales"
        [filter_articles]="host.filter_articles"
        [additionalParams]="host.additionalParams"
        (articleSelect)="article.set($event)"
      />
    </ion-content>
    <app-emitted name="article" [value]="article()" />
  `,
  styles: `
    ion-content {
      --padding-top: 8px;
      --padding-start: 8px;
      --padding-end: 8px;
    }
  `,
})
export default class ArticleSelectionNewWorkshop {
  /**
   * Read once, when the page is created. `/workshop/article-selection-new/recipes` gives the
   * `recipes` entry, so the lot is hidden and the filter is the one on `tipo_articulo`. The cast
   * checks nothing: the parameter has to be a key of `HOSTS`.
   */
  protected readonly host = HOSTS[inject(ActivatedRoute).snapshot.params['host'] as keyof typeof HOSTS];

  /**
   * Stays undefined until the picker emits for the first time.
   */
  protected readonly article = signal<unknown>(undefined);
}
