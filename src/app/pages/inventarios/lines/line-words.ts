import { inject, Injectable } from '@angular/core';

import { formatQuantity, formatWeight } from '../../../domain/formats';
import { listOf } from '../../../domain/list';
import { numberOrZero } from '../../../domain/rounding';
import { HelperService } from '../../../services/screen/helper.service';
import { Texts } from '../../../services/texts';
import { inBoxes } from '../counts/amounts';
import { LoteContado, ValidacionInventario } from '../inventario';

/** Says what is counted of a line, in the unit of its article. */
@Injectable({ providedIn: 'root' })
export class LineWords {
  private readonly helper = inject(HelperService);
  private readonly texts = inject(Texts);

  counted(line: ValidacionInventario): string[] {
    return countedTexts(line, this.names(line));
  }

  /** The same without boxes. */
  total(line: ValidacionInventario): string[] {
    return this.counted({ ...line, unidades_caja: 1 });
  }

  /** One a line; nothing for an article without lots. */
  lots(line: ValidacionInventario): string {
    const lots = listOf<LoteContado>(line.desglose_lotes);
    return lots.map((lot) => lotText(lot, this.names(line))).join('\n');
  }

  unitOf({ unidad_medida_base }: ValidacionInventario): string {
    return this.helper.getUnidadMedidaBase(String(unidad_medida_base ?? ''));
  }

  private names(line: ValidacionInventario): UnitNames {
    return { unit: this.unitOf(line), boxes: this.texts.get('BOXES') };
  }
}

/** How people say amounts: the base unit, and boxes. */
interface UnitNames {
  unit: string;
  boxes: string;
}

type Amounts = Pick<ValidacionInventario, 'unidades' | 'RestoVta' | 'unidades_caja' | 'kgs'>;

/** What is counted of a line: boxes and what is over, then the weight. */
export function countedTexts(amounts: Amounts, { unit, boxes }: UnitNames): string[] {
  const { boxes: full, loose } = inBoxes(amounts);
  const weight = numberOrZero(amounts.kgs);
  return [
    ...(full ? [`${formatQuantity(full)} ${boxes}`] : []),
    ...(loose || !(full || weight) ? [`${formatQuantity(loose)} ${unit}`] : []),
    ...(weight ? [formatWeight(weight)] : []),
  ];
}

/** A lot of a line, with what is counted of it. */
export function lotText(lot: LoteContado, names: UnitNames): string {
  const { lote, unidades_reales: unidades, unidades_caja, kgs_reales: kgs } = lot;
  return `${lote}: ${countedTexts({ unidades, unidades_caja, kgs }, names).join(', ')}`;
}
