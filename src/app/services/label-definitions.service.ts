import { inject, Injectable } from '@angular/core';

import { isPrintedByScale, labelCodes } from '../domain/article-labels';
import { listOf } from '../domain/list';
import { Articulo, Etiqueta } from '../models/articulo';
import { SETTING } from '../models/settings';
import { SettingsService } from './settings.service';

/** The label definitions of the back office. */
@Injectable({ providedIn: 'root' })
export class LabelDefinitionsService {
  private readonly settings = inject(SettingsService);

  /**
   * The article's labels that a label printer makes, else all of them; the one to offer first marked as `default`.
   * None when the article has no label.
   */
  getEtiquetasFromArticle(article: Articulo): Etiqueta[] {
    const definitions = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    const labels = labelCodes(article).map(
      (codigo) => definitions.find((label) => label.codigo === codigo) ?? { codigo, definicion: '' },
    );
    const printed = labels.filter((label) => label.impresora && !isPrintedByScale(label));
    const [first, ...others] = printed.length ? printed : labels;
    return first ? [{ ...first, default: 'S' }, ...others] : [];
  }
}
