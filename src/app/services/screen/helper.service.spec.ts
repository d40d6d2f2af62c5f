/*
 * Drives `HelperService` through the settings and reads what comes out as a message, a sound, a
 * name or a list of areas. Settings are written with `setValues` before the helper is asked, since
 * it looks them up on each call. `Texts` gives messages back unchanged and answers `get` with
 * "Unidades", so that word marks a fallback.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Settings } from '../../models/settings';
import { Sounds } from '../../platform/sounds';
import { FakeDevice } from '../../testing/fakes';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { HelperService, ToastOptions } from './helper.service';
import { Messages } from './messages';

describe('HelperService', () => {
  let helper: HelperService;
  const play = vi.fn();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: Sounds, useValue: { play } },
        { provide: Texts, useValue: { say: (words: string) => words, get: () => 'Unidades' } },
      ],
    });
    helper = TestBed.inject(HelperService);
  });
  const configure = (settings: Settings) => TestBed.inject(SettingsService).setValues(settings);

  // Without a colour a toast is red and so closable, which drops its 500 ms; `closable: false`
  // brings them back. Other colours keep the default of 2500 ms unless made closable.
  it.each<[ToastOptions, number | undefined]>([
    [{ duration: 500 }, undefined], // red
    [{ duration: 500, closable: false }, 500],
    [{ color: 'success' }, 2500],
    [{ color: 'success', closable: true }, undefined],
  ])('shows text, never markup: with %o for %s ms', (options, duration) => {
    void helper.displayToast('Sin stock<br>de <b>sal</b>', options);
    const text = 'Sin stock\nde <b>sal</b>';
    expect(TestBed.inject(Messages).shown()).toMatchObject([{ text, duration }]);
  });

  it('beeps as the device is set to, unless silenced', async () => {
    await configure({ beep_type: '2' });
    helper.playBeep();
    helper.playBeep('3');
    helper.playBeep('0');
    expect(play.mock.calls).toEqual([['assets/mp3/beep2.mp3'], ['assets/mp3/beep3.mp3']]);
  });

  const kilo = {
    codigo: 'K',
    empresa: '1',
    descripciones: { '1': { nombre: 'Kilos' }, '2': { nombre: 'Quilos' } },
  };
  // Language 9 has no description, so the first one serves. Company 3 doesn't own the unit, so the
  // name comes from `Texts`.
  it.each([
    ['1', '2', 'Quilos'],
    ['1', '9', 'Kilos'],
    ['3', '1', 'Unidades'],
  ])('in company %s and language %s the unit K reads %s', async (empresa, language, name) => {
    await configure({ unidad_medida: [kilo], device_config: { empresa }, language });
    expect(helper.getUnidadMedidaBase('K')).toBe(name);
  });

  // An unset choice counts as "-", which is filtered out; with no code left, all areas are given.
  // In "-,5" the 5 remains and narrows the list, and 9 is dropped because no area has it.
  it.each([
    [undefined, ['3', '5']],
    ['-', ['3', '5']],
    ['-,5', ['5']],
    ['5,9', ['5']],
  ])('the chosen areas %s are %o', async (chosen, codes) => {
    const production_areas = ['3', '5'].map((codigo) => ({ codigo, nombre: codigo }));
    await configure({ production_areas, areas_produccion_seleccionadas: chosen });
    expect(helper.getSelectedProductionAreas().map(({ codigo }) => codigo)).toEqual(codes);
  });
});
