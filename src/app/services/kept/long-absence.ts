import { inject, Injectable } from '@angular/core';
import { filter, fromEvent, interval, merge, Observable } from 'rxjs';

import { AppWindow } from '../../platform/app-window';
import { Overlays } from '../screen/overlays';
import { Connection } from '../server/connection';

/** Milliseconds after which the server may have given to others what this device held: an hour. */
const LONG = 60 * 60 * 1000;
const LOOK_EVERY = 30_000;
/** Milliseconds between two tries to begin anew. */
const AGAIN_AFTER = 3000;
/** For so many milliseconds people wait for a network that wakes with the device. */
const PATIENCE = 10_000;

/**
 * Notices that nobody can have used the app for long. A device that sleeps runs no timers, and not every one says that it
 * was out of sight: the clock tells, as soon as anything happens.
 */
@Injectable({ providedIn: 'root' })
export class LongAbsence {
  private readonly appWindow = inject(AppWindow);
  private readonly connection = inject(Connection);
  private readonly overlays = inject(Overlays);

  private seen = Date.now();

  get isLong(): boolean {
    return Date.now() - this.seen >= LONG;
  }

  /** Somebody takes the device up again. */
  readonly end: Observable<unknown> = merge(
    interval(LOOK_EVERY),
    fromEvent(document, 'visibilitychange'),
    ...['focus', 'pointerdown', 'keydown'].map((name) => fromEvent(window, name, { capture: true })),
  ).pipe(
    filter(() => document.visibilityState === 'visible'),
    filter(() => {
      const { isLong } = this;
      this.seen = Date.now();
      return isLong;
    }),
  );

  /** Begins the app anew, unless nothing `needs` that any more by the time there is a server: without one people go on. */
  async startAnew(needs: () => boolean): Promise<void> {
    const begin = async () => {
      while (needs()) {
        if (await this.connection.isThere()) await this.appWindow.restart();
        await pause(AGAIN_AFTER);
      }
    };
    await this.overlays.loading('STARTING_APP', () => Promise.race([begin(), pause(PATIENCE)]));
  }
}

const pause = (duration: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, duration));
