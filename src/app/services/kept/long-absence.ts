import { inject, Injectable } from '@angular/core';
import { distinctUntilChanged, filter, fromEvent, interval, map, merge, Observable } from 'rxjs';

import { AppWindow } from '../../platform/app-window';
import { Overlays } from '../screen/overlays';
import { Connection } from '../server/connection';

/** Milliseconds after which the office may have noticed that nobody uses this device: five minutes. */
const SOME_TIME = 5 * 60 * 1000;
/** Milliseconds after which nobody goes on here without a look at what others have done: an hour. */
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

  /** It has become long, on a device that is awake. */
  readonly begin: Observable<unknown> = interval(LOOK_EVERY).pipe(
    filter(() => document.visibilityState !== 'visible' && this.isLong),
    map(() => this.seen),
    distinctUntilChanged(),
  );

  /** Somebody takes the device up again after some time; whether that was long. */
  readonly end: Observable<boolean> = merge(
    interval(LOOK_EVERY),
    fromEvent(document, 'visibilitychange'),
    ...['focus', 'pointerdown', 'keydown'].map((name) => fromEvent(window, name, { capture: true })),
  ).pipe(
    filter(() => document.visibilityState === 'visible'),
    map(() => {
      const lasted = Date.now() - this.seen;
      this.seen = Date.now();
      return lasted;
    }),
    filter((lasted) => lasted >= SOME_TIME),
    map((lasted) => lasted >= LONG),
  );

  /** Begins the app anew, unless nothing `needs` that any more. Where no server can be had soon, people go on as they were. */
  async startAnew(needs: () => boolean): Promise<void> {
    const end = Date.now() + PATIENCE;
    await this.overlays.loading('STARTING_APP', async () => {
      while (needs() && Date.now() < end) {
        if (await this.isServerThere(end)) await this.appWindow.restart();
        await pause(AGAIN_AFTER);
      }
    });
  }

  private isServerThere(end: number): Promise<boolean> {
    return Promise.race([this.connection.isThere(), pause(end - Date.now()).then(() => false)]);
  }
}

const pause = (duration: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, duration));
