/*
 * Draws one labelled input, for text or for a number, and leaves the value to its parent: edits go
 * out through `typed` or `amount`, and what is shown comes back in through `value`. Clearing and
 * tidying up use the same outputs, so the parent hears of every change in one way.
 */
import { afterNextRender, Component, computed, ElementRef, input, output, viewChild } from '@angular/core';

import { isGiven } from '../../domain/rounding';
import { Numeric } from '../../models/numeric';
import { TextKey } from '../../models/texts';
import { AmountField } from '../amount-field';
import { ClearButton } from '../clear-button';
import { TextPipe } from '../text.pipe';
import { Typing } from '../typing';

/** A field with its name over it and what is wrong with it below. */
@Component({
  selector: 'app-form-field',
  imports: [AmountField, ClearButton, TextPipe, Typing],
  template: `
    <div>
      @if (kind() === 'text') {
        <label>
          {{ name() }}
          <input
            #field
            class="entry"
            autocomplete="off"
            appTyping="text"
            [attr.aria-invalid]="!!problem()"
            [value]="value() ?? ''"
            (click)="field.select()"
            (input)="typed.emit(field.value)"
          />
        </label>
      } @else {
        <label>
          {{ name() }}
          <!-- The keys for numbers have no minus sign. -->
          <input
            #field
            class="entry"
            [class.number]="kind() === 'figure'"
            [inputMode]="kind() === 'reading' ? '' : 'decimal'"
            [appTyping]="kind() === 'reading' ? 'text' : 'numeric'"
            [attr.aria-invalid]="!!problem()"
            [appAmount]="value()"
            (amountTyped)="amount.emit($event)"
            (blur)="tidyUp(field)"
          />
        </label>
      }
      @if (canClear()) {
        <button appClear [attr.aria-label]="'DELETE' | text" (click)="clear()"></button>
      }
    </div>
    @if (problem(); as problem) {
      <p class="invalid" role="alert">{{ problem | text }}</p>
    }
  `,
  styles: `
    :host,
    label {
      display: grid;
      align-content: start;
      gap: 8px;
    }
    label {
      font-weight: 650;
    }
    div {
      position: relative;
    }
    p {
      margin: 0;
    }
  `,
})
export class FormField {
  readonly name = input.required<string>();
  /** `figure`: the number that the page is about; `reading`: one that may be below zero. */
  readonly kind = input<'text' | 'amount' | 'figure' | 'reading'>('amount');
  readonly value = input<Numeric>();
  readonly problem = input<TextKey>();
  /** How a number is written once its field has been left. */
  readonly tidy = input<(typed: string) => string>();

  readonly typed = output<string>();
  /** Null while the field is empty. */
  readonly amount = output<number | null>();

  /**
   * Neither the figure nor a field with `tidy` can be cleared, and nor can one whose value
   * `isGiven` turns down.
   */
  protected readonly canClear = computed(
    () => this.kind() !== 'figure' && !this.tidy() && isGiven(this.value()),
  );
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The input exists only once the template has been drawn. This runs a single time, so a `kind`
    // that becomes `figure` later takes no focus.
    afterNextRender(() => {
      if (this.kind() !== 'figure') return;
      const { nativeElement: field } = this.field();
      field.focus();
      field.select(); // or a typed 5 would make the 0 that stands there a 50
    });
  }

  /**
   * The input itself isn't touched: it empties when the parent passes the new value back.
   */
  protected clear(): void {
    if (this.kind() === 'text') this.typed.emit('');
    else this.amount.emit(null);
    // The tap took the focus to the button; typing goes on in the field.
    this.field().nativeElement.focus();
  }

  /**
   * Bound to the blur of number fields only; a text field ignores `tidy` apart from losing its
   * clear button.
   */
  protected tidyUp(field: HTMLInputElement): void {
    const tidy = this.tidy();
    if (!tidy) return;
    field.value = tidy(field.value);
    // A value set by code fires no input event, so the parent has to be told here.
    this.amount.emit(field.valueAsNumber);
  }
}
