/*
 * Tests the article picker against a server whose replies are held back, so that each test decides
 * in which order they arrive. Typing or tapping starts a request, `answer` settles it, and the
 * tiles then tell which reply was accepted. The last table checks the number of columns by itself.
 */
import { ErrorHandler } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Articulo } from '../../models/articulo';
import { SETTING, Settings } from '../../models/settings';
import { UserService } from '../../services/centre/user.service';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { ApiService, QueryParams } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { FakeDevice } from '../../testing/fakes';
import { ArticleSelectionNewComponent, columnsFor } from './article-selection-new.component';

const settings: Settings = {
  [SETTING.DEVICE_CONFIG]: { empresa: '1' },
  [SETTING.API_SERVER_URL]: 'https://cocina/Marbelo',
};
/**
 * The count must not be zero, or a tap on the subfamily would show a toast instead of asking for
 * its articles.
 */
const FAMILIES = [
  {
    codigo: '1',
    familia: 'Cocina',
    subfamilias: [{ codigo: '2', subfamilia: 'Caldos', articles_count: '1' }],
  },
];

describe('searching while earlier searches are under way', () => {
  let picker: ComponentFixture<ArticleSelectionNewComponent>;
  /** The searches that wait for their reply, by their text. */
  let searches: Record<string, { resolve(articles: Articulo[]): void; reject(error: Error): void }>;
  // Shared by all tests, so its calls are cleared before each.
  const handleError = vi.fn();

  beforeEach(async () => {
    vi.clearAllMocks();
    searches = {};
    // Families are answered at once; any other request stays pending until a test settles it.
    const get = (path: string, query: QueryParams) => {
      if (path.endsWith('families-subfamilies')) return Promise.resolve(FAMILIES);
      return new Promise<Articulo[]>((resolve, reject) => {
        // A subfamily's request carries no search text and is filed under "Caldos".
        searches[String(query['filtro_articulo'] ?? 'Caldos')] = { resolve, reject };
      });
    };
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ApiService, useValue: { get } },
        { provide: ErrorHandler, useValue: { handleError } },
        { provide: HelperService, useValue: {} },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: SettingsService, useValue: { value: (key: string) => settings[key] } },
        { provide: Texts, useValue: { get: (key: string) => key, say: ({ message }: Error) => message } },
        { provide: UserService, useValue: {} },
      ],
    });
    // The picker reads its settings while it is constructed, so the providers have to be in place
    // by now.
    picker = TestBed.createComponent(ArticleSelectionNewComponent);
    await picker.whenStable();
  });

  const element = () => picker.nativeElement as HTMLElement;
  const buttons = () => [...element().querySelectorAll<HTMLElement>('button[appTile]')];
  const tiles = () => buttons().map((tile) => tile.querySelector('.text')?.textContent.trim());
  // An unknown text gives index -1 and no click; the test then fails at its next expectation.
  const tap = async (text: string) => {
    buttons()[tiles().indexOf(text)]?.click();
    await picker.whenStable();
  };
  const type = async (text: string) => {
    const field = element().querySelector('input');
    if (field) field.value = text;
    field?.dispatchEvent(new Event('input'));
    await picker.whenStable();
  };
  const answer = async (search: string, reply: string | Error) => {
    if (reply instanceof Error) searches[search]?.reject(reply);
    else searches[search]?.resolve([{ codigo: '1', desc_corta: reply }]);
    // A timer runs only after the pending promise callbacks, so the reply has passed through the
    // picker's chain of promises by then.
    await new Promise((resolve) => setTimeout(resolve));
    await picker.whenStable();
  };
  const isSearching = () => !!element().querySelector('ion-spinner');

  it('shows the reply to the newest text only, whichever comes last', async () => {
    await type('cal');
    await type('cald');
    await answer('cald', 'Caldo');
    expect(isSearching()).toBe(false);
    await answer('cal', 'Calabaza');
    expect(tiles()).toEqual(['Caldo']);
  });

  // The older failure must neither stop the spinner nor reach the error handler; only the newest
  // one does both.
  it('waits for the newest search when an older one ends, and keeps its failure quiet', async () => {
    await type('cal');
    await type('cald');
    await answer('cal', new Error('Sin conexión'));
    expect(isSearching()).toBe(true);
    expect(handleError).not.toHaveBeenCalled();
    await answer('cald', new Error('Sin conexión'));
    // The fake texts return their key, so the message is the key followed by the error's own
    // message.
    expect(handleError).toHaveBeenCalledExactlyOnceWith(new Error('E:ARTICLE_ADDSin conexión'));
    expect(isSearching()).toBe(false);
    expect(element().textContent, 'a failure is no empty result').not.toContain('NO_ARTICLES_FOUND');
  });

  // Two letters are below the least of three, so there is no search any more and the late reply
  // has nowhere to show.
  it('leaves the families alone when the text has become too short meanwhile', async () => {
    await type('cal');
    await type('ca');
    await answer('cal', 'Calabaza');
    expect(tiles()).toEqual(['Cocina']);
    expect(isSearching()).toBe(false);
  });

  // Space, # and % become %20, %23 and %25; a bare # would end the path and cut off the file name.
  it('shows the picture of an article, whatever its file is called', async () => {
    await type('cald');
    searches['cald']?.resolve([{ codigo: '1', desc_corta: 'Caldo', foto_grande: 'Caldo #2 (50 %).jpg' }]);
    await vi.waitFor(() => expect(tiles()).toEqual(['Caldo']));
    expect(buttons()[0]?.querySelector<HTMLElement>('.picture')?.style.backgroundImage).toContain(
      'https://cocina/Marbelo/imgs/articulos_grande/Caldo%20%232%20(50%20%25).jpg',
    );
  });

  // Typing outside an open subfamily resets the view, which makes the pending subfamily request
  // outdated although its reply comes last.
  it('does not open a subfamily over a search that was begun after it', async () => {
    await tap('Cocina');
    await tap('Caldos');
    await type('cald');
    await answer('cald', 'Caldo');
    await answer('Caldos', 'Caldo de ave');
    expect(tiles()).toEqual(['Caldo']);
  });
});

// The setting counts only from 1000 px on: below 800 there are four columns, below 1000 five. A
// setting of 0 falls back to eight.
it.each([
  [799, '9', 4],
  [800, '9', 5],
  [999, '9', 5],
  [1000, '9', 9],
  [1000, '0', 8],
])('a window %i px wide where %s columns are set has %i', (width, chosen, columns) => {
  expect(columnsFor(width, chosen)).toBe(columns);
});
