import { inject, Injectable } from '@angular/core';
import { distinctUntilChanged, filter, fromEvent, interval, map, merge, Observable } from 'rxjs';

import { pause } from '../../domain/pause';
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

  /**
   * Begins the app anew, unless nothing `needs` that any more. Where the network wakes later than people, they go on until
   * then, and may still end what they have begun in a dialog.
   */
  async startAnew(needs: () => boolean): Promise<void> {
    let isCovered = true;
    const begin = async () => {
      while (needs()) {
        const isFree = isCovered || !this.overlays.depth();
        if (isFree && (await this.connection.isThere())) await this.appWindow.restart();
        await pause(AGAIN_AFTER);
      }
    };
    await this.overlays.loading('STARTING_APP', () => Promise.race([begin(), pause(PATIENCE)]));
    isCovered = false;
  }
}
