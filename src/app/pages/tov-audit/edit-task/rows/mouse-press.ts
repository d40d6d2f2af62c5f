import { Injectable } from '@angular/core';

/** Keeps what is being pressed under the pointer: rows that would grow wait until it is let go. */
@Injectable({ providedIn: 'root' })
export class MousePress {
  private isDown = false;

  constructor() {
    addEventListener('mousedown', () => (this.isDown = true), true);
    addEventListener('mouseup', () => (this.isDown = false), true);
  }

  /** At once when nothing is pressed. */
  afterwards(work: () => void): void {
    if (this.isDown) addEventListener('mouseup', work, { once: true });
    else work();
  }
}
