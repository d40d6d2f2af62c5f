/*
 * Shows one of two tile pickers, set up by the flags in the query string, and prints the group and
 * the article that were chosen last. Both variants write to the same two signals, so the lines
 * below them read alike whichever is shown.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { ArticleSelectionSimpleComponent } from '../app/components/article-selection/article-selection-simple.component';
import { ArticleSelectionComponent } from '../app/components/article-selection/article-selection.component';
import { Grupo } from '../app/models/articulo';
import { Emitted } from './emitted';

/** The tile picker with the flags that the address names (`?escandallos&no-lot`), or its `simple` variant. */
@Component({
  imports: [ArticleSelectionComponent, ArticleSelectionSimpleComponent, Emitted, IonContent],
  template: `
    <ion-content [scrollY]="false">
      @if (has('simple')) {
        <app-article-selection-simple
          (articleSelect)="article.set($event)"
          (groupSelect)="group.set($event)"
        />
      } @else {
        <app-article-selection
          [showLot]="!has('no-lot')"
          [only_purchase_products]="has('purchase')"
          [only_production_products]="has('production')"
          [only_sell_products]="has('sell')"
          [escandallos]="has('escandallos')"
          (articleSelect)="article.set($event)"
          (groupSelect)="group.set($event)"
        />
      }
    </ion-content>
    <app-emitted name="group" [value]="group()?.nombre" />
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
export default class ArticleSelectionWorkshop {
  /**
   * A snapshot: the flags are those the page was created with.
   */
  private readonly flags = inject(ActivatedRoute).snapshot.queryParamMap;

  protected readonly article = signal<unknown>(undefined);
  /**
   * Kept whole, though the template prints only its `nombre`.
   */
  protected readonly group = signal<Grupo | undefined>(undefined);

  protected has(flag: string): boolean {
    // Only the presence of a flag counts, so `?escandallos` and `?escandallos=false` both switch
    // it on. `no-lot` is negated in the template: without it the lot is shown. With `simple` the
    // other flags have no effect.
    return this.flags.has(flag);
  }
}
