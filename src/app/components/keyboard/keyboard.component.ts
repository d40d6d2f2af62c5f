/*
 * Shows the on-screen keys for the field that `KeyboardService` names, where `AppWindow` says they
 * are needed. The constructor joins those requests with whether a pointer is down and writes the
 * outcome to `request`; the template draws the keys while that holds a target. All instances hand
 * the same `KEYBOARDS` array to `inFront`, whose answer decides which of them takes a target.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, EMPTY, fromEvent, map, merge, NEVER, of, startWith, switchMap, timer } from 'rxjs';

import { AppWindow } from '../../platform/app-window';
import { fetched } from '../../services/fetched';
import { KeyboardRequest, KeyboardService } from '../../services/screen/keyboard.service';
import { inFront } from '../frame/in-front';

const KEYBOARDS: HTMLElement[] = [];
const KEYS = fetched(() => import('./keyboard-keys')).pipe(map((file) => file.KeyboardKeys));

/**
 * The keys on the screen, on hosts that have none of their own. They come with the focus of a field. A dialog
 * has its own, after its footer.
 */
@Component({
  selector: 'app-keyboard',
  imports: [NgComponentOutlet],
  template: `
    @if (request().target; as target) {
      <ng-container
        [ngComponentOutlet]="keys()"
        [ngComponentOutletInputs]="{
          target,
          numeric: !!request().numeric,
          clear: request().clear ?? true,
        }"
      />
    }
  `,
  styles: `
    .ion-page > app-keyboard {
      order: 1; /* as the kit's footer */
    }
    /* Room for the keys and for what is typed into. */
    ion-modal:not(.modal-fullscreen):has(app-keyboard.needed) {
      --width: min(100%, 960px);
      --height: 100%;
    }
  `,
  encapsulation: ViewEncapsulation.None,
  host: { '[class.needed]': 'isNeeded' },
})
export class KeyboardComponent {
  protected readonly isNeeded = inject(AppWindow).needsKeyboard;
  protected readonly request = signal<KeyboardRequest>({});
  /**
   * Null until the import has arrived, and for good where no keys are needed, as `EMPTY` never
   * emits; the outlet draws nothing for null.
   */
  protected readonly keys = toSignal(this.isNeeded ? KEYS : EMPTY, { initialValue: null });

  constructor() {
    if (!this.isNeeded) return;
    const isInFront = inFront(KEYBOARDS);
    // `combineLatest` waits for both sources, so without the first `false` no request would pass
    // before the first touch.
    const isPressed = merge(
      fromEvent(document, 'pointerdown').pipe(map(() => true)),
      fromEvent(document, 'pointerup').pipe(map(() => false)),
      fromEvent(document, 'pointercancel').pipe(map(() => false)),
    ).pipe(startWith(false));
    // `switchMap` drops a waiting timer: a field focused within 50 ms of leaving another keeps the
    // keys up. Lifting the pointer starts the wait anew.
    combineLatest([inject(KeyboardService).checkModalOpened, isPressed])
      .pipe(
        switchMap(([request, isPressed]) => {
          if (request.target) return of(isInFront() ? request : {});
          // Leaving moves the page: not under a press, which would miss its button, nor between two fields.
          return isPressed ? NEVER : timer(50).pipe(map(() => request));
        }),
        takeUntilDestroyed(),
      )
      .subscribe((request) => this.request.set(request));
  }
}
