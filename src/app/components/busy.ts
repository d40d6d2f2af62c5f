import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

import { Overlays } from '../services/overlays';

/** A page that a tap has opened takes no other one for this long, in milliseconds: nobody chooses that fast. */
const SETTLING = 350;
/** Only what came this soon after a tap was opened by it. */
const OPENED_BY_TAP = 2000;

/**
 * Covers the screen while work is under way; the message shows only when the work takes a moment. It also
 * catches the rest of a double tap, which would choose something on the page that has just come.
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
  host: { '(document:pointerdown)': 'tap($event)' },
})
export class Busy {
  private readonly overlays = inject(Overlays);
  protected readonly message = computed(() => this.overlays.underWay().at(-1)?.message);

  protected readonly isSettling = signal(false);
  private lastTap = -OPENED_BY_TAP;
  private end?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        const isOpenedByTap = performance.now() - this.lastTap < OPENED_BY_TAP;
        if (event instanceof NavigationEnd && isOpenedByTap) this.settle();
      });
  }

  protected tap({ timeStamp }: PointerEvent): void {
    this.lastTap = timeStamp;
    if (this.isSettling()) this.settle();
  }

  private settle(): void {
    clearTimeout(this.end);
    this.isSettling.set(true);
    this.end = setTimeout(() => this.isSettling.set(false), SETTLING);
  }
}
