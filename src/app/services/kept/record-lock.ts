import { LockedRecord } from '../../models/locked-record';
import { isNoLongerOurs } from '../server/api-error';
import { HeldRecords, Released } from './held-records';

/**
 * A record that the server keeps from the other devices while somebody works on it here. It is released on every way
 * out, the end of the app included, and never when the server refused it: it is another device's then.
 */
export class RecordLock {
  /** The server holds it for this device, as far as its answers tell. */
  private isOurs: 'yes' | 'perhaps' | 'no' = 'no';
  /** Requests for it that are under way. */
  private asked = 0;
  private isOver = false;
  private load: () => Promise<unknown> = () => Promise.resolve();

  constructor(
    private readonly held: HeldRecords,
    readonly record: LockedRecord,
  ) {}

  get isHeld(): boolean {
    return this.isOurs === 'yes';
  }

  /** Nobody may free it meanwhile. */
  get isNeeded(): boolean {
    return this.isHeld || this.asked > 0;
  }

  /**
   * `load` asks for the record and for its lock; again to read it anew. Who left meanwhile doesn't keep it. `again`: what
   * asks for the lock later, where the server holds it already.
   */
  async hold<T>(load: () => Promise<T>, again: () => Promise<unknown> = load): Promise<T> {
    this.load = again;
    this.asked++;
    try {
      await this.held.claim(this);
      const reply = await load();
      this.isOurs = 'yes';
      return reply;
    } catch (failure) {
      if (isNoLongerOurs(failure)) void this.forget();
      else if (this.held.answerIn(failure) || !this.isHeld) this.isOurs = 'perhaps';
      throw failure;
    } finally {
      this.asked--;
      if (this.isOver) void this.release();
    }
  }

  /** Asks for it once more, in case it got lost meanwhile. Fails when another device has it. */
  async holdOn(): Promise<void> {
    if (this.isHeld) await this.hold(this.load);
  }

  /** Gives what came of it; nothing when there was nothing to release, or it is another device's by now. */
  async release(): Promise<Released | undefined> {
    this.isOver = true;
    if (this.asked) return undefined; // the last answer sees to it
    const { isOurs } = this;
    this.isOurs = 'no';
    const isLeft = this.held.leave(this);
    return isLeft && isOurs !== 'no' ? this.held.release(this.record, isOurs === 'yes') : undefined;
  }

  /** It stays when this is left, without a word to the server: until then somebody works on it here. */
  async keep(): Promise<void> {
    this.isOurs = 'no';
    await this.held.strikeOut(this.record, this);
  }

  /** The same, and nobody works on it with the server any more; or it is another device's. */
  async forget(): Promise<void> {
    this.isOurs = 'no';
    if (this.held.leave(this)) await this.held.strikeOut(this.record);
  }

  /** The server may have given it to another device meanwhile. */
  doubt(): void {
    if (this.isHeld) this.isOurs = 'perhaps';
  }
}
