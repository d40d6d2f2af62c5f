/*
 * Turns the name of a count's field into what is shown with it: a label, the amount counted before
 * and, for a unit of purchase, its description. The amounts come from countedBefore, the words
 * from Texts and LineWords. Nothing is remembered between calls, so a changed line or code needs a
 * new call.
 */
import { inject, Injectable } from '@angular/core';

import { formatQuantity, formatWeight, KG } from '../../../domain/formats';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { assortmentOf, isCounted } from '../counts/amounts';
import { ValidacionInventario } from '../inventario';
import { LineWords } from '../lines/line-words';
import { countedBefore, EntryName, packageSize, ReadCode } from './line-entries';

/** What a field of a count is called, and what stands beside it. */
@Injectable({ providedIn: 'root' })
export class EntryWords {
  private readonly texts = inject(Texts);
  private readonly words = inject(LineWords);

  fieldOf(name: EntryName, line: ValidacionInventario, code: ReadCode) {
    const before = countedBefore(line, name);
    const text = name === 'peso' ? formatWeight(before, '') : formatQuantity(before);
    // Loose units are plain units only where no units of purchase stand beside them; otherwise
    // they are called a quantity, as weights and units of purchase are.
    const isPlain = name === 'unidades' && !assortmentOf(line).length;
    const counted = name === 'cajas' ? 'BOXES' : isPlain ? 'UNITS' : 'QUANTITY';
    return {
      name,
      label: this.labelOf(name, line, code),
      before: before && text,
      counted: `${counted}_ALREADY_COUNTED` as const,
      note: typeof name === 'number' ? assortmentOf(line)[name]?.descripcion_surtido : undefined,
    };
  }

  private labelOf(name: EntryName, line: ValidacionInventario, code: ReadCode): string {
    const unit = this.words.unitOf(line);
    const isMore = isCounted(line);
    const text = (key: TextKey) => this.texts.get(key);
    if (name === 'cajas') return text(isMore ? 'ADD_BOXES' : 'BOXES');
    if (name === 'peso') return `${text('WEIGHT')} (${KG})`;
    // A name that gets past this check is a number, the place of a unit of purchase. The empty
    // object keeps a place without an entry from throwing.
    if (name !== 'unidades') {
      const { descripcion_unidad_medida_compra, equivalencia_con_umb } = assortmentOf(line)[name] ?? {};
      const size = formatQuantity(equivalencia_con_umb);
      return `${descripcion_unidad_medida_compra} (${text('OF')} ${size} ${unit})`;
    }
    if (assortmentOf(line).length) return `${text('QUANTITY')} (${unit})`;
    const size = packageSize(line, code);
    // Must agree with addedOf, which multiplies by the same size: with packages of 6, typing 2
    // adds 12 units.
    const each = size > 1 ? `${formatQuantity(size)} x ${unit}` : unit;
    const label = text(isMore ? 'ADD_QUANTITY' : 'UNITS');
    // Where the label is already the unit's own name, it isn't repeated in brackets.
    return label === each ? label : `${label} (${each})`;
  }
}
