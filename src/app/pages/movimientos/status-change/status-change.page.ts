/*
 * Takes an article from a label that is read or from the finder, gathers what a change of state
 * needs and opens the dialog with it. Both ways end in `articleSelected`, which has `load` fetch
 * the warehouse, the possible states and, for an article with a lot, its newest production. The
 * two share `begin`: after each wait they ask whether they are still the newest, so a late answer
 * to an earlier choice opens nothing.
 */
import { Component, inject } from '@angular/core';

import { ArticleFinder } from '../../../components/article-finder/article-finder';
import { articleCode } from '../../../domain/articles/article-name';
import { ArticuloEtiquetado } from '../../../models/articulo';
import { ArticleService } from '../../../services/articles/article.service';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { newest } from '../../../services/newest';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { untilFree } from '../../../services/screen/until-free';
import { StatusChangeModalPage } from './status-change.modal';
import { ChangedArticle, StatusChangeService } from './status-change.service';

/** What has been produced goes over to another state: its label is read, its lot typed or its article tapped. */
@Component({
  selector: 'app-status-change',
  imports: [ArticleFinder],
  template: `
    <app-article-finder
      title="STATUS-CHANGE"
      [searches]="false"
      (barcode)="readBarcode($event)"
      (articleSelect)="articleSelected($event)"
    />
  `,
})
export default class StatusChangePage {
  private readonly articles = inject(ArticleService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly requests = inject(StatusChangeService);
  private readonly duty = inject(Duty);
  private readonly warehouses = inject(WarehousesService);

  /** Of what is chosen or read while something is still being looked up, the latest counts. */
  private readonly begin = newest();
  private readonly untilFree = untilFree();

  protected async readBarcode(code: string): Promise<void> {
    // Taken before the first wait: of two labels read while the screen is busy, the first finds
    // itself outdated afterwards and is never looked up.
    const isNewest = this.begin();
    await this.untilFree();
    if (!isNewest()) return;
    const article = await this.overlays.loading('', () => this.articles.buscarEtiqueta(code));
    if (!isNewest()) return;
    if (await this.overlays.giveWay()) return this.articleSelected(article);
    this.helper.playBeep();
    this.helper.displayToast('E:FINISH_FIRST');
  }

  protected async articleSelected(article: ArticuloEtiquetado | false): Promise<void> {
    // Checked before `begin`, so that choosing nothing doesn't outdate a load that is still
    // running.
    if (!article) return;
    const isNewest = this.begin();
    const found = await this.overlays.loading('LOADING_DATA', () => this.load(article));
    if (isNewest()) await this.overlays.open(StatusChangeModalPage, found);
  }

  private async load(article: ArticuloEtiquetado) {
    const { empresa_default: empresa, restaurante_default: restaurante } = this.duty;
    const articulo = articleCode(article);
    // Neither needs the other, so they run side by side. The production has to wait, as
    // `ultimaDeLote` takes the name of its state from `estados`.
    const [almacen, estados] = await Promise.all([
      this.warehouses.getCodigoAlmacen(restaurante),
      this.articles.getEstadosPropios(articulo, 'status-change'),
    ]);
    const goods: ChangedArticle = { empresa, restaurante, almacen, articulo };
    // Without a lot the dialog opens with no production. A lot that has none makes `ultimaDeLote`
    // throw, which fails the whole load.
    const production = article.lote
      ? await this.requests.ultimaDeLote(goods, article.lote, estados)
      : undefined;
    return { article, goods, estados, production };
  }
}
