/*
 * Lists articles in a picker and opens the recipe of the one that is chosen. The company comes
 * from RecetasService, and the picker gets it together with a filter and an extra parameter for
 * its search. A choice comes back as an event and turns into a navigation, and each return to the
 * page renews the list.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { ArticleSelectionNewComponent } from '../../../components/article-selection-new/article-selection-new.component';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { Articulo } from '../../../models/articulo';
import { RecetasService } from '../recetas.service';

/** Where one chooses the article whose recipe is to be seen or changed. */
@Component({
  selector: 'app-recipes',
  imports: [ArticleSelectionNewComponent, IonContent, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'RECIPES_PAGE_NAME' | text" />
    <ion-content [scrollY]="false">
      <app-article-selection-new
        origin="recipes"
        [cod_empresa]="cod_empresa"
        [filter_articles]="filter_articles"
        [additionalParams]="additionalParams"
        (articleSelect)="articleSelected($event)"
      />
    </ion-content>
  `,
  styleUrl: './catalogue.scss',
})
export default class Recipes {
  private readonly nav = inject(NavController);
  /**
   * Undefined until the view has been rendered, so it is called with care when the page is
   * entered.
   */
  private readonly picker = viewChild(ArticleSelectionNewComponent);

  /**
   * Read once, as the page is created.
   */
  protected readonly cod_empresa = inject(RecetasService).cod_empresa;
  /** What is only bought isn't made here. */
  protected readonly filter_articles = " tipo_articulo != 'C' ";
  protected readonly additionalParams = [{ get_if_has_escandallo: true }];

  /** An article may have got its recipe meanwhile. */
  ionViewWillEnter(): void {
    void this.picker()?.renew();
  }

  protected articleSelected({ codigo, desc_corta }: Articulo): void {
    // Code and description are separate commands, so a slash within a description stays in its own
    // segment of the address instead of starting another.
    void this.nav.navigateForward(['/recipes-modal', codigo, desc_corta ?? '']);
  }
}
