/*
 * Tests how `ServerList` joins pages, fails, renews and drops outdated answers. The fake `fetch`
 * records each offset and leaves its promise open, so a test decides when and how request n ends
 * by calling `answer(n, …)`. Request 0 is already under way when a test begins, as `beforeEach`
 * starts the first load.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { QueryParams } from '../../services/server/api.service';
import { ServerList } from './server-list';

describe('a list that comes page by page', () => {
  const handleError = vi.fn();
  /** What was asked for, with the way to answer. */
  let requests: { offset?: unknown; resolve(page: string[]): void; reject(error: Error): void }[];
  let list: ServerList<string>;

  beforeEach(() => {
    vi.clearAllMocks();
    requests = [];
    TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useValue: { handleError } }] });
    const fetch = ({ offset }: QueryParams) =>
      new Promise<string[]>((resolve, reject) => requests.push({ offset, resolve, reject }));
    // With a limit of 2, two rows are a full page and one is a short one.
    list = TestBed.runInInjectionContext(() => new ServerList(fetch, () => ({}), { limit: 2 }));
    void list.load();
  });

  const answer = async (request: number, reply: string[] | Error) => {
    if (reply instanceof Error) requests[request]?.reject(reply);
    else requests[request]?.resolve(reply);
    // A timeout runs after the pending promise callbacks, so the list has dealt with the answer
    // before anything is expected of it.
    await new Promise((resolve) => setTimeout(resolve));
  };
  const offsets = () => requests.map(({ offset }) => offset);

  it('is complete when a page is empty, not when one is short', async () => {
    // Sends nothing: the offsets below show a single request for 0.
    void list.loadMore(); // while the first one is on its way
    await answer(0, ['a', 'b']);
    void list.loadMore();
    await answer(1, ['c']);
    expect(list.hasMore()).toBe(true);
    // Asks from 4 although only three rows are there: the offset moves on by the limit, not by the
    // rows received.
    void list.loadMore();
    await answer(2, []);
    expect([offsets(), list.items(), list.hasMore()]).toEqual([[0, 2, 4], ['a', 'b', 'c'], false]);
  });

  it('keeps what it has when the next page fails, and asks for that one again', async () => {
    await answer(0, ['a', 'b']);
    void list.loadMore();
    await answer(1, new Error('Sin conexión'));
    expect([list.items(), list.hasFailed(), list.isLoading()]).toEqual([['a', 'b'], true, false]);
    expect(handleError).toHaveBeenCalledOnce();
    // The failed page didn't move the offset: 2 is asked for a second time.
    void list.loadMore();
    await answer(2, ['c']);
    expect([offsets(), list.items(), list.hasFailed()]).toEqual([[0, 2, 2], ['a', 'b', 'c'], false]);
  });

  it('takes no page of an earlier search, nor its failure', async () => {
    await answer(0, ['a', 'b']);
    void list.loadMore();
    void list.load();
    // The new search has replaced this request, so its error is neither shown nor handled, and the
    // list goes on loading until request 2 is answered.
    await answer(1, new Error('Sin conexión'));
    expect([list.hasFailed(), list.isLoading()]).toEqual([false, true]);
    await answer(2, ['x']);
    expect([offsets(), list.items()]).toEqual([[0, 2, 0], ['x']]);
    expect(handleError).not.toHaveBeenCalled();
  });

  it('is renewed as far as it was listed, unless something else is looked for', async () => {
    await answer(0, ['a', 'b']);
    void list.loadMore();
    await answer(1, ['c', 'd']);
    void list.renew();
    await answer(2, ['b', 'c']); // one has gone
    // The first page has been replaced and the second is still the old one, so c stands there
    // twice until the next answer.
    expect(list.items()).toEqual(['b', 'c', 'c', 'd']);
    await answer(3, ['d']);
    expect(list.items()).toEqual(['b', 'c', 'd']);
    // Two pages brought back three of the four rows, and the list asked once more, from 4.
    await answer(4, []);
    expect([offsets().slice(2), list.items()]).toEqual([
      [0, 2, 4],
      ['b', 'c', 'd'],
    ]);

    void list.renew();
    void list.load();
    // The renewal ends here: its answer is dropped and it asks for no second page, or there would
    // be a third offset below.
    await answer(5, ['b', 'c']);
    await answer(6, ['x']);
    expect([offsets().slice(5), list.items()]).toEqual([[0, 0], ['x']]);
  });

  it('asks for twice as much from the first on, where the server gives no later page alone', async () => {
    const limits: unknown[] = [];
    const rows = ['a', 'b', 'c', 'd', 'e'];
    let failure: Error | undefined;
    const fetch = ({ offset, limit }: QueryParams) => {
      limits.push([offset, limit]);
      // Answers from the first row on whatever the offset, as such a server does.
      return failure ? Promise.reject(failure) : Promise.resolve(rows.slice(0, Number(limit)));
    };
    const grown = TestBed.runInInjectionContext(
      () => new ServerList(fetch, () => ({}), { limit: 2, grows: true }),
    );
    await grown.load();
    failure = new Error('Sin conexión');
    await grown.loadMore();
    expect([grown.items(), grown.hasFailed()]).toEqual([['a', 'b'], true]);
    failure = undefined;
    while (grown.hasMore()) await grown.loadMore();
    expect(grown.items()).toEqual(rows);
    await grown.renew();
    expect(grown.items()).toEqual(rows);
    // Loading asks for 2, then 4, which fails and is repeated, then 8, which holds all five rows;
    // 16 brings no more and ends it. The renewal stops at 8, where the five rows are back.
    expect(limits.map(String)).toEqual(['0,2', '0,4', '0,4', '0,8', '0,16', '0,2', '0,4', '0,8']);
  });

  it('shows what was changed here, though the answer under way doesn’t know of it', async () => {
    const change = () => list.update((entry) => entry.toUpperCase());
    await answer(0, ['a', 'b']);
    void list.loadMore();
    // Changed while c and d are on their way: they too must come out in capitals.
    change();
    await answer(1, ['c', 'd']);
    expect(list.items()).toEqual(['A', 'B', 'C', 'D']);
    void list.renew();
    change();
    // The renewal began before the second change and answers in small letters; the change is
    // applied to it as well.
    await answer(2, ['a', 'b']);
    expect(list.items()).toEqual(['A', 'B', 'C', 'D']);
  });

  it('is not empty when it could not be read, and stays as it was when it could not be renewed', async () => {
    await answer(0, ['a']);
    void list.renew();
    await answer(1, new Error('Sin conexión'));
    expect([list.items(), list.hasFailed()]).toEqual([['a'], true]);
    void list.load();
    await answer(2, new Error('Sin conexión'));
    // Undefined, not an empty array: a page can tell a list that was never read from one without
    // rows.
    expect([list.items(), list.hasFailed()]).toEqual([undefined, true]);
  });
});
