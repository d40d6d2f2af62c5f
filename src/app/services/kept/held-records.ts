import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { first, fromEvent, race, Subject, Subscription, timer } from 'rxjs';

import { LockedRecord } from '../../models/locked-record';
import { DONE, HelperService } from '../screen/helper.service';
import { ApiError } from '../server/api-error';
import { DeviceStore, ENTRY } from './device-store';
import { LockRequests } from './lock-requests';
import { LongAbsence } from './long-absence';
import type { RecordLock } from './record-lock';

/** Milliseconds after which a release is tried again: a server may be away while the device's network stays. */
const AGAIN_AFTER = 30_000;

/** What became of a release: what the server says to it, if anything, or why it failed. */
export interface Released {
  reply?: string;
  failure?: Error;
}

/**
 * The records that the server may hold for this device. Each is written down before it is asked for, until the server has
 * let go of it: what a crash leaves, or a login that ended, is freed after the next login. A release may take a record
 * from whoever has it, so it is asked for first: another device keeps what it has by now.
 */
@Injectable({ providedIn: 'root' })
export class HeldRecords {
  private readonly absence = inject(LongAbsence);
  private readonly helper = inject(HelperService);
  private readonly requests = inject(LockRequests);
  private readonly store = inject(DeviceStore);

  /** Who works on a record here, by the path that frees it, as all that follows. */
  private readonly holders = new Map<string, RecordLock>();
  private readonly releases = new Map<string, Promise<Released | undefined>>();
  /** Releases on their way: who asks for the record before they are answered would lose it to them. */
  private readonly sent = new Map<string, Promise<unknown>>();
  /** Releases that nobody answered, until the next try. */
  private readonly waiting = new Map<string, Subscription>();

  /** The server has let go of one: whoever lists them has read it too early. */
  readonly freed = new Subject<void>();

  constructor() {
    fromEvent(window, 'pagehide')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.freeAtEnd());
    this.absence.end.pipe(takeUntilDestroyed()).subscribe(() => this.startAnew());
  }

  /** Somebody works on it from now on: whatever was to free it is called off. */
  async claim(lock: RecordLock): Promise<void> {
    const { record } = lock;
    const { path } = record.free;
    this.holders.set(path, lock);
    this.waiting.get(path)?.unsubscribe();
    this.helper.closeMessages(path);
    await this.write(path, record);
    await this.sent.get(path);
  }

  /** False when somebody else works on it here by now. */
  leave(lock: RecordLock): boolean {
    const { path } = lock.record.free;
    return this.holders.get(path) === lock && this.holders.delete(path);
  }

  answerIn(failure: unknown): ApiError | undefined {
    return this.requests.answerIn(failure);
  }

  /** There is nothing to free. */
  async strikeOut({ free: { path } }: LockedRecord): Promise<void> {
    if (!this.holders.has(path)) await this.write(path);
  }

  /** People read what stays locked, and can try again wherever they are by then. */
  async release(record: LockedRecord): Promise<Released | undefined> {
    const released = await this.free(record);
    const error = this.answerIn(released?.failure);
    if (error) {
      this.helper.playBeep();
      this.helper.displayToast(['E:RECORD_STAYS_LOCKED', { record: record.name, error }], {
        topic: record.free.path,
        action: { text: 'TRY_AGAIN', run: () => void this.tryAgain(record) },
      });
    }
    return released;
  }

  /** After a login: all that nobody works on here, without a word. */
  async freeLeftOver(): Promise<void> {
    const written = await this.store.get(ENTRY.HELD_RECORDS).catch(() => undefined);
    const left = Object.values(written ?? {}).filter(({ free }) => !this.holders.has(free.path));
    await Promise.all(left.map((record) => this.free(asLeft(record))));
  }

  private async tryAgain(record: LockedRecord): Promise<void> {
    const { failure } = (await this.release(record)) ?? {};
    if (!failure) this.helper.displayToast(['RECORD_FREED', { record: record.name }], DONE);
    else if (!this.answerIn(failure)) this.helper.displayToast(failure);
  }

  private free(record: LockedRecord): Promise<Released | undefined> {
    const { path } = record.free;
    this.waiting.get(path)?.unsubscribe();
    const release =
      this.releases.get(path) ?? this.tryToFree(record).finally(() => this.releases.delete(path));
    this.releases.set(path, release);
    return release;
  }

  /** Nothing is given when there was nothing to free. */
  private async tryToFree(record: LockedRecord): Promise<Released | undefined> {
    const { path } = record.free;
    try {
      if (!(await this.requests.isOurs(record))) return void (await this.strikeOut(record));
      if (this.holders.has(path)) return undefined;
      const release = this.requests.free(record);
      this.sent.set(
        path,
        release.catch(() => undefined),
      );
      const reply = await release;
      await this.strikeOut(record);
      this.helper.closeMessages(path);
      this.freed.next();
      return { reply };
    } catch (failure) {
      if (this.holders.has(path)) return undefined;
      const isSilence = !this.answerIn(failure) && !this.requests.lacksLogin(failure);
      if (isSilence) this.freeLater(record);
      return { failure: failure as Error };
    } finally {
      this.sent.delete(path);
    }
  }

  /** Who leaves a record in the cellar, where there is no connection, doesn't keep it from the others for good. */
  private freeLater(record: LockedRecord): void {
    const again = race(timer(AGAIN_AFTER), fromEvent(window, 'online')).pipe(first());
    this.waiting.set(
      record.free.path,
      again.subscribe(() => void this.release(record)),
    );
  }

  /** Nothing can be asked any more: what may be another device's by now is left to the next start. */
  private freeAtEnd(): void {
    const { isLong } = this.absence;
    for (const { isHeld, record } of this.holders.values())
      if (!record.ask || (isHeld && !isLong)) this.requests.freeAtEnd(record);
    this.holders.clear();
  }

  /** The server may have given them to others, who have worked on them since: what was kept here is offered again. */
  private startAnew(): void {
    for (const lock of this.holders.values()) lock.doubt();
    if (this.holders.size) void this.absence.startAnew(() => this.holders.size > 0);
  }

  /** Without a record it is struck out. A full device holds nobody back. */
  private async write(path: string, record?: LockedRecord): Promise<void> {
    const change = (stored: Record<string, LockedRecord> = {}) => {
      const others = Object.entries(stored).filter(([other]) => other !== path);
      return Object.fromEntries(record ? [...others, [path, record]] : others);
    };
    await this.store.update(ENTRY.HELD_RECORDS, change).catch(() => undefined);
  }
}

const asLeft = ({ free, ...record }: LockedRecord): LockedRecord => ({
  ...record,
  free: { ...free, body: free.laterBody ?? free.body },
});
