/*
 * Keeps its text in the two-way `term`: each input event writes to it, and a term set by the
 * parent appears in the field. The required placeholder is also the name a screen reader gives it.
 */
import { Component, input, model } from '@angular/core';

import { Typing } from './typing';

/** Over a long list: what is typed narrows it down. */
@Component({
  selector: 'app-search-field',
  imports: [Typing],
  template: `
    <input
      #field
      class="entry"
      type="search"
      autocomplete="off"
      appTyping="text"
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [value]="term()"
      (input)="term.set(field.value)"
    />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap) var(--gap) 0;
    }
  `,
})
export class SearchField {
  readonly term = model('');
  readonly placeholder = input.required<string>();
}
