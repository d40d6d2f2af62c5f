/*
 * Lets the user pick an article in a full-screen selection and closes with its code. A picked
 * article and the close button of the header both go through leave, which closes the dialog or,
 * when the component is shown as a page, navigates back. Whether the article may be added is not
 * decided here: the recipe editor that opens the dialog checks for duplicates and for the dish
 * itself, and then fetches the ingredient.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { ArticleSelectionNewComponent } from '../../../components/article-selection-new/article-selection-new.component';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { goBack } from '../../../services/screen/go-back';
import { RecetasService } from '../recetas.service';

/** Asks which article a recipe takes besides. Closes with its code, or with nothing. */
@Component({
  selector: 'app-article-add',
  imports: [ArticleSelectionNewComponent, IonContent, KeyboardComponent, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="'SELECT_FAMILY' | text" [close]="leave" />
    <ion-content [scrollY]="false">
      <app-article-selection-new
        [cod_empresa]="cod_empresa"
        [filter_articles]="filter_articles"
        [additionalParams]="additionalParams"
        (articleSelect)="leave({ articleCode: $event.codigo })"
      />
    </ion-content>
    @if (!isPage) {
      <app-keyboard />
    }
  `,
  styleUrl: '../recipes/catalogue.scss',
})
export class ArticleAdd extends Dialog<{ articleCode: string }> {
  static readonly frame: DialogFrame = { label: 'SELECT_FAMILY', cssClass: 'modal-fullscreen' };

  /**
   * Needed only where this is a page; a dialog is closed without navigation.
   */
  private readonly nav = inject(NavController);

  /**
   * Taken from the service once, when the component is created, and passed on to the selection.
   */
  protected readonly cod_empresa = inject(RecetasService).cod_empresa;
  /** What is only sold goes into no other dish. */
  protected readonly filter_articles = " tipo_articulo != 'V' ";
  /**
   * Built once, so the selection is given the same array at each change detection.
   */
  protected readonly additionalParams = [{ get_ultimo_coste: true }];

  /** At its own address there is no recipe to add to: it leads back. */
  protected readonly leave = (choice?: { articleCode: string }): Promise<void> =>
    this.isPage ? goBack(this.nav) : this.close(choice);
}
