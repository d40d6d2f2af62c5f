/*
 * Drives the search page through its own input fields on a faked clock and checks when the server
 * is asked and which reply reaches the list. The article service is replaced by one that records
 * each query with the handles of its promise, so a test settles the searches in the order it
 * chooses. The tests type, let time pass, answer a search by its index, and then read the buttons
 * and the spinner from the DOM. The route carries no data, so the page runs as the one for
 * production, with no restriction of article types.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { Articulo } from '../../../../models/articulo';
import { ArticleService } from '../../../../services/articles/article.service';
import { QueryParams } from '../../../../services/server/api.service';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { StartSequence } from '../start-sequence';
import ArticleProductionSelectionPage from './article-production-selection.page';

describe('ArticleProductionSelectionPage', () => {
  let page: ComponentFixture<ArticleProductionSelectionPage>;
  let searches: { query: QueryParams; resolve(found: Articulo[]): void; reject(error: Error): void }[];

  beforeEach(async () => {
    // The clock must be faked before the page is created, or the page's typing delay would run in
    // real time and the tests could not step up to its last millisecond.
    vi.useFakeTimers();
    searches = [];
    const articulosProduccion = (query: QueryParams) =>
      new Promise<Articulo[]>((resolve, reject) => searches.push({ query, resolve, reject }));
    TestBed.configureTestingModule({
      providers: [
        { provide: ActivatedRoute, useValue: { snapshot: { data: {} } } },
        { provide: ArticleService, useValue: { articulosProduccion } },
        { provide: SettingsService, useValue: { value: () => undefined } },
        { provide: StartSequence, useValue: {} },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    page = TestBed.createComponent(ArticleProductionSelectionPage);
    // Five seconds go by with empty fields, well over the typing delay, so a search sent merely by
    // opening the page would already be in the list that the first test expects to be empty.
    await vi.advanceTimersByTimeAsync(5000);
  });
  afterEach(() => vi.useRealTimers());

  const element = () => page.nativeElement as HTMLElement;
  // Field 0 is the name and field 1 the code. The input event is what tells the page of the new
  // text, since setting the value alone fires nothing; the element is returned so that a key can
  // follow on it.
  const type = (text: string, field = 0) => {
    const input = element().querySelectorAll('input')[field]!;
    input.value = text;
    input.dispatchEvent(new Event('input'));
    return input;
  };
  // The asynchronous advance also lets promise callbacks run, and the tick then brings the DOM up
  // to date. Without the tick the tests would read the state from before the time passed.
  const pass = async (time: number) => {
    await vi.advanceTimersByTimeAsync(time);
    TestBed.tick();
  };
  // Searches count from 0 in the order in which they were sent. Passing zero milliseconds is
  // enough for the reply to arrive and be drawn.
  const answer = async (search: number, name: string) => {
    searches[search]?.resolve([{ codigo: '1', desc_corta: name }]);
    await pass(0);
  };
  const names = () =>
    [...element().querySelectorAll('button[appChoice]')].map(({ textContent }) => textContent.trim());
  const isSearching = () => !!element().querySelector('app-filter-field ion-spinner');

  // The second key comes at 1400 ms, before the first delay is over, and starts the wait afresh:
  // nothing is sent 1499 ms later, and one search for "ca" goes out on the next millisecond. The
  // further five seconds show that no second one follows.
  it('asks once, when the typing has ended', async () => {
    expect(searches).toEqual([]);
    type('c');
    await pass(1400);
    type('ca');
    await pass(1499);
    expect(searches).toEqual([]);
    await pass(1);
    await pass(5000);
    expect(searches.map(({ query }) => query)).toEqual([
      { codigo: '', descripcion: 'ca', tipos_articulo: '', barcode: '' },
    ]);
  });

  // The code field is used here, so the text must arrive as codigo. The single entry after five
  // seconds shows that Enter also cancels the delayed search which the typing had set up.
  it('asks at once when Enter ends the typing, and not again later', async () => {
    type('25', 1).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await pass(5000);
    expect(searches.map(({ query }) => query['codigo'])).toEqual(['25']);
  });

  // Search 0 is for "cal" and search 1 for "caldo". The newer one is answered first and ends the
  // spinner; the older reply then arrives late and must not replace the list.
  it('shows the reply to the newest search only, whichever comes last', async () => {
    type('cal');
    await pass(1500);
    type('caldo');
    await pass(1500);
    await answer(1, 'Caldo');
    expect(isSearching()).toBe(false);
    await answer(0, 'Calabaza');
    expect(names()).toEqual(['Caldo']);
  });

  // Clearing the field sends no third search, yet it has to empty the list, stop the spinner and
  // make the pending search 1 void, so that its late reply does not fill the list again.
  it('empties the list with the fields, whatever is still on its way', async () => {
    type('cal');
    await pass(1500);
    await answer(0, 'Caldo');
    type('calab');
    await pass(1500);
    type('');
    await pass(1500);
    expect([names(), isSearching(), searches.length]).toEqual([[], false, 2]);
    await answer(1, 'Calabaza');
    expect(names()).toEqual([]);
  });
});
