import { ApiError, isOutage } from './api-error';
import { ApiService } from './api.service';

/** Releases that wait for a connection, by their path. */
const waiting = new Map<string, AbortController>();

/**
 * A record that the server keeps from the other devices while somebody works on it here. It is released on every way
 * out, the end of the app included, and never when the server refused it: it is another device's then.
 */
export class RecordLock {
  private isHeld = false;
  private isOver = false;
  /** It was asked for and nobody answered: the server may keep it for this device all the same. */
  private unanswered?: () => Promise<unknown>;

  constructor(
    private readonly api: ApiService,
    private readonly path: string,
    private readonly body: object = {},
  ) {}

  /** `load` asks for the record and for its lock; again to read it anew. Who left meanwhile doesn't keep it. */
  async hold<T>(load: () => Promise<T>): Promise<T> {
    this.unanswered = undefined;
    const left = waiting.get(this.path);
    left?.abort(); // or it would be released while somebody works on it again
    const record = await load().catch((failure: unknown) => {
      if (failure instanceof ApiError && failure.refused) {
        this.forget();
      } else {
        this.unanswered = load;
        if (left) this.releaseLater();
      }
      throw failure;
    });
    waiting.delete(this.path);
    if (!this.isHeld) addEventListener('pagehide', this.releaseAtEnd);
    this.isHeld = true;
    if (this.isOver) void this.release();
    return record;
  }

  /** Gives what the server says to that; nothing when there is nothing to release or it failed. */
  async release(): Promise<unknown> {
    this.isOver = true;
    const { unanswered } = this;
    // Only who is given it may release it: it could be another device's.
    if (unanswered) await this.hold(unanswered).catch(() => (this.unanswered = undefined));
    if (!this.forget()) return undefined;
    return this.api.post(this.path, this.body).catch((failure: unknown) => {
      if (isOutage(failure)) this.releaseLater();
    });
  }

  /** Who leaves a record in the cellar, where there is no connection, doesn't keep it from the others for good. */
  private releaseLater(): void {
    const release = new AbortController();
    waiting.set(this.path, release);
    const send = () => {
      waiting.delete(this.path);
      void this.api.post(this.path, this.body).catch(() => undefined);
    };
    addEventListener('online', send, { once: true, signal: release.signal });
  }

  /** The server has released it itself. */
  forget(): boolean {
    const wasHeld = this.isHeld;
    this.isHeld = false;
    removeEventListener('pagehide', this.releaseAtEnd);
    return wasHeld;
  }

  private readonly releaseAtEnd = (): void => {
    if (this.forget()) this.api.postAtEnd(this.path, this.body);
  };
}
