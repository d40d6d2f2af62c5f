import { ApiError, isOutage } from '../server/api-error';
import { ApiService } from '../server/api.service';

/** Calls off a release that waits for a connection, by its path: somebody works on the record again. */
const waiting = new Map<string, AbortController>();
/** Milliseconds after which a release is tried again: a server may be away while the device's network stays. */
const AGAIN_AFTER = 30_000;
/** Releases under way, by their path: who asks for the record before they are answered would lose it to them. */
const releasing = new Map<string, Promise<Released>>();

/** What became of a release: what the server says to it, if anything, or why nobody heard it. */
export interface Released {
  reply?: string;
  failure?: unknown;
}

/**
 * A record that the server keeps from the other devices while somebody works on it here. It is released on every way
 * out, the end of the app included, and never when the server refused it: it is another device's then.
 */
export class RecordLock {
  /** `unknown`: it was asked for, or released, and nobody answered. */
  private state: 'free' | 'asked' | 'held' | 'unknown' = 'free';
  private isOver = false;
  private load?: () => Promise<unknown>;

  constructor(
    private readonly api: ApiService,
    private readonly path: string,
    private readonly body: object = {},
    private readonly method: 'POST' | 'PUT' = 'POST',
  ) {}

  /** `load` asks for the record and for its lock; again to read it anew. Who left meanwhile doesn't keep it. */
  async hold<T>(load: () => Promise<T>): Promise<T> {
    this.load = load;
    if (this.state !== 'held') this.state = 'asked';
    const release = releasing.get(this.path);
    if (release) await release;
    waiting.get(this.path)?.abort();
    try {
      const record = await load();
      addEventListener('pagehide', this.releaseAtEnd);
      this.state = 'held';
      return record;
    } catch (failure) {
      if (failure instanceof ApiError && failure.refused) this.forget();
      else if (this.state === 'asked') this.state = 'unknown';
      throw failure;
    } finally {
      if (this.isOver) void this.release();
    }
  }

  /** Nothing is given when there was nothing to release. */
  async release(): Promise<Released | undefined> {
    this.isOver = true;
    const { load, state } = this;
    if (state === 'free' || state === 'asked') return undefined;
    this.forget();
    const release = this.send(state === 'unknown' ? load : undefined);
    releasing.set(this.path, release);
    const released = await release;
    if (releasing.get(this.path) === release) releasing.delete(this.path);
    return released;
  }

  /** Only who is given it may release it: it could be another device's. `load` asks for it where nobody knows. */
  private async send(load?: () => Promise<unknown>): Promise<Released> {
    try {
      await load?.();
      const reply = await (this.method === 'PUT'
        ? this.api.put<unknown>(this.path, this.body)
        : this.api.post<unknown>(this.path, this.body));
      return typeof reply === 'string' && reply ? { reply } : {};
    } catch (failure) {
      if (isOutage(failure)) this.releaseLater();
      return { failure };
    }
  }

  /** It is nobody's here, without a word to the server. */
  forget(): void {
    this.state = 'free';
    removeEventListener('pagehide', this.releaseAtEnd);
  }

  /** Who leaves a record in the cellar, where there is no connection, doesn't keep it from the others for good. */
  private releaseLater(): void {
    this.state = 'unknown';
    const wait = new AbortController();
    waiting.set(this.path, wait);
    const again = () => {
      wait.abort();
      void this.release();
    };
    const timer = setTimeout(again, AGAIN_AFTER);
    wait.signal.addEventListener('abort', () => clearTimeout(timer));
    addEventListener('online', again, { signal: wait.signal });
  }

  private readonly releaseAtEnd = (): void => {
    this.forget();
    this.api.sendAtEnd(this.method, this.path, this.body);
  };
}
