import { Directive, effect, ElementRef, inject, input, output } from '@angular/core';

import { Numeric } from '../models/numeric';
import { SelectAll } from './select-all';

/**
 * A field for a weight or a count: `<input [appAmount]="weight" (amountTyped)="weight = $event" />`. Emptied it
 * gives null. It is written into only when it says something else, or the "1.0" on the way to "1.05" would become
 * a 1.
 */
@Directive({
  selector: 'input[appAmount]',
  hostDirectives: [SelectAll],
  host: {
    type: 'number',
    step: 'any',
    '(input)': 'amountTyped.emit(read())',
  },
})
export class AmountField {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly appAmount = input.required<Numeric>();
  readonly amountTyped = output<number | null>();

  constructor() {
    effect(() => {
      const amount = String(this.appAmount() ?? '');
      const wanted = amount ? Number(amount) : null;
      if (wanted !== this.read()) this.field.value = amount;
    });
  }

  protected read(): number | null {
    return this.field.value ? this.field.valueAsNumber : null;
  }
}
