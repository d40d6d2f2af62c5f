import { inject, Injectable } from '@angular/core';

import { listOf } from '../domain/list';
import { PRINTING_SCALES } from '../domain/weight-label';
import { Articulo, Etiqueta } from '../models/articulo';
import { SETTING } from '../models/settings';
import { ProductionLabelService } from './production-label.service';
import { SettingsService } from './settings.service';

const BY_SCALES = [...PRINTING_SCALES.values()];

/** The label definitions of the back office. */
@Injectable({ providedIn: 'root' })
export class LabelDefinitionsService {
  private readonly productionLabels = inject(ProductionLabelService);
  private readonly settings = inject(SettingsService);

  /**
   * The article's labels that a label printer makes, else all of them; the one to offer first marked as `default`.
   * None when the article has no label.
   */
  getEtiquetasFromArticle(article: Articulo): Etiqueta[] {
    const definitions = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    const codes = this.productionLabels.getEtiquetasFromArticle(article).map((code) => String(code ?? 0));
    const labels = codes
      .filter((code) => code && code !== '0')
      .map((codigo) => definitions.find((label) => label.codigo === codigo) ?? { codigo, definicion: '' });
    const printed = labels.filter(({ impresora }) => impresora && !BY_SCALES.includes(impresora));
    const [first, ...others] = printed.length ? printed : labels;
    return first ? [{ ...first, default: 'S' }, ...others] : [];
  }
}
