import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { first, fromEvent, race, Subject, Subscription, timer } from 'rxjs';

import { fewNames } from '../../domain/few-names';
import { pause } from '../../domain/pause';
import { LockedRecord } from '../../models/locked-record';
import { DONE, HelperService } from '../screen/helper.service';
import { ApiError, isNoLongerOurs } from '../server/api-error';
import { DeviceStore, ENTRY } from './device-store';
import { LockRequests } from './lock-requests';
import { LongAbsence } from './long-absence';
import type { RecordLock } from './record-lock';
import { ON_ITS_WAY } from './send-once';

/** Milliseconds after which a release is tried again: a server may be away while the device's network stays. */
const AGAIN_AFTER = 30_000;
/** For so many milliseconds people wait for a release before they open its record. */
const PATIENCE = 3000;
/** Within so many milliseconds a slow server has got round to what was sent at the end of the app. */
const LATE = 10_000;
/** What the server hasn't given back for so many milliseconds is another device's. */
const A_DAY = 24 * 60 * 60 * 1000;

/** One message names all that stay locked. */
const TOPIC = 'locks';

/** What became of a release: what the server says to it, if anything, or why it failed. */
export interface Released {
  reply?: string;
  failure?: Error;
  /** It may be another device's by now. */
  isDoubtful?: boolean;
}

/**
 * The records that the server may hold for this device. Each is written down before it is asked for, until the server has
 * let go of it: what a crash leaves, or a login that ended, is freed with the next menu. A release may take a record from
 * whoever has it, so it is asked for first: another device keeps what it has by now.
 */
@Injectable({ providedIn: 'root' })
export class HeldRecords {
  private readonly absence = inject(LongAbsence);
  private readonly helper = inject(HelperService);
  private readonly requests = inject(LockRequests);
  private readonly store = inject(DeviceStore);

  /** Who works on a record here, by the path that frees it, as all that follows. */
  private readonly holders = new Map<string, RecordLock>();
  private readonly releases = new Map<string, { record: LockedRecord; end: Promise<Released | undefined> }>();
  /** What people have left and the server can't let go of. */
  private readonly stuck = new Map<string, LockedRecord>();
  /** To be written with the next turn; none is struck out. */
  private readonly unwritten = new Map<string, LockedRecord | undefined>();
  private nextWrite?: Promise<void>;
  /** The next looks at what is left over, by their delay. */
  private readonly planned = new Map<number, Subscription>();

  /** Those that an earlier run of the app has left: a release that it sent at its end may still be on its way. */
  private readonly leftBefore = this.read().then((written) => new Set(Object.keys(written)));

  /** The server has let go of one: whoever lists them has read it too early. */
  readonly freed = new Subject<void>();

  constructor() {
    fromEvent(window, 'pagehide')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.freeAtEnd());
    this.absence.begin.pipe(takeUntilDestroyed()).subscribe(() => this.giveUp());
    this.absence.end.pipe(takeUntilDestroyed()).subscribe((wasLong) => {
      if (wasLong) this.startAnew();
      else for (const lock of this.holders.values()) this.holdOn(lock);
    });
  }

  /** Somebody works on it from now on: a release under way ends first, or takes it from them for a moment. */
  async claim(lock: RecordLock): Promise<void> {
    const { path } = lock.record.free;
    this.holders.set(path, lock);
    this.takeBack(path);
    await this.write(path, { ...lock.record, at: Date.now() });
    const release = this.releases.get(path)?.end;
    if (release) {
      const isSlow = await Promise.race([release.then(() => false), pause(PATIENCE).then(() => true)]);
      if (isSlow) void release.then(() => this.holdOn(lock));
    }
    if ((await this.leftBefore).delete(path)) timer(LATE).subscribe(() => this.holdOn(lock));
  }

  /** A release under way may take it from whoever has claimed it meanwhile. */
  isBeingFreed({ free }: LockedRecord): boolean {
    return this.releases.has(free.path);
  }

  /** False when somebody else works on it here by now. */
  leave(lock: RecordLock): boolean {
    const { path } = lock.record.free;
    return this.holders.get(path) === lock && this.holders.delete(path);
  }

  answerIn(failure: unknown): ApiError | undefined {
    return this.requests.answerIn(failure);
  }

  /** There is nothing to free, unless another than the `holder` has claimed it by now. */
  async strikeOut({ free: { path } }: LockedRecord, holder?: RecordLock): Promise<void> {
    if (this.holders.get(path) === holder) await this.write(path);
  }

  /**
   * People read what stays locked, and can try again wherever they are by then. `isSure`: the server has held it for this
   * device, so that no request for it can still be on its way. Nothing is said of any other.
   */
  async release(record: LockedRecord, isSure = true): Promise<Released | undefined> {
    const released = await this.free(isSure ? { ...record, at: 0 } : { ...record, at: Date.now() });
    if (isSure) this.tellIfStuck(record, released);
    return released;
  }

  private tellIfStuck(record: LockedRecord, { failure, isDoubtful }: Released = {}): void {
    const error = this.answerIn(failure);
    if (!error || isDoubtful) return;
    if (!this.stuck.size) this.helper.playBeep();
    this.stuck.set(record.free.path, record);
    this.helper.displayToast(['E:RECORD_STAYS_LOCKED', { record: namesOf(this.stuck.values()), error }], {
      topic: TOPIC,
      action: { text: 'TRY_AGAIN', run: () => void this.tryAgain() },
    });
  }

  /** It isn't stuck any more. */
  private takeBack(path: string): void {
    if (this.stuck.delete(path) && !this.stuck.size) this.helper.closeMessages(TOPIC);
  }

  /** With each menu: all that nobody works on here. */
  async freeLeftOver(): Promise<void> {
    await Promise.all((await this.leftOver()).map((record) => this.freeAsLeft(record)));
  }

  /** The same for people who wait for it, so many milliseconds at most. Gives the names of what isn't free by then. */
  async freeWithin(patience: number): Promise<string> {
    const locked = new Set(await this.leftOver());
    const freeing = [...locked].map(async (record) => {
      const released = await this.freeAsLeft(record);
      if (!released?.failure) locked.delete(record);
    });
    await Promise.race([Promise.all(freeing), pause(patience)]);
    return namesOf(locked);
  }

  private async leftOver(): Promise<LockedRecord[]> {
    return Object.values(await this.read()).filter(({ free }) => !this.holders.has(free.path));
  }

  /** People read only what the server can't let go of. */
  private async freeAsLeft(record: LockedRecord): Promise<Released | undefined> {
    const underWay = this.releases.get(record.free.path)?.end;
    if (underWay) return underWay;
    const released = await this.free(asLeft(record));
    this.tellIfStuck(record, released);
    return released;
  }

  private async tryAgain(): Promise<void> {
    const records = [...this.stuck.values()];
    this.stuck.clear();
    const released = await Promise.all(records.map((record) => this.release(record)));
    const failed = released.filter((one) => one?.failure);
    const untold = failed.find((one) => one?.isDoubtful || !this.answerIn(one?.failure));
    if (untold?.failure) this.helper.displayToast(untold.failure);
    else if (!failed.length) this.helper.displayToast(['RECORD_FREED', { record: namesOf(records) }], DONE);
  }

  /** One after the other: somebody may have opened it again meanwhile, and left it. */
  private free(record: LockedRecord): Promise<Released | undefined> {
    const { path } = record.free;
    const before = this.releases.get(path)?.end ?? Promise.resolve();
    const end = before.then(() => this.tryToFree(record));
    this.releases.set(path, { record, end });
    void end.then(() => this.releases.get(path)?.end === end && this.releases.delete(path));
    return end;
  }

  /** Nothing is given when there was nothing to free. */
  private async tryToFree(record: LockedRecord): Promise<Released | undefined> {
    const { at = 0, free } = record;
    const isNeeded = () => !!this.holders.get(free.path)?.isNeeded;
    try {
      await this.requests.ask(record);
    } catch (failure) {
      const isElsewhere = isNoLongerOurs(failure);
      const isGivenUp = this.answerIn(failure) && at && Date.now() - at > A_DAY;
      if (isElsewhere || isGivenUp) await this.strikeOut(record);
      else if (!isNeeded()) this.lookLater(failure);
      return isElsewhere ? undefined : { failure: failure as Error, isDoubtful: true };
    }
    if (isNeeded()) return undefined;
    try {
      const reply = await this.requests.free(record);
      // A slow server may get round to an earlier request for it only now.
      if (Date.now() - at < ON_ITS_WAY) this.plan(ON_ITS_WAY);
      else await this.strikeOut(record);
      this.takeBack(free.path);
      this.freed.next();
      return { reply };
    } catch (failure) {
      const isElsewhere = isNoLongerOurs(failure);
      if (isElsewhere) await this.strikeOut(record);
      else this.lookLater(failure);
      // What the server had given to this device is not free for the others either: people read that.
      return { failure: failure as Error, isDoubtful: isElsewhere && at > 0 };
    }
  }

  /** Who leaves a record in the cellar, where there is no connection, doesn't keep it from the others for good. */
  private lookLater(failure: unknown): void {
    if (!this.answerIn(failure) && !this.requests.lacksLogin(failure)) this.plan(AGAIN_AFTER);
  }

  private plan(duration: number): void {
    this.planned.get(duration)?.unsubscribe();
    const look = race(timer(duration), fromEvent(window, 'online')).pipe(first());
    this.planned.set(
      duration,
      look.subscribe(() => void this.freeLeftOver()),
    );
  }

  /** Nothing can be asked any more: what may be another device's by now is left to the next start. */
  private freeAtEnd(): void {
    const { isLong } = this.absence;
    const left = [...this.releases.values()].map(({ record }) => record).filter(({ at }) => !at); // by people, just now
    const held = [...this.holders.values()].filter(({ isHeld }) => isHeld).map(({ record }) => record);
    for (const record of [...left, ...held]) if (!record.ask || !isLong) this.requests.freeAtEnd(record);
    this.holders.clear();
  }

  /** Nobody has worked on them for long: others may. */
  private giveUp(): void {
    for (const lock of [...this.holders.values()].filter(({ isHeld }) => isHeld)) {
      lock.doubt();
      void this.free(lock.record);
    }
  }

  /** The office may have freed it for a colleague, while nobody seemed to work on it: people learn it then. */
  private holdOn(lock: RecordLock): void {
    lock.holdOn().catch((failure: unknown) => {
      const answer = this.answerIn(failure);
      if (answer) this.helper.displayToast(answer);
    });
  }

  /** The server may have given them to others, who have worked on them since: what was kept here is offered again. */
  private startAnew(): void {
    const doubted = [...this.holders.values()];
    for (const lock of doubted) lock.doubt();
    const isOpen = () => doubted.some((lock) => this.holders.get(lock.record.free.path) === lock);
    if (isOpen()) void this.absence.startAnew(isOpen);
  }

  private async read(): Promise<Record<string, LockedRecord>> {
    return (await this.store.get(ENTRY.HELD_RECORDS).catch(() => undefined)) ?? {};
  }

  /** Without a record it is struck out. Many at once are one write. A full device holds nobody back. */
  private write(path: string, record?: LockedRecord): Promise<void> {
    this.unwritten.set(path, record);
    const change = (stored: Record<string, LockedRecord> = {}) => {
      const changed = Object.entries({ ...stored, ...Object.fromEntries(this.unwritten) });
      this.unwritten.clear();
      this.nextWrite = undefined;
      return Object.fromEntries(changed.filter(([, one]) => one)) as Record<string, LockedRecord>;
    };
    return (this.nextWrite ??= this.store.update(ENTRY.HELD_RECORDS, change).catch(() => {
      this.nextWrite = undefined;
    }));
  }
}

const namesOf = (records: Iterable<LockedRecord>): string => fewNames([...records].map(({ name }) => name));

const asLeft = ({ free, ...record }: LockedRecord): LockedRecord => ({
  ...record,
  free: { ...free, body: free.laterBody ?? free.body },
});
