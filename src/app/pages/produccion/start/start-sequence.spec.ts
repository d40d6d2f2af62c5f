/*
 * Checks where `StartSequence` leads for an article, depending on its letter, the scales in the
 * settings and the letters that the caller lets pass without one. `open` answers both dialogs from
 * `chosen` and `qualityNumber` and notes in `asked` which of them came up. The helper `start`
 * turns the outcome into one value, the route or the error's message, so that the tables can list
 * both alike.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Articulo } from '../../../models/articulo';
import { Balanza } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { FakeDevice } from '../../../testing/fakes';
import { SetQualityNumberPage } from './set-quality-number/set-quality-number.page';
import { StartSequence } from './start-sequence';

const scale = (codigo: string, clase: string): Balanza => ({
  empresa: '1',
  restaurante: '1',
  codigo,
  nombre: codigo,
  clase,
});
const TABLE = scale('table', 'TOV_Perifericos_Balanza_TPV');
const DIGI = scale('digi', 'TOV_Perifericos_Balanza_Digi');
/**
 * Letters passed as the second argument of `start`. The two lists differ in F and B: with one
 * scale, B uses it from the tiles but goes without from the search.
 */
const TILES = ['N', 'Z', 'F'];
const SEARCH = ['N', 'Z', 'B'];
const LABELS = '/produccion/etiquetas-peso-articulo';
const INGREDIENTS = '/produccion/select-ingredients-production';
const NO_SCALES = 'No hay ninguna balanza definida';
const NEEDS_SCALE = 'Es necesario seleccionar una balanza para poder producir este artículo';

describe('StartSequence', () => {
  let sequence: StartSequence;
  let settings: SettingsService;
  /** What the person answers; nothing when the question is closed. */
  let chosen: Balanza | undefined;
  let qualityNumber: number | undefined;
  const asked: string[] = [];
  const navigateForward = vi.fn<(commands: unknown[]) => Promise<boolean>>();
  const displayToast = vi.fn();

  // Any component but the page for the number is taken for the choice of a scale. A closed scale
  // dialog gives undefined, while the number comes in an object even when it is missing.
  const open = (component: unknown) => {
    const isForNumber = component === SetQualityNumberPage;
    asked.push(isForNumber ? 'number' : 'scale');
    return Promise.resolve(isForNumber ? { qualityNumber } : chosen && { balanza: chosen });
  };
  const article = (lleva_etiqueta_peso: string, produccion_pedir_num_calidad = 'N'): Articulo => ({
    codigo: '7',
    lleva_etiqueta_peso,
    produccion_pedir_num_calidad,
  });
  /** Where the start led, or why it failed. */
  const start = (...args: Parameters<StartSequence['start']>) =>
    sequence.start(...args).then(
      () => navigateForward.mock.lastCall?.[0][0],
      (error: Error) => error.message,
    );

  beforeEach(async () => {
    vi.resetAllMocks();
    // The mocks are reset above, but this is a plain array that would carry its entries into the
    // next test.
    asked.length = 0;
    [chosen, qualityNumber] = [TABLE, 12];
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: HelperService, useValue: { displayToast } },
        { provide: NavController, useValue: { navigateForward } },
        { provide: Overlays, useValue: { open } },
      ],
    });
    sequence = TestBed.inject(StartSequence);
    settings = TestBed.inject(SettingsService);
    // The Digi is selected from the start, so a test can tell a choice that was replaced or
    // cleared from one that was left alone.
    await settings.setValues({ [SETTING.BALANZAS]: [TABLE, DIGI], [SETTING.SELECTED_BALANZA]: DIGI });
  });

  // For each letter: with no scale, with one that only weighs, with a Digi that is chosen of two.
  describe.each([
    ['tiles', TILES, 'N', LABELS, LABELS, LABELS],
    ['tiles', TILES, 'Z', LABELS, LABELS, LABELS],
    ['tiles', TILES, 'F', LABELS, LABELS, LABELS],
    ['tiles', TILES, 'B', INGREDIENTS, `${INGREDIENTS} table`, `${INGREDIENTS} digi`],
    ['tiles', TILES, 'S', NO_SCALES, `${INGREDIENTS} table`, `${INGREDIENTS} digi`],
    ['tiles', TILES, 'C', NO_SCALES, `${INGREDIENTS} table`, `${INGREDIENTS} digi`],
    ['tiles', TILES, 'M', NEEDS_SCALE, `${INGREDIENTS} table`, `${INGREDIENTS} digi`],
    ['search', SEARCH, 'N', LABELS, LABELS, LABELS],
    ['search', SEARCH, 'Z', LABELS, LABELS, LABELS],
    ['search', SEARCH, 'B', INGREDIENTS, INGREDIENTS, INGREDIENTS],
    ['search', SEARCH, 'F', LABELS, `${LABELS} table`, `${INGREDIENTS} digi`],
    ['search', SEARCH, 'S', NO_SCALES, `${INGREDIENTS} table`, `${INGREDIENTS} digi`],
  ])('from the %s, with %j, an article %s', (_, withoutScale, letter, none, one, several) => {
    it.each([
      ['no scale', undefined, none],
      ['one scale', [TABLE], one],
      ['several scales', [TABLE, DIGI], several],
    ])('with %s', async (_, balanzas, expected) => {
      chosen = DIGI;
      await settings.setValue(SETTING.BALANZAS, balanzas);
      const end = await start(article(letter), withoutScale);
      // Cuts off the scale's name where there is one: `/produccion/select-ingredients-production
      // table` gives the route and `table`. The error messages contain spaces too, but none before
      // such a name, so they stay whole and `used` is undefined.
      const [road, used] = expected.split(/ (?=table|digi)/);
      expect(end).toBe(road);
      if (end === NO_SCALES) return;
      // Without a name in the row the selection must be empty, although the Digi was selected
      // before the start.
      expect(settings.value(SETTING.SELECTED_BALANZA)?.codigo).toBe(used);
      // A single scale is taken without a question; only a choice between two opens the dialog,
      // and only when the article uses one.
      expect(asked).toEqual(used && balanzas?.length === 2 ? ['scale'] : []);
      if (road === INGREDIENTS) {
        const parameters = { article: JSON.stringify(article(letter)), is_balanza_necesaria: !!used };
        expect(navigateForward).toHaveBeenCalledExactlyOnceWith([INGREDIENTS, parameters]);
      }
    });
  });

  it('asks for the number each time, and leaves the record of the picker as it is', async () => {
    const salmon = article('S', 'S');
    await start(salmon, TILES);
    await start(salmon, TILES);
    expect(asked).toEqual(['scale', 'number', 'scale', 'number']);
    expect(salmon).toEqual(article('S', 'S'));
    const [, parameters] = navigateForward.mock.lastCall?.[0] as [string, { article: string }];
    // The number travels in a copy of the article. Were it written to the record itself, the
    // comparison above would fail.
    expect(JSON.parse(parameters.article)).toEqual({ ...salmon, initialQualityNumber: 12 });
  });

  // The last two columns are the scale that stays selected and how many messages appear. A scale
  // chosen before the number is refused stays selected, and a 0 counts as no number. Closing the
  // scale dialog keeps the Digi and shows no message.
  it.each([
    ['the scale', undefined, 12, 'digi', 0],
    ['the number', TABLE, undefined, 'table', 1],
    ['the number with a 0', TABLE, 0, 'table', 1],
  ])('ends when the person closes the question for %s', async (_, balanza, number, kept, complaints) => {
    [chosen, qualityNumber] = [balanza, number];
    expect(await start(article('S', 'S'), TILES)).toBeUndefined();
    expect(settings.value(SETTING.SELECTED_BALANZA)?.codigo).toBe(kept);
    expect(displayToast.mock.calls).toEqual(Array(complaints).fill(['QUALITY_NUMBER_REQUIRED']));
  });

  // The number comes before the missing scale is reported, so the person answers it in vain.
  it('asks for the number even when the start then fails', async () => {
    await settings.setValue(SETTING.BALANZAS, []);
    expect(await start(article('M', 'S'), TILES)).toBe(NEEDS_SCALE);
    expect(asked).toEqual(['number']);
  });

  it('passes over a second tap until the first has led on, and a failure does not block the next', async () => {
    // Not awaited, so that the second call arrives while the first is still under way; it must
    // resolve without asking for a scale of its own.
    const first = start(article('S'), TILES);
    await sequence.start(article('C'), TILES);
    await first;
    expect(asked).toEqual(['scale']);
    // No rule knows this letter, so the start fails; the next one must still get through to the
    // labels.
    expect(await start(article('?'), TILES)).toContain('Artículo mal definido');
    expect(await start(article('N'), TILES)).toBe(LABELS);
  });
});
