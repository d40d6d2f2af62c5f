import { Component, computed, input } from '@angular/core';

import { Icon } from '../../components/icon';
import { PreciseNumberFormatPipe } from '../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../components/text.pipe';
import { RecipeCost } from './costs';

/** What a recipe costs, and by how much it has become dearer or cheaper. */
@Component({
  selector: 'app-cost-total',
  imports: [Icon, PreciseNumberFormatPipe, TextPipe],
  template: `
    <small>{{ 'TOTAL_COST' | text }}:</small>
    <b>{{ cost().total | preciseNumberFormat }}€</b>
    @if (cost().saved; as saved) {
      <span [class]="saved > 0 ? 'cheaper' : 'dearer'">
        <app-icon [name]="saved > 0 ? 'arrow-up' : 'arrow-down'" />
        {{ difference() | preciseNumberFormat }}€
        {{ (saved > 0 ? 'RECIPE_CHEAPER' : 'RECIPE_DEARER') | text }}
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      justify-content: center;
      gap: 0 var(--gap);
      line-height: 1.2;
      font-variant-numeric: tabular-nums;
    }
    small {
      color: var(--muted);
      font-size: var(--text-small);
    }
    b {
      font-size: var(--total, var(--text-large));
    }
    span {
      font-weight: 650;
      white-space: nowrap;
    }
    app-icon {
      vertical-align: text-bottom;
    }
    .cheaper {
      color: var(--ion-color-success);
    }
    .dearer {
      color: var(--ion-color-danger);
    }
  `,
})
export class CostTotal {
  /**
   * A parent has to bind it, since there is no default to show.
   */
  readonly cost = input.required<RecipeCost>();

  /**
   * The sign is already told by word and colour, so only the size is shown: a `saved` of -2 reads
   * as 2 € dearer.
   */
  protected readonly difference = computed(() => Math.abs(this.cost().saved));
}
