import { DestroyRef, Directive, inject, output, signal } from '@angular/core';

import { HelperService } from '../../services/screen/helper.service';
import { Messages } from '../../services/screen/messages';
import { inFront } from '../frame/in-front';
import { isPressedByEnter, isTypedIntoField } from './key-target';
import { QUANTITY, SCANNER } from './stray-scans';

/** Fewer keys may be a quick hand's. */
const SHORTEST_SCAN = 8;
const READERS: HTMLElement[] = [];
/**
 * Who took the last key of a code, and when: a scan is not torn by a dialog that opens meanwhile. Of one that has gone
 * with its dialog, what it had taken is left.
 */
const scan: { reader?: ScannerKeys; lastKey: number; left: string } = { lastKey: -Infinity, left: '' };

/**
 * Collects the codes that a hand scanner types and closes with Enter. It listens to the whole window, so that
 * nothing needs the focus; what is typed into a field stays in the field.
 */
@Directive({
  host: {
    '(window:keydown)': 'handleKeyDown($event)',
    '(window:keypress)': 'handleKeyboardEvent($event)',
  },
})
export class ScannerKeys {
  private readonly helper = inject(HelperService);
  private readonly messages = inject(Messages);
  private readonly isInFront = inFront(READERS);

  readonly barcode = output<string>();

  /** What has been typed since the last Enter. */
  readonly barCodeInput = signal('');
  /** Where in it the keys began that come at a scanner's pace. */
  private begin = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      if (scan.reader === this) Object.assign(scan, { reader: undefined, left: this.barCodeInput() });
    });
  }

  /** Within a code these keys must not press a button or scroll the page, which begins before their keypress. */
  protected handleKeyDown(event: KeyboardEvent): void {
    if (this.barCodeInput() && ['Backspace', 'Enter', ' '].includes(event.key)) {
      this.handleKeyboardEvent(event);
    }
  }

  protected handleKeyboardEvent(event: KeyboardEvent): void {
    if (isTypedIntoField(event)) return;
    const isGoingOn = event.timeStamp - scan.lastKey < SCANNER;
    if (isGoingOn && scan.reader ? scan.reader !== this : !this.isInFront()) {
      this.barCodeInput.set(''); // what was typed here before is no part of the next code
      return;
    }
    if (isGoingOn && !scan.reader) this.barCodeInput.set(scan.left);
    const code = this.barCodeInput();
    if (!code && (event.key === ' ' || (event.key === 'Enter' && isPressedByEnter(event)))) return;

    if (!isGoingOn && code.length - this.begin <= QUANTITY) this.begin = code.length;

    event.preventDefault();
    Object.assign(scan, { reader: this, lastKey: event.key === 'Enter' ? -Infinity : event.timeStamp });
    if (event.key === 'Enter') {
      this.barCodeInput.set('');
      // A number that was meant for a field, which had gone, is no part of what is read next.
      const scanned = code.slice(this.begin);
      if (code) this.read(scanned.length >= SHORTEST_SCAN ? scanned : code);
      else if (!event.repeat) this.inexistentBarcodeError();
    } else if (event.key === 'Backspace') {
      this.barCodeInput.set(code.slice(0, -1));
    } else if (event.key !== ' ') {
      this.barCodeInput.set(code + event.key);
    }
  }

  private read(code: string): void {
    this.messages.clearRead();
    this.barcode.emit(code);
  }

  private inexistentBarcodeError(): void {
    this.helper.playBeep();
    this.helper.displayToast('E:INEXISTENT_BARCODE', { duration: 2000, closable: false });
  }
}
