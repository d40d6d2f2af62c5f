/*
 * Exercises the scales service with a fake server and a fake scale channel, so that each reading
 * shows which of the two routes it took. The scale service in between is the real one, loaded on
 * the first wired reading. Settings live in the fake device and are filled by the tests that need
 * them.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Balanza } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { DirectScaleChannel } from '../../platform/equipment/direct-scale-channel';
import { FakeDevice } from '../../testing/fakes';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { BalanzasService, isWired, WEIGH_ONLY } from './balanzas.service';

/**
 * Weighs only but has a tpv_balanza other than 0, so it is read through the server.
 */
const TABLE: Balanza = {
  empresa: '1',
  restaurante: '2',
  codigo: '5',
  nombre: 'Mesa',
  clase: WEIGH_ONLY,
  tpv_balanza: '3',
};
const WIRED: Balanza = { ...TABLE, codigo: '6', nombre: 'Tablet', tpv_balanza: '0' };
/**
 * Its class alone keeps it from being a scale to weigh on.
 */
const LABELLING: Balanza = { ...TABLE, codigo: '7', nombre: 'Envasado', clase: 'Otra' };

describe('BalanzasService', () => {
  let balanzas: BalanzasService;
  let settings: SettingsService;
  const api = { get: vi.fn() };
  const channel = { directCall: vi.fn() };

  beforeEach(() => {
    // Both fakes are shared by all tests; without the reset, earlier calls would break the checks
    // that nothing was called.
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ApiService, useValue: api },
        { provide: DirectScaleChannel, useValue: channel },
      ],
    });
    balanzas = TestBed.inject(BalanzasService);
    settings = TestBed.inject(SettingsService);
  });

  // The value is compared as text: the number 0 counts like '0', while a missing one becomes
  // 'undefined' and does not.
  it.each([
    [WIRED, true],
    [{ ...WIRED, tpv_balanza: 0 }, true],
    [TABLE, false],
    [{ ...WIRED, tpv_balanza: undefined }, false],
    [{ ...WIRED, clase: 'Otra' }, false],
    [undefined, false],
  ])('knows whether %j is wired to the device', (scale, isDirect) => {
    expect(isWired(scale)).toBe(isDirect);
  });

  it('reads a scale of the server', async () => {
    api.get.mockResolvedValue({ peso: '1.235' });
    await expect(balanzas.readWeight(TABLE)).resolves.toEqual({ peso: 1.235 });
    expect(api.get).toHaveBeenCalledWith('api/Perifericos/Balanza/peso/1/2/5');
    expect(channel.directCall).not.toHaveBeenCalled();
  });

  // A refusal can carry a weight in its body, here 0.6. Without a body the parsing gives NaN,
  // which becomes 0.
  it.each([
    [new ApiError('Inestable', 400, { Exception: 'x', error: 'Inestable', peso: '0.6' }), 'Inestable', 0.6],
    [new ApiError('El servidor no ha respondido a tiempo'), 'El servidor no ha respondido a tiempo', 0],
  ])('says why the server has no weight: %s', async (failure, error, peso) => {
    api.get.mockRejectedValue(failure);
    await expect(balanzas.readWeight(TABLE)).rejects.toMatchObject({ error, peso });
  });

  it('reads the wired scale as the device is set up', async () => {
    await settings.setValues({ [SETTING.PUERTO_BALANZA]: 'COM3', [SETTING.MODELO_BALANZA]: '2' });
    channel.directCall.mockResolvedValue('ST,GS,   1.235,kg');
    await expect(balanzas.readWeight(WIRED)).resolves.toEqual({ peso: 1.235 });
    const options = { path: 'COM3', request: 'READ\r\n' };
    expect(channel.directCall).toHaveBeenLastCalledWith('read', expect.objectContaining(options));
    // The channel still answers 1.235, but that piece has been counted and never left the scale,
    // so the same answer is now refused.
    await expect(balanzas.readWeight(WIRED)).rejects.toMatchObject({
      error: 'Retire el producto de la balanza antes de pesar de nuevo.',
      peso: 0,
    });
  });

  it('closes only what is wired to the device', async () => {
    await balanzas.closeDirectScale(TABLE);
    await balanzas.closeDirectScale(undefined);
    expect(channel.directCall).not.toHaveBeenCalled();
    await balanzas.closeDirectScale(WIRED);
    expect(channel.directCall).toHaveBeenCalledExactlyOnceWith('close');
  });

  it('finds the scales to weigh on', async () => {
    // No scales are stored yet, and the list is then left out of the result rather than returned
    // empty.
    expect(balanzas.checkIfExistsValidScales(WEIGH_ONLY)).toEqual({ permitir_pesar: false });
    await settings.setValue(SETTING.BALANZAS, [WIRED, LABELLING, TABLE]);
    expect(balanzas.checkIfExistsValidScales(WEIGH_ONLY)).toEqual({
      permitir_pesar: true,
      balanzas_validas: [WIRED, TABLE],
    });
  });

  // A zero or empty code on either side means no scale, and so does a stored code without a
  // record, such as 9.
  it.each([
    ['5', '5', TABLE],
    ['7', '5', TABLE], // the stored code decides
    ['5', '9', undefined],
    ['5', '0', undefined],
    ['0', '5', undefined],
    ['', undefined, undefined],
  ])('keeps the configured scale at hand: code %j, stored %j', async (code, stored, selected) => {
    // A scale is selected beforehand, so that undefined proves it was cleared and not merely never
    // set.
    await settings.setValues({
      [SETTING.BALANZAS]: [TABLE, WIRED],
      [SETTING.SCALE]: stored,
      [SETTING.SELECTED_SCALE]: LABELLING,
    });
    await balanzas.setSelectedScale(code);
    expect(settings.value(SETTING.SELECTED_SCALE)).toEqual(selected);
  });
});
