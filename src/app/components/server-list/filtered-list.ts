import { signal, WritableSignal } from '@angular/core';

import { QueryParams } from '../../services/server/api.service';
import { ServerList } from './server-list';

/** A list that is narrowed down by what people type and choose. */
export class FilteredList<T, Filters extends object> extends ServerList<T> {
  readonly filters: WritableSignal<Filters>;

  constructor(
    fetch: (query: QueryParams) => Promise<readonly T[]>,
    query: (filters: Filters) => QueryParams | undefined,
    /** What the filters are to begin with. */
    none: Filters,
    options?: ConstructorParameters<typeof ServerList>[2],
  ) {
    const filters = signal(none);
    super(fetch, () => query(filters()), options);
    this.filters = filters;
  }

  /** While something is typed, more may follow. */
  type(change: Partial<Filters>): void {
    this.change(change);
    this.loadSoon();
  }

  filter(change: Partial<Filters>): Promise<void> {
    this.change(change);
    return this.load();
  }

  /** For who loads the list after that. */
  change(change: Partial<Filters>): void {
    this.filters.update((filters) => ({ ...filters, ...change }));
  }
}
