import { Component, input } from '@angular/core';

/** A figure with its name, as "Peso" and "2,500 Kgs". */
export type Figure = readonly [name: string, amount: string];

/** What sets a production apart from the others of its list. */
export interface Mark {
  text: string;
  /** It must not be missed. */
  warns?: boolean;
}

/** A production in a list, to tap. The text inside says what will be done with it. */
@Component({
  selector: 'button[appProductionCard]',
  template: `
    <span class="name">{{ name() }}</span>
    <span class="figures">
      @for (figure of figures(); track figure[0]) {
        <small>{{ figure[0] }}:</small>
        <strong>{{ figure[1] }}</strong>
      }
    </span>
    <span class="marks">
      @for (mark of marks(); track $index) {
        <b [class.warns]="mark.warns">{{ mark.text }}</b>
      }
      <ng-content />
    </span>
    <span class="lines">
      @for (line of lines(); track $index) {
        <span>{{ line }}</span>
      }
      <span class="reference">{{ reference() }}</span>
    </span>
  `,
  styleUrl: './production-card.scss',
  host: { type: 'button', '[class.busy]': 'busy()' },
})
export class ProductionCard {
  /** The article. */
  readonly name = input.required<string>();
  readonly figures = input<readonly Figure[]>([]);
  readonly marks = input<readonly Mark[]>([]);
  /** Its lot, its date. */
  readonly lines = input<readonly string[]>([]);
  /** The numbers of its order. */
  readonly reference = input('');
  /** Somebody is working on it. */
  readonly busy = input(false);
}
