import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

import { Overlays } from '../services/overlays';

/** How long after a tap another one at the same place belongs to it, in milliseconds. */
const DOUBLE_TAP = 350;

/**
 * Covers the screen while work is under way; the message shows only when the work takes a moment. It also
 * catches the second half of a double tap, which would choose something on the page that has just come.
 */
@Component({
  selector: 'app-busy',
  template: `
    @if (message() !== undefined) {
      <div class="cover" role="status">
        <p class="box"><span class="wheel"></span>{{ message() }}</p>
      </div>
    } @else if (isSettling()) {
      <div class="cover"></div>
    }
  `,
  styleUrl: './busy.scss',
  host: { '(document:pointerdown)': 'lastTap = $event.timeStamp' },
})
export class Busy {
  private readonly overlays = inject(Overlays);
  protected readonly message = computed(() => this.overlays.underWay().at(-1)?.message);

  protected lastTap = -DOUBLE_TAP;
  protected readonly isSettling = signal(false);

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationEnd) this.settle(this.lastTap + DOUBLE_TAP - performance.now());
      });
  }

  private settle(remaining: number): void {
    if (remaining <= 0) return;
    this.isSettling.set(true);
    setTimeout(() => this.isSettling.set(false), remaining);
  }
}
