import { Directive, inject, input } from '@angular/core';

import { KeyboardService } from '../../services/screen/keyboard.service';
import { ScanIntoField } from './scan-into-field';

/**
 * A field that is typed into: it opens the on-screen keyboard and keeps its keys from the barcode reader,
 * which listens to the whole window.
 */
@Directive({
  selector: '[appTyping]',
  hostDirectives: [{ directive: ScanIntoField, outputs: ['scanned'] }],
  host: {
    '(focusin)': 'show($event)',
    '(focusout)': 'hide()',
    '(keypress)': '$event.stopPropagation()',
  },
})
export class Typing {
  private readonly keyboard = inject(KeyboardService);

  readonly appTyping = input.required<'text' | 'numeric'>();
  /** Whether the first key of the on-screen keyboard replaces the field's text. */
  readonly typingClears = input(true);

  protected show({ target }: FocusEvent): void {
    const field = target as HTMLElement;
    if (field.inputMode === 'none') return; // its keys wait for a tap, as a phone's do
    this.keyboard.keyboardData.next({
      target: field,
      numeric: this.appTyping() === 'numeric',
      clear: this.typingClears(),
    });
  }

  protected hide(): void {
    this.keyboard.keyboardData.next({});
  }
}
