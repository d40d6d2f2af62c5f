import { Component, computed, ElementRef, input, output, viewChild } from '@angular/core';

import { isGiven } from '../../domain/rounding';
import { Numeric } from '../../models/numeric';
import { TextPipe } from '../text.pipe';
import { AmountField } from './amount-field';
import { ClearButton } from './clear-button';
import { Typing } from './typing';

/**
 * `weight`: in kilograms; `figure`: the number that a page is about; `count`: the same of whole pieces; `price`: with
 * its cents; `reading`: one that may be below zero, typed on keys that have a minus sign.
 */
export type AmountKind = 'amount' | 'weight' | 'figure' | 'count' | 'price' | 'reading';

/** The keys of the device that come with the field. Those for numbers have no minus sign. */
const KEYS: Partial<Record<AmountKind, string>> = { count: 'numeric', reading: '' };
const DECIMALS: Partial<Record<AmountKind, number>> = { price: 2, weight: 3 };

/** A weight or a count with its label, and a button that empties it: it is null then. */
@Component({
  selector: 'app-amount-entry',
  imports: [AmountField, ClearButton, TextPipe, Typing],
  template: `
    <label>
      {{ label() }}:
      <input
        #field
        class="entry"
        [class.number]="isFigure()"
        [class.clears]="clears()"
        [inputMode]="keys()"
        [attr.enterkeyhint]="isFigure() ? 'done' : null"
        [appTyping]="kind() === 'reading' ? 'text' : 'numeric'"
        [attr.id]="fieldId()"
        [attr.aria-invalid]="invalid()"
        [attr.maxlength]="maxLength()"
        [placeholder]="placeholder()"
        [appAmount]="amount()"
        [belowZero]="belowZero() || kind() === 'reading'"
        [largest]="largest()"
        [decimals]="decimals()"
        [tidy]="tidy()"
        (amountTyped)="amountTyped.emit($event)"
        (blur)="left.emit()"
        (scanned)="scanned.emit()"
        (keydown.enter)="complete.emit()"
      />
    </label>
    @if (canClear()) {
      <button appClear [attr.aria-label]="'DELETE' | text" (click)="amountTyped.emit(null); focus()"></button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
    label {
      display: grid;
      gap: 8px;
    }
    label:has(.number) {
      container-type: inline-size;
    }
    .entry {
      color: var(--ion-text-color);
      font-variant-numeric: tabular-nums;
      font-weight: 650;
      text-align: center;
      scroll-margin-block: 40px 16px;
    }
    .entry:not(.number) {
      padding-inline: 12px;
      font-size: var(--amount, 2.5rem);
    }
    .entry.clears {
      padding-inline-end: 60px;
    }
  `,
})
export class AmountEntry {
  readonly label = input.required<string>();
  readonly fieldId = input<string>();
  readonly placeholder = input('');
  readonly kind = input<AmountKind>('amount');
  readonly invalid = input(false);
  readonly amount = input.required<Numeric>();
  /** One of another kind may be so too: a button beside it, or the keys on the screen, change its sign. */
  readonly belowZero = input<boolean | 'always'>(false);
  /** So many characters at the most, the comma and a minus included. */
  readonly maxLength = input<number>();
  /** What is typed beyond it becomes this one. */
  readonly largest = input(Infinity);
  /** How the number is written once its field has been left. */
  readonly tidy = input<(typed: string) => string>();

  readonly amountTyped = output<number | null>();
  /** The field has lost the focus, whether or not something was typed. */
  readonly left = output();
  /** What was typed last was a code on its way to the barcode reader; the field says again what it said before. */
  readonly scanned = output();
  /** Enter was pressed. */
  readonly complete = output();

  protected readonly isFigure = computed(() => this.kind() === 'figure' || this.kind() === 'count');
  protected readonly keys = computed(() => KEYS[this.kind()] ?? 'decimal');
  protected readonly decimals = computed(() => DECIMALS[this.kind()] ?? 0);
  /** One that says something again as soon as it is left can't be emptied. */
  protected readonly clears = computed(() => !this.isFigure() && !this.tidy());
  protected readonly canClear = computed(() => this.clears() && isGiven(this.amount()));
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** What is typed next takes the place of what stands there. */
  focus(): void {
    this.field().nativeElement.focus();
    this.field().nativeElement.select();
  }
}
