import { DestroyRef, ErrorHandler, inject, signal } from '@angular/core';

import { newest } from '../../services/newest';
import { Messages } from '../../services/screen/messages';
import { QueryParams } from '../../services/server/api.service';

interface Change<T> {
  applyTo(entry: T): T;
}

/**
 * A list as the server has it: searched while somebody types, and fetched page by page where it is long. Only the
 * newest request counts. A failure is told, and the list knows of it: it is not empty, and can be tried again.
 */
export class ServerList<T> {
  private readonly errors = inject(ErrorHandler);
  private readonly messages = inject(Messages);

  private readonly found = signal<readonly T[] | undefined>(undefined);
  private readonly loading = signal(false);
  private readonly failed = signal(false);
  private readonly goesOn = signal(false);
  /** Nothing before the first answer, and while nothing is asked for. */
  readonly items = this.found.asReadonly();
  readonly isLoading = this.loading.asReadonly();
  readonly hasFailed = this.failed.asReadonly();
  /** There may be another page. */
  readonly hasMore = this.goesOn.asReadonly();

  private readonly begin = newest();
  private readonly limit: number;
  private readonly typingEnds: number;
  private readonly keeps: boolean;
  private readonly grows: boolean;
  /** What is listed was asked for with this, whatever has been typed since. */
  private query?: QueryParams;
  /** So many have been asked for with it. */
  private asked = 0;
  /** What has come with it; more is listed while an earlier list is renewed. */
  private come: readonly T[] = [];
  /** What was changed here since the last request: its answer may not know of it. */
  private changes: Change<T>[] = [];
  private delay?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly fetch: (query: QueryParams) => Promise<readonly T[]>,
    /** What the filters say at the moment, if there are any; nothing empties the list. */
    private readonly wanted: () => QueryParams | undefined = () => ({}),
    /**
     * `limit`: entries of a page, without which all come at once. `grows`: the server gives no later page alone; each
     * request is for all from the first on, twice as many. `typingEnds`: milliseconds after the last key. `keeps`: what
     * is listed stays after a search that fails.
     */
    { limit = 0, grows = false, typingEnds = 1000, keeps = false } = {},
  ) {
    this.limit = limit;
    this.grows = grows;
    this.typingEnds = typingEnds;
    this.keeps = keeps;
    inject(DestroyRef).onDestroy(() => this.callOff());
  }

  /** Something has been typed: more may follow. */
  loadSoon(): void {
    this.callOff();
    this.delay = setTimeout(() => void this.load(), this.typingEnds);
  }

  /** Calls off the request that hasn't begun. */
  callOff(): void {
    clearTimeout(this.delay);
  }

  /** From the beginning. What is listed stays until the answer comes. */
  load(): Promise<void> {
    return this.start();
  }

  /** The list of another place: nobody is to tap what is still there of this one. */
  loadAnew(): Promise<void> {
    this.found.set(undefined);
    return this.load();
  }

  /** The same as far as it was listed: whoever comes back finds their place, also when it can't be read now. */
  async renew(): Promise<void> {
    const earlier = this.found()?.length ?? 0;
    const start = this.start(true);
    const { query } = this;
    await start;
    const isBehind = () => this.come.length < earlier && this.goesOn() && !this.failed();
    while (query === this.query && isBehind()) await this.read(true);
  }

  /** The next page, or the one that failed. */
  async loadMore(): Promise<void> {
    if (!this.loading()) await this.read();
  }

  /** Somebody has changed one of them here: its new record is listed at once. */
  update(change: (entry: T) => T): void {
    this.changes.push({ applyTo: change });
    this.come = this.come.map(change);
    this.found.update((found) => found?.map(change));
  }

  private start(isRenewed = false): Promise<void> {
    this.callOff();
    this.query = this.wanted();
    this.asked = 0;
    this.goesOn.set(this.limit > 0);
    return this.read(isRenewed);
  }

  /** `isRenewed`: what is listed behind the page stays until its own comes. */
  private async read(isRenewed = false): Promise<void> {
    const { asked, query } = this;
    const offset = this.grows ? 0 : asked;
    const limit = this.grows ? Math.max(this.limit, 2 * asked) : this.limit;
    const changes: Change<T>[] = (this.changes = []);
    const isNewest = this.begin();
    this.messages.clearRead();
    this.failed.set(false);
    this.loading.set(!!query);
    if (!query) return this.found.set(undefined);
    try {
      const answer = await this.fetch(limit ? { ...query, offset, limit } : query);
      if (!isNewest()) return;
      const page = changes.reduce((entries, change) => entries.map((entry) => change.applyTo(entry)), answer);
      const before = asked ? this.come : [];
      this.come = offset ? [...before, ...page] : page;
      this.asked = offset + limit;
      this.goesOn.set(limit > 0 && this.come.length > before.length); // the server may leave some out of a page
      const isWhole = limit > 0 && page.length >= limit; // a short one is mostly the last: the rest has gone
      const rest = isRenewed && isWhole ? (this.found() ?? []).slice(this.come.length) : [];
      this.found.set([...this.come, ...rest]);
    } catch (failure) {
      if (!isNewest()) return;
      if (!asked && !((isRenewed || this.keeps) && this.found()?.length)) this.found.set(undefined);
      this.failed.set(true);
      this.errors.handleError(failure);
    } finally {
      if (isNewest()) this.loading.set(false);
    }
  }
}
