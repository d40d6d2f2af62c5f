import { Component, inject, input } from '@angular/core';

import { formatPreciseNumber } from '../../../domain/formats';
import { isGiven } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { Words } from '../../../models/texts';
import { Texts } from '../../../services/texts';

/** `unit`: for how much of it the price is. */
export type Figure = readonly [name: Words, value: string, unit?: string];

/** An amount as people read it. */
export const figure = (value: Numeric, unit: string): string =>
  `${formatPreciseNumber(value) ?? '—'} ${unit}`;

/** The same of money, which has its cents also where they are 0. */
export const money = (value: Numeric, currency: string): string =>
  figure(isGiven(value) ? String(value) : null, currency);

/** What a line costs, and what else follows from its quantities. */
@Component({
  selector: 'app-line-figures',
  template: `
    <dl class="figures">
      @for (figure of figures(); track figure[0]) {
        <div>
          <dt>
            {{ texts.say(figure[0]) }}
            @if (figure[2]; as unit) {
              ({{ unit }})
            }
          </dt>
          <dd>{{ figure[1] }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    .figures {
      display: flex;
      flex-wrap: wrap;
    }
    .figures > div {
      flex: 1 1 9.375rem;
    }
  `,
})
export class LineFigures {
  protected readonly texts = inject(Texts);

  readonly figures = input.required<readonly Figure[]>();
}
