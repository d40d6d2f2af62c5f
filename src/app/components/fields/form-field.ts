/*
 * Draws a text field or an amount entry, depending on the kind, with its problem below. It keeps
 * no value of its own: text leaves through one output and numbers through another, and the parent
 * has to hand the new value back. The delete button of a text relies on this too, as it merely
 * emits an empty text and returns the focus.
 */
import { afterNextRender, Component, ElementRef, input, output, viewChild } from '@angular/core';

import { Numeric } from '../../models/numeric';
import { TextKey } from '../../models/texts';
import { TextPipe } from '../text.pipe';
import { AmountEntry, AmountKind } from './amount-entry';
import { ClearButton } from './clear-button';
import { SelectAll } from './select-all';
import { Typing } from './typing';

/** A field with its name over it and what is wrong with it below. */
@Component({
  selector: 'app-form-field',
  imports: [AmountEntry, ClearButton, SelectAll, TextPipe, Typing],
  template: `
    @let type = kind();
    @if (type === 'text') {
      <div>
        @if (rows() > 1) {
          <label>
            {{ name() }}:
            <textarea
              #field
              class="entry"
              appTyping="text"
              [typingClears]="false"
              [rows]="rows()"
              [value]="value() ?? ''"
              (input)="typed.emit(field.value)"
            ></textarea>
          </label>
        } @else {
          <label>
            {{ name() }}:
            <input
              #field
              class="entry"
              autocomplete="off"
              appTyping="text"
              [attr.aria-invalid]="!!problem()"
              [value]="value() ?? ''"
              appSelectAll
              (input)="typed.emit(field.value)"
            />
          </label>
        }
        @if (value()) {
          <button appClear [attr.aria-label]="'DELETE' | text" (click)="typed.emit(''); focus()"></button>
        }
      </div>
    } @else {
      <app-amount-entry
        [label]="name()"
        [kind]="type"
        [amount]="value()"
        [invalid]="!!problem()"
        [largest]="largest()"
        [tidy]="tidy()"
        (amountTyped)="amount.emit($event)"
      />
    }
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
      font-weight: 650;
    }
    div {
      position: relative;
    }
    .entry {
      padding-inline-end: 60px;
    }
    textarea {
      display: block;
      padding-block: 12px;
      font-size: var(--text);
      font-weight: 400;
      resize: none;
    }
    p {
      margin: 0;
    }
  `,
})
export class FormField {
  readonly name = input.required<string>();
  /**
   * Chooses the output as well: "text" speaks through `typed`, all the others through `amount`.
   */
  readonly kind = input<'text' | AmountKind>('amount');
  /** More than one for a text of several lines. */
  readonly rows = input(1);
  /**
   * Null and undefined show as an empty text; the delete button of a text is there only while this
   * holds something.
   */
  readonly value = input<Numeric>();
  readonly problem = input<TextKey>();
  /** What is typed beyond it becomes this one. */
  readonly largest = input(Infinity);
  /** How a number is written once its field has been left. */
  readonly tidy = input<(typed: string) => string>();

  readonly typed = output<string>();
  /** Null while the field is empty. */
  readonly amount = output<number | null>();

  /**
   * Found only for the amount kinds; for a text it is undefined and `field` is set instead, as the
   * template draws one or the other.
   */
  private readonly entry = viewChild(AmountEntry);
  /**
   * The textarea or the one-line input, which share the name `#field`.
   */
  private readonly field = viewChild<ElementRef<HTMLElement>>('field');

  constructor() {
    // Neither child exists while the constructor runs, so the focus has to wait for the first
    // rendering. This happens once: a kind that becomes "figure" later takes no focus.
    afterNextRender(() => {
      if (this.kind() === 'figure') this.focus();
    });
  }

  /** For a dialog, which takes the focus itself while it opens. */
  focus(): void {
    // An amount entry also selects what stands in it, so the next key replaces it. Before the
    // first rendering there is neither child, and nothing happens.
    (this.entry() ?? this.field()?.nativeElement)?.focus();
  }
}
