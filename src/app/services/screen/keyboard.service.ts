import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** What an input asks of the on-screen keyboard. */
export interface KeyboardRequest {
  /** The input that got the focus; none hides the keyboard. */
  target?: HTMLElement;
  numeric?: boolean;
  /** False keeps the input's text; otherwise the first key replaces it. */
  clear?: boolean;
}

/** Carries the requests of inputs to the on-screen keyboard. */
@Injectable({ providedIn: 'root' })
export class KeyboardService {
  /** What fields ask. */
  readonly keyboardData = new Subject<KeyboardRequest>();
  /** The same, once the root knows whether a dialog is open; keyboards listen here. */
  readonly checkModalOpened = new Subject<KeyboardRequest>();
}
