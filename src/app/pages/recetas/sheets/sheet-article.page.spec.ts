/*
 * Checks when the article search asks the server, and with what. Each test builds the page on a
 * fake clock, types text by text into its field and then moves the time on to just before and well
 * past the expected request. The article service is a mock shared by the tests, whose calls are
 * what is compared.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { ArticleService } from '../../../services/articles/article.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { RecetasService } from '../recetas.service';
import SheetArticlePage from './sheet-article.page';
import { ESCANDALLO } from './sheets';

describe('the search for an article whose costs are to be seen', () => {
  const articulosProduccion = vi.fn().mockResolvedValue([]);
  let page: ComponentFixture<SheetArticlePage>;

  beforeEach(async () => {
    // Set before the page is created, so that its timers run on the fake clock.
    vi.useFakeTimers();
    // Forgets the calls of the test before; the empty answer of the mock stays.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ActivatedRoute, useValue: { snapshot: { data: { sheet: ESCANDALLO } } } },
        { provide: ArticleService, useValue: { articulosProduccion } },
        { provide: CurrentUser, useValue: { permitirBuscarLupa: () => true } },
        { provide: NavController, useValue: {} },
        { provide: RecetasService, useValue: { cod_empresa: '2' } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    page = TestBed.createComponent(SheetArticlePage);
    page.componentInstance['visual'].set(false);
    // Lets timers and promises that are already due run, as typing needs the field to be there.
    await vi.advanceTimersByTimeAsync(0);
  });
  afterEach(() => vi.useRealTimers());

  /** A key, and the time until the next one. */
  const type = async (text: string) => {
    const field = (page.nativeElement as HTMLElement).querySelector('input')!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await vi.advanceTimersByTimeAsync(300);
    // Runs the pending effects and change detection, which moving the clock alone doesn't promise.
    TestBed.tick();
  };

  // The wait counts from 300 ms after the last text. So "salsa" may not be asked for until 800 ms
  // after it was typed, while "sal" may be after 500 ms, which is 800 ms after "sals". Three
  // letters reached from below ask nothing at all.
  it.each([
    ['three letters', ['s', 'sa', 'sal'], 500, []],
    ['a word', ['sals', 'salsa'], 500, [['', 'salsa']]],
    ['a code', ['1', '12'], 500, [['12', '']]],
    ['a word that was shortened in time', ['sals', 'sal'], 200, [['', 'sal']]],
    ['all articles', ['12', ''], 500, [['', '']]],
  ])('asks once for %s', async (_, typed, wait, asked) => {
    for (const text of typed) await type(text);
    await vi.advanceTimersByTimeAsync(wait - 1);
    // One millisecond before the wait is over, nothing may have been asked.
    expect(articulosProduccion).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(5000);
    // Comparing the whole list of calls also proves that there was no second request in the five
    // seconds. Digits go as codigo and letters as descripcion, with the other one empty.
    expect(articulosProduccion.mock.calls).toEqual(
      asked.map(([codigo, descripcion]) => [{ codigo, descripcion, tipos_articulo: '"V", "P", "I"' }, '2']),
    );
  });
});
