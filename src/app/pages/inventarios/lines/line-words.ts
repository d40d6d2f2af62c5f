import { inject, Injectable } from '@angular/core';

import { listOf } from '../../../domain/list';
import { HelperService } from '../../../services/helper.service';
import { Texts } from '../../../services/texts';
import { LoteContado, ValidacionInventario } from '../inventario';
import { countedTexts, lotText, UnitNames } from './counted-text';

/** Says what is counted of a line, in the unit of its article. */
@Injectable({ providedIn: 'root' })
export class LineWords {
  private readonly helper = inject(HelperService);
  private readonly texts = inject(Texts);

  counted(line: ValidacionInventario): string[] {
    return countedTexts(line, this.names(line));
  }

  /** One a line; nothing for an article without lots. */
  lots(line: ValidacionInventario): string {
    const lots = listOf<LoteContado>(line.desglose_lotes);
    return lots.map((lot) => lotText(lot, this.names(line))).join('\n');
  }

  private names({ unidad_medida_base }: ValidacionInventario): UnitNames {
    const unit = this.helper.getUnidadMedidaBase(String(unidad_medida_base ?? ''));
    return { unit, boxes: this.texts.get('BOXES') };
  }
}
