import { inject, Injectable } from '@angular/core';

import { checkMainLabel, labelCodes, withDefault } from '../../domain/articles/article-labels';
import { listOf } from '../../domain/list';
import { Articulo, Etiqueta } from '../../models/articulo';
import { SETTING } from '../../models/settings';
import { HelperService } from '../screen/helper.service';
import { SettingsService } from '../settings.service';

/** A label to choose from, under the name that tells it apart. */
export interface EtiquetaArticulo extends Etiqueta {
  nombre_formateado: string;
}

/** The labels that can be printed of what is produced. */
@Injectable({ providedIn: 'root' })
export class ProductionLabelService {
  private readonly helper = inject(HelperService);
  private readonly settings = inject(SettingsService);

  /** The labels of the back office that print something or are written to its log; fails without any. */
  checkIfExistsValidLabels(): Etiqueta[] {
    const labels = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    const valid = labels.filter(({ tiene_definicion, impresora }) => tiene_definicion || impresora === 'LOG');
    if (!valid.length) throw new Error('No hay etiquetas válidas');
    return valid;
  }

  /** The article's labels, the one to offer first marked as `default`; none after telling the person why. */
  filtrarEtiquetasArticulo(article: Articulo): EtiquetaArticulo[] {
    const valid = this.checkIfExistsValidLabels();
    checkMainLabel(article);
    const labels = labelCodes(article).flatMap((code) => {
      const label = valid.find(({ codigo }) => codigo === code);
      return label ? [{ ...label, nombre_formateado: nombreFormateado(label) }] : [];
    });
    if (!labels.length) this.helper.displayToast('Revise que el artículo tenga al menos una etiqueta válida');
    return withDefault(labels);
  }
}

function nombreFormateado({ nombre = '', impresora, codigo }: Etiqueta): string {
  const warning =
    impresora === 'LOG'
      ? ' (Es posible que esta etiqueta no se imprima por está marcada que grabe en el Log.)'
      : '';
  return `${nombre}${warning} (Cód. ${codigo}) `;
}
