import { Component, computed, input, output } from '@angular/core';

import { Icon } from '../../../../../components/icon';
import { TextPipe } from '../../../../../components/text.pipe';
import { numberOrZero } from '../../../../../domain/rounding';
import { Numeric } from '../../../../../models/numeric';
import { formatTaken } from '../../../production-form/unit-size';
import { isByWeight, lacksLots } from '../rules/produced-weight';
import { hasMateriaPrima, isManual, LineaEscandallo } from '../rules/recipe-lines';

/** An ingredient: what the recipe takes of it and, largest, what the production has taken. */
@Component({
  selector: 'app-recipe-row',
  imports: [Icon, TextPipe],
  templateUrl: './recipe-row.html',
  styleUrl: './row.scss',
  host: { role: 'listitem', '[class.some]': 'isSome()' },
})
export class RecipeRow {
  readonly line = input.required<LineaEscandallo>();
  /** What was taken is worth showing: it doesn't come from the supplier's lots alone. */
  readonly showsTaken = input(true);
  /** Its weight follows from that of the product. */
  readonly followsProduct = input(false);
  readonly editable = input(false);

  readonly edit = output();

  protected readonly isSome = computed(() => numberOrZero(this.line().cantidad) !== 0);
  protected readonly hasWaste = computed(() => numberOrZero(this.line().merma) !== 0);
  protected readonly isByWeight = computed(() => this.followsProduct() && isByWeight(this.line()));
  protected readonly lacksLots = computed(() => this.followsProduct() && lacksLots(this.line()));
  protected readonly hasMateriaPrima = computed(() => hasMateriaPrima(this.line()));
  protected readonly shown = (amount: Numeric) => formatTaken(amount, this.line().sufijo_tipo);
  /** Pieces that somebody typed, as they were typed. */
  protected readonly typedUnits = computed(() => {
    const line = this.line();
    return line.tipo_cantidad === 'U' && isManual(line) ? line.unidades_en_articulos_peso : undefined;
  });
}
