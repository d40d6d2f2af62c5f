import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GuardsCheckEnd, NavigationCancel, NavigationEnd, NavigationError, Router } from '@angular/router';
import { fromEvent, merge } from 'rxjs';

import { Overlays } from '../../services/screen/overlays';
import { StartUp } from '../../services/start/start-up';
import { TextPipe } from '../text.pipe';
import { StartScreen } from './start-screen';

/** A part of the screen that takes no taps for so many milliseconds. */
interface Shield {
  clipPath: string;
  duration: number;
  /** The middle of that part; none for the whole screen. */
  at?: { clientX: number; clientY: number };
}

/** Nobody chooses that fast on a page that has just come. */
const NEW_PAGE: Shield = { clipPath: 'none', duration: 350 };
/** A dialog comes or goes under the finger, whose next tap lands close by; elsewhere people may go on at once. */
const underFinger = ({ clientX, clientY }: PointerEvent): Shield => ({
  clipPath: `circle(${REACH}px at ${clientX}px ${clientY}px)`,
  duration: 500,
  at: { clientX, clientY },
});
const REACH = 60;
const DIALOG_EVENTS = ['Modal', 'Alert', 'ActionSheet'].flatMap((kind) => [
  `ion${kind}WillPresent`,
  `ion${kind}WillDismiss`,
]);
/** Only what came this soon after a tap, in milliseconds, was brought by it. */
const BROUGHT_BY_TAP = 2000;

const NAVIGATION_ENDS = [NavigationEnd, NavigationCancel, NavigationError];

/** Whatever can be answered or called off while a page is on its way. */
const ABOVE_PAGES = 'app-busy, ion-action-sheet, ion-alert, ion-modal, dialog';
/** What a tap can be on, as a whole. */
const CONTROLS = 'button, ion-button, ion-item, a';

/**
 * Covers the screen while work is under way or the code of a page still travels; the message shows only when that
 * takes a moment. What was tapped looks pressed until its page is there. It also catches the rest of a double tap,
 * which would choose something on what has just come.
 */
@Component({
  selector: 'app-busy',
  imports: [StartScreen, TextPipe],
  template: `
    @let work = overlays.underWay().at(-1);
    @if (startUp.stage()) {
      <app-start-screen />
    } @else if (work || isPageComing()) {
      <div class="cover">
        <div class="box">
          <span class="wheel"></span>
          <p role="status">{{ work?.message() || ('A:LOADING' | text) }}</p>
          @if (!work) {
            <button type="button" (click)="router.currentNavigation()?.abort()">{{ 'CANCEL' | text }}</button>
          }
        </div>
      </div>
    } @else if (shield(); as shield) {
      <div class="cover" [style.clip-path]="shield.clipPath" (pointerdown)="raise(shield)"></div>
    }
  `,
  styleUrl: './busy.scss',
  host: { '(document:pointerdown)': 'lastTap = $event' },
})
export class Busy {
  protected readonly overlays = inject(Overlays);
  protected readonly router = inject(Router);
  protected readonly startUp = inject(StartUp);

  protected readonly isPageComing = signal(false);
  private pressed?: Element | null;

  protected readonly shield = signal<Shield | undefined>(undefined);
  protected lastTap?: PointerEvent;
  private end?: ReturnType<typeof setTimeout>;

  constructor() {
    fromEvent<MouseEvent>(document, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(this.passOver);
    merge(
      this.router.events,
      fromEvent(document, 'close', { capture: true }), // the camera
      ...DIALOG_EVENTS.map((name) => fromEvent(document, name)),
    )
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        const tap = this.lastTap;
        const isByTap = !!tap && performance.now() - tap.timeStamp < BROUGHT_BY_TAP;
        if (event instanceof GuardsCheckEnd) this.awaitPage(isByTap ? tap.target : null);
        else if (NAVIGATION_ENDS.some((end) => event instanceof end)) this.stopAwaiting();
        if (!isByTap) return;
        if (event instanceof NavigationEnd) this.raise(NEW_PAGE);
        else if (event instanceof Event) this.raise(underFinger(tap));
      });
  }

  /** Where a tap has led on, the next one on the same page comes too late, even before the cover is there. */
  private readonly passOver = (tap: MouseEvent): void => {
    const isOnPage = tap.target instanceof Element && !tap.target.closest(ABOVE_PAGES);
    if (this.isShielded(tap)) tap.preventDefault();
    else if (!this.router.currentNavigation() || !isOnPage) return;
    tap.stopPropagation();
  };

  /** The shield is drawn a moment after it was raised: a busy device may hear of the second tap before that. */
  private isShielded({ clientX, clientY, detail }: MouseEvent): boolean {
    const shield = this.shield();
    if (!shield || !detail) return false; // a key has no place on the screen
    const { at } = shield;
    return !at || Math.hypot(at.clientX - clientX, at.clientY - clientY) < REACH;
  }

  private awaitPage(tapped: EventTarget | null): void {
    this.isPageComing.set(true);
    this.pressed = tapped instanceof Element ? tapped.closest(CONTROLS) : undefined;
    this.pressed?.classList.add('pressed');
  }

  private stopAwaiting(): void {
    this.isPageComing.set(false);
    this.pressed?.classList.remove('pressed');
  }

  /** Another tap on it begins its time anew. */
  protected raise(shield: Shield): void {
    clearTimeout(this.end);
    this.shield.set(shield);
    this.end = setTimeout(() => this.shield.set(undefined), shield.duration);
  }
}
