/*
 * One signal holds the text for both sides: typing writes the field's value into `term`, and a
 * `term` set from outside is shown in the field. Enter changes no value, it only selects the text,
 * and the clear button empties `term` and puts the focus back in the field.
 */
import { Component, input, model } from '@angular/core';

import { TextPipe } from '../text.pipe';
import { ClearButton } from './clear-button';
import { SelectAll } from './select-all';
import { Typing } from './typing';

/** Over a long list: what is typed narrows it down. The next search, or the next code that is scanned, takes its place. */
@Component({
  selector: 'app-search-field',
  imports: [ClearButton, SelectAll, TextPipe, Typing],
  template: `
    <div>
      <input
        #field
        class="entry"
        type="search"
        autocomplete="off"
        appSelectAll
        appTyping="text"
        [placeholder]="placeholder()"
        [attr.aria-label]="placeholder()"
        [value]="term()"
        (input)="term.set(field.value)"
        (keydown.enter)="field.select()"
      />
      @if (term()) {
        <button appClear [attr.aria-label]="'DELETE' | text" (click)="term.set(''); field.focus()"></button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap) var(--gap) 0;
    }
    div {
      position: relative;
    }
    .entry {
      text-overflow: ellipsis;
    }
    .entry:not(:placeholder-shown) {
      padding-inline-end: 60px;
    }
    .entry::-webkit-search-cancel-button {
      display: none;
    }
  `,
})
export class SearchField {
  /**
   * The text exactly as typed, neither trimmed nor changed in case; while it is "", the clear
   * button is not drawn.
   */
  readonly term = model('');
  /**
   * Also the field's accessible name, as no label stands beside it.
   */
  readonly placeholder = input.required<string>();
}
