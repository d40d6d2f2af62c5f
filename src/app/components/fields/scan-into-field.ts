import { Directive, ElementRef, inject, output } from '@angular/core';

import { QUANTITY, SCANNER } from '../barcode-reader/stray-scans';
import { AmountField } from './amount-field';

/** Milliseconds for each key of a code: a hand that types a long number needs more. */
const PACE = 70;
/** After so many without a key something new begins; after a quantity much sooner. */
const PAUSE = 250;
const SHORTEST_CODE = 8;
/** Begins with the number of an article: the label of a box. */
const LABEL = /^01\d{14}/;

/**
 * Somebody types a weight and reads the next label, the finger hardly off the field: the field keeps what it said, and
 * the code goes to the barcode reader. A short code in a field for text stays there, as a supplier's lot may have one.
 */
@Directive({ host: { '(keydown)': 'hear($event)' } })
export class ScanIntoField {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly isAmount = !!inject(AmountField, { self: true, optional: true });

  /** A code has gone through the field, which says again what it said: when the first key of it came. */
  readonly scanned = output<number>();

  private code = '';
  /** What the field said before the code, and what of it the next key would have replaced. */
  private text = '';
  private selected: readonly [from: number | null, to: number | null] = [0, 0];
  private begin = 0;
  private lastKey = -PAUSE;

  protected hear(event: KeyboardEvent): void {
    if (event.timeStamp - this.lastKey > (this.code.length > QUANTITY ? PAUSE : SCANNER)) {
      this.code = '';
      this.text = this.field.value;
      this.selected = [this.field.selectionStart, this.field.selectionEnd];
      this.begin = event.timeStamp;
    }
    this.lastKey = event.timeStamp;
    if (event.key.length === 1) this.code += event.key;
    const isScanned = event.timeStamp - this.begin < this.code.length * PACE;
    if (event.key !== 'Enter' || !isScanned || !this.isForReader()) return;

    event.preventDefault();
    event.stopImmediatePropagation(); // its Enter accepts nothing
    this.field.value = this.text;
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
    this.field.setSelectionRange(...this.selected); // or a 5 typed over a 3 would make it 35
    this.scanned.emit(this.begin);
    for (const key of [...this.code, 'Enter']) {
      document.body.dispatchEvent(new KeyboardEvent('keypress', { key, bubbles: true }));
    }
    this.lastKey = -PAUSE; // the next code may follow at once
  }

  private isForReader(): boolean {
    return this.isAmount ? this.code.length >= SHORTEST_CODE : LABEL.test(this.code);
  }
}
