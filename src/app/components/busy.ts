import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { fromEvent, merge } from 'rxjs';

import { Overlays } from '../services/overlays';

/** A part of the screen that takes no taps for so many milliseconds. */
interface Shield {
  clipPath: string;
  duration: number;
}

/** Nobody chooses that fast on a page that has just come. */
const NEW_PAGE: Shield = { clipPath: 'none', duration: 350 };
/** A dialog comes or goes under the finger, whose next tap lands close by; elsewhere people may go on at once. */
const underFinger = ({ clientX, clientY }: PointerEvent): Shield => ({
  clipPath: `circle(60px at ${clientX}px ${clientY}px)`,
  duration: 500,
});
const DIALOG_EVENTS = [
  'ionModalWillPresent',
  'ionModalWillDismiss',
  'ionAlertWillPresent',
  'ionAlertWillDismiss',
];
/** Only what came this soon after a tap, in milliseconds, was brought by it. */
const BROUGHT_BY_TAP = 2000;

/**
 * Covers the screen while work is under way; the message shows only when the work takes a moment. It also
 * catches the rest of a double tap, which would choose something on what has just come.
 */
@Component({
  selector: 'app-busy',
  template: `
    @if (message() !== undefined) {
      <div class="cover" role="status">
        <p class="box"><span class="wheel"></span>{{ message() }}</p>
      </div>
    } @else if (shield(); as shield) {
      <div class="cover" [style.clip-path]="shield.clipPath" (pointerdown)="raise(shield)"></div>
    }
  `,
  styleUrl: './busy.scss',
  host: { '(document:pointerdown)': 'lastTap = $event' },
})
export class Busy {
  private readonly overlays = inject(Overlays);
  protected readonly message = computed(() => this.overlays.underWay().at(-1)?.message);

  protected readonly shield = signal<Shield | undefined>(undefined);
  protected lastTap?: PointerEvent;
  private end?: ReturnType<typeof setTimeout>;

  constructor() {
    merge(inject(Router).events, ...DIALOG_EVENTS.map((name) => fromEvent(document, name)))
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        const tap = this.lastTap;
        if (!tap || performance.now() - tap.timeStamp > BROUGHT_BY_TAP) return;
        if (event instanceof NavigationEnd) this.raise(NEW_PAGE);
        else if (event instanceof Event) this.raise(underFinger(tap));
      });
  }

  /** Another tap on it begins its time anew. */
  protected raise(shield: Shield): void {
    clearTimeout(this.end);
    this.shield.set(shield);
    this.end = setTimeout(() => this.shield.set(undefined), shield.duration);
  }
}
