import { Directive, effect, ElementRef, inject, input, output } from '@angular/core';

import { Numeric } from '../../models/numeric';
import { SelectAll } from './select-all';

/**
 * A field for a weight or a count: `<input [appAmount]="weight" (amountTyped)="weight = $event" />`. It takes digits and
 * one comma, however the keys write it; emptied it gives null. What is typed stays as it is until the field is left: the
 * "1,0" on the way to "1,05" doesn't become a 1.
 */
@Directive({
  selector: 'input[appAmount]',
  hostDirectives: [SelectAll],
  host: { autocomplete: 'off', '(input)': 'take()', '(blur)': 'leave()' },
})
export class AmountField {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly appAmount = input.required<Numeric>();
  /**
   * A temperature may lie below zero. Stock that is taken never does: it would grow. What comes back always does: the
   * field writes the minus itself, as the keys for numbers have none.
   */
  readonly belowZero = input<boolean | 'always'>(false);
  /** What is typed beyond it becomes this one. */
  readonly largest = input(Infinity);
  /** So many decimals show at least while nobody is typing, as in the figures beside it. */
  readonly decimals = input(0);
  /** How the number is written once the field has been left; it reads and gives a point. */
  readonly tidy = input<(typed: string) => string>();

  readonly amountTyped = output<number | null>();

  constructor() {
    effect(() => {
      const amount = amountIn(String(this.appAmount() ?? ''));
      const typed = amountIn(this.field.value);
      // Where nothing counts as 0: it doesn't come between the keys of somebody who empties the field to type anew.
      const isBegun = typed === null && amount === 0 && this.field === document.activeElement;
      if (amount !== typed && !isBegun) this.write(this.appAmount());
    });
  }

  protected take(): void {
    const { value, selectionEnd } = this.field;
    const [whole = '', ...decimals] = value.replace(/[^\d.,]/g, '').split(/[.,]/);
    const isMeant = this.belowZero() === 'always' && (Number(whole) || decimals.length);
    const sign = isMeant || (this.belowZero() && value.startsWith('-')) ? '-' : '';
    const typed = sign + whole + (decimals.length ? `,${decimals.join('')}` : '');
    const text = (amountIn(typed) ?? 0) > this.largest() ? String(this.largest()) : typed;
    if (text !== value) {
      const caret = (selectionEnd ?? value.length) + text.length - value.length;
      this.field.value = text;
      this.field.setSelectionRange(caret, caret);
    }
    this.fit();
    this.amountTyped.emit(amountIn(text));
  }

  protected leave(): void {
    const tidy = this.tidy();
    if (tidy) this.write(tidy(this.field.value.replace(',', '.')));
    else if (this.decimals() || amountIn(this.field.value) === null) {
      this.write(amountIn(this.field.value) ?? this.appAmount());
    }
    if (tidy) this.amountTyped.emit(amountIn(this.field.value));
  }

  private write(amount: Numeric): void {
    const [whole = '', fraction = ''] = String(amount ?? '').split('.');
    const decimals = whole && fraction.padEnd(this.decimals(), '0');
    this.field.value = decimals ? `${whole},${decimals}` : whole;
    this.fit();
  }

  /** Tells the styles how long it is: a number of which the begin can't be seen is another one. */
  private fit(): void {
    this.field.style.setProperty('--characters', String(this.field.value.length || 1));
  }
}

/** None in an empty field, nor in a lone comma. */
export function amountIn(text: string): number | null {
  const amount = Number(text.replace(',', '.'));
  return text && !Number.isNaN(amount) ? amount : null;
}
