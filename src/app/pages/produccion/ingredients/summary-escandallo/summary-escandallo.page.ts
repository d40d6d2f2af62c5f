/*
 * Shows a last summary before a production goes ahead. The opener passes in the article, its
 * recipe lines and possibly a production, and the class derives the title, the total and the kind
 * of display from them. It writes nothing back, so the answer reaches the opener only through the
 * way the dialog closes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { EscandalloProduccion } from '../../../../models/escandallo';
import { Produccion } from '../../../../models/produccion';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { SettingsService } from '../../../../services/settings.service';
import { asksQuantityAndLabels } from '../../production-form/quantity-and-labels';
import { formatSize, formatTaken } from '../../production-form/unit-size';
import { ArticuloProducido, isLabelled, totalProduced } from './summary';

/** What is about to be produced, and of what. Closes with true to go on, else the production is given up. */
@Component({
  selector: 'app-summary-escandallo',
  imports: [ArticleNamePipe, IonButton, IonContent, IonFooter, PageHeader, QuantityFormatPipe, TextPipe],
  templateUrl: './summary-escandallo.page.html',
  styleUrl: './summary-escandallo.page.scss',
})
export class SummaryEscandalloPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'SUMMARY-PRODUCTION', cssClass: 'modal-fullscreen' };

  readonly article = input.required<ArticuloProducido>();
  readonly escandallo = input<readonly EscandalloProduccion[]>([]);
  readonly production = input<Produccion>();

  /**
   * These are keys of texts, not the texts themselves. 'CV' gets the general title, although
   * isLabelled treats it like 'C' and 'V'.
   */
  protected readonly title = computed(() => {
    const { tipo_articulo } = this.article();
    if (tipo_articulo === 'C') return 'SUMMARY-PRODUCTION-PURCHASE-PRODUCT';
    return tipo_articulo === 'V' ? 'SUMMARY-PRODUCTION-SELL-PRODUCT' : 'SUMMARY-PRODUCTION';
  });
  /** Bought and sold articles only get labels: there is no recipe to show. */
  protected readonly isLabelled = computed(() => isLabelled(this.article()));
  /**
   * inject works only while the instance is being created, so this has to stay in a field
   * initializer.
   */
  protected readonly pedir_cantidad_y_etiquetas = asksQuantityAndLabels(inject(SettingsService));
  /**
   * Size of one unit times the labels to print: 8 labels of 0.25 by weight give 2.
   */
  protected readonly total = computed(() => totalProduced(this.article()));

  protected readonly formatSize = formatSize;
  protected readonly formatTaken = formatTaken;
  /**
   * Quantities may arrive as text, and '0' is truthy by itself. Number turns '0', '' and null into
   * 0 and undefined into NaN, which all count as none.
   */
  protected readonly isSome = (quantity: unknown): boolean => !!Number(quantity);
}
