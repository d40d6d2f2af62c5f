import { Component, ElementRef, input, output, viewChild } from '@angular/core';

import { Numeric } from '../models/numeric';
import { AmountField } from './amount-field';
import { ClearButton } from './clear-button';
import { TextPipe } from './text.pipe';
import { Typing } from './typing';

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
        inputmode="decimal"
        appTyping="numeric"
        [id]="fieldId()"
        [placeholder]="placeholder()"
        [appAmount]="amount()"
        (amountTyped)="amountTyped.emit($event)"
        (blur)="left.emit()"
        (keydown.enter)="complete.emit()"
      />
    </label>
    @if (amount() !== null) {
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
      padding-inline: 12px 60px;
      color: var(--ion-text-color);
      font-size: 2.5rem;
      font-variant-numeric: tabular-nums;
      font-weight: 650;
      text-align: center;
      scroll-margin-block: 40px 16px;
    }
  `,
})
export class AmountEntry {
  readonly label = input.required<string>();
  readonly fieldId = input.required<string>();
  readonly placeholder = input('');
  readonly amount = input.required<Numeric>();
  readonly amountTyped = output<number | null>();
  /** The field has lost the focus, whether or not something was typed. */
  readonly left = output();
  /** Enter was pressed. */
  readonly complete = output();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** What is typed next takes the place of what stands there. */
  focus(): void {
    this.field().nativeElement.focus();
    this.field().nativeElement.select();
  }
}
