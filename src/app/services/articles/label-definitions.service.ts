import { inject, Injectable } from '@angular/core';

import { isPrintedByScale, labelCodes, withDefault } from '../../domain/articles/article-labels';
import { listOf } from '../../domain/list';
import { Articulo, Etiqueta } from '../../models/articulo';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';

/** The label definitions of the back office. */
@Injectable({ providedIn: 'root' })
export class LabelDefinitionsService {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);

  /** The active ones as the server has them now, in the order that is asked for. */
  async getEtiquetasFromAPI(filter = '', article?: Numeric, order = 'codigo'): Promise<Etiqueta[]> {
    const active = " situacion='A' ";
    return listOf(
      await this.api.get('api/ElementoGestion/Impresion/Etiqueta/all', {
        where: filter ? `${active} and ${filter}` : active,
        order_by: order,
        ...(article && { idArticulo: article }),
      }),
    );
  }

  /**
   * The article's labels that a label printer makes, else all of them; the one to offer first marked as `default`.
   * None when the article has no label.
   */
  getEtiquetasFromArticle(article: Articulo): Etiqueta[] {
    const printed = this.printedLabels(article);
    return printed.length ? printed : withDefault(this.labelsOf(article));
  }

  /** Only those that a label printer makes, the one to offer first marked as `default`. */
  printedLabels(article: Articulo): Etiqueta[] {
    return withDefault(this.labelsOf(article).filter((label) => label.impresora && !isPrintedByScale(label)));
  }

  private labelsOf(article: Articulo): Etiqueta[] {
    const definitions = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    return labelCodes(article).map(
      (codigo) => definitions.find((label) => label.codigo === codigo) ?? { codigo, definicion: '' },
    );
  }
}
