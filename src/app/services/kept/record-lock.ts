import { LockedRecord } from '../../models/locked-record';
import { HeldRecords, Released } from './held-records';

/**
 * A record that the server keeps from the other devices while somebody works on it here. It is released on every way
 * out, the end of the app included, and never when the server refused it: it is another device's then.
 */
export class RecordLock {
  /** `doubtful`: it was asked for, and nobody knows whose it is. */
  private state: 'free' | 'asked' | 'doubtful' | 'held' = 'free';
  private isOver = false;

  constructor(
    private readonly held: HeldRecords,
    readonly record: LockedRecord,
  ) {}

  get isHeld(): boolean {
    return this.state === 'held';
  }

  /** `load` asks for the record and for its lock; again to read it anew. Who left meanwhile doesn't keep it. */
  async hold<T>(load: () => Promise<T>): Promise<T> {
    const before = this.state;
    if (before !== 'held') this.state = 'asked';
    await this.held.claim(this);
    try {
      const reply = await load();
      this.state = 'held';
      return reply;
    } catch (failure) {
      const answer = this.held.answerIn(failure);
      if (answer?.refused) void this.forget();
      else if (answer && before === 'free')
        this.state = 'free'; // what it has done all the same goes after the next login
      else if (answer || before !== 'held') this.state = 'doubtful';
      throw failure;
    } finally {
      if (this.isOver) void this.release();
    }
  }

  /** Gives what came of it; nothing when there was nothing to release, or it is another device's by now. */
  async release(): Promise<Released | undefined> {
    this.isOver = true;
    if (this.state === 'asked') return undefined; // until that has been answered
    const mayBeOurs = this.state !== 'free';
    this.state = 'free';
    const isLeft = this.held.leave(this);
    return isLeft && mayBeOurs ? this.held.release(this.record) : undefined;
  }

  /** It stays as it is, without a word to the server: on purpose, or because it is another device's. */
  async forget(): Promise<void> {
    this.state = 'free';
    if (this.held.leave(this)) await this.held.strikeOut(this.record);
  }

  /** The server may have given it to another device meanwhile. */
  doubt(): void {
    if (this.isHeld) this.state = 'doubtful';
  }
}
