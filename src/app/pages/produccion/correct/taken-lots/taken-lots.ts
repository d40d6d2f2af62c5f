import { Component, input, model } from '@angular/core';

import { AmountEntry } from '../../../../components/fields/amount-entry';
import { TextPipe } from '../../../../components/text.pipe';
import { Numeric } from '../../../../models/numeric';
import { LoteCorregido } from './corrections';

/** What a production took of each lot of an ingredient, to be corrected. */
@Component({
  selector: 'app-taken-lots',
  imports: [AmountEntry, TextPipe],
  templateUrl: './taken-lots.html',
  styleUrl: './taken-lots.scss',
})
export class TakenLots {
  readonly lots = model.required<readonly LoteCorregido[]>();
  /** Which figures can be corrected. */
  readonly weight = input(true);
  readonly units = input(false);
  /** The number under which the stock keeps the lot: nothing to a cook. */
  readonly showsRecord = input(false);

  /** Where the server says nothing, nothing was taken; null is what somebody has emptied. */
  protected shown(figure: Numeric): Numeric {
    return figure === null ? null : figure || 0;
  }

  /** A field that was entered and left counts as corrected, whatever it says. */
  protected correct(position: number, figures: Partial<LoteCorregido> = {}): void {
    this.lots.update((lots) =>
      lots.map((lot, at) => (at === position ? { ...lot, ...figures, isModificado: true } : lot)),
    );
  }
}
