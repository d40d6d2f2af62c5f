/*
 * Shows the article that the route carries as JSON and sends the person back when it can't be
 * labelled. The article, its code and its unit are worked out once, at construction; entering the
 * page checks them and leaves with a toast when something is wrong.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/article-name';
import { goBack } from '../../../services/go-back';
import { HelperService } from '../../../services/helper.service';
import { Texts } from '../../../services/texts';
import { articleOf, hasProductionLabel } from './article';

/** An article that is produced by the piece, without weighing. */
@Component({
  selector: 'app-etiquetas-peso-articulo',
  imports: [IonContent, TextPipe],
  templateUrl: './etiquetas-peso-articulo.page.html',
  styleUrl: './etiquetas-peso-articulo.page.scss',
})
export default class EtiquetasPesoArticuloPage {
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly texts = inject(Texts);

  /**
   * The two fields below are worked out from this one, so it must stay above them.
   */
  protected readonly article = articleOf(inject(ActivatedRoute).snapshot.paramMap.get('article'));
  protected readonly code = articleCode(this.article);
  protected readonly unit = this.helper.getUnidadMedidaBase(this.article?.unidad_medida_base ?? '');

  async ionViewDidEnter(): Promise<void> {
    const problem = this.problem();
    if (!problem) return;
    // The toast isn't waited for: the way back starts at once.
    void this.helper.displayToast(problem);
    await goBack(this.nav);
  }

  private problem(): string | undefined {
    // Must come first, since the label check reads the article's fields.
    if (!this.article) return this.texts.get('E:ARTICLE_NOT_UNDERSTOOD');
    if (hasProductionLabel(this.article)) return undefined;
    return `El artículo ${this.code} no tiene ningúna etiqueta de producción`;
  }
}
