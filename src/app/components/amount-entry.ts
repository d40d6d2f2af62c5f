import { Component, computed, ElementRef, input, output, viewChild } from '@angular/core';

import { isGiven } from '../domain/rounding';
import { Numeric } from '../models/numeric';
import { AmountField } from './amount-field';
import { ClearButton } from './clear-button';
import { TextPipe } from './text.pipe';
import { Typing } from './typing';

/**
 * `weight`: in kilograms; `figure`: the number that a page is about; `reading`: one that may be below zero; `signed`: the
 * same where a button beside it changes the sign.
 */
export type AmountKind = 'amount' | 'weight' | 'figure' | 'reading' | 'signed';

/** A weight or a count with its label, and a button that empties it: it is null then. */
@Component({
  selector: 'app-amount-entry',
  imports: [AmountField, ClearButton, TextPipe, Typing],
  template: `
    <label>
      {{ label() }}:
      <!-- The keys for numbers have no minus sign. -->
      <input
        #field
        class="entry"
        [class.number]="kind() === 'figure'"
        [inputMode]="kind() === 'reading' ? '' : 'decimal'"
        [appTyping]="kind() === 'reading' ? 'text' : 'numeric'"
        [attr.id]="fieldId()"
        [attr.aria-invalid]="invalid()"
        [placeholder]="placeholder()"
        [appAmount]="amount()"
        [belowZero]="kind() === 'reading' || kind() === 'signed'"
        [decimals]="kind() === 'weight' ? 3 : 0"
        [tidy]="tidy()"
        (amountTyped)="amountTyped.emit($event)"
        (blur)="left.emit()"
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
    .entry {
      color: var(--ion-text-color);
      font-variant-numeric: tabular-nums;
      font-weight: 650;
      text-align: center;
      scroll-margin-block: 40px 16px;
    }
    .entry:not(.number) {
      padding-inline: 12px 60px;
      font-size: 2.5rem;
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
  /** How the number is written once its field has been left. */
  readonly tidy = input<(typed: string) => string>();

  readonly amountTyped = output<number | null>();
  /** The field has lost the focus, whether or not something was typed. */
  readonly left = output();
  /** Enter was pressed. */
  readonly complete = output();

  protected readonly canClear = computed(
    () => this.kind() !== 'figure' && !this.tidy() && isGiven(this.amount()),
  );
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** What is typed next takes the place of what stands there. */
  focus(): void {
    this.field().nativeElement.focus();
    this.field().nativeElement.select();
  }
}
