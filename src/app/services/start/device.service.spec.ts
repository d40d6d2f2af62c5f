/*
 * Checks what the device takes over from its back office, what it keeps when an answer lacks
 * something, and when it counts as untied. The settings are the real ones on a fake store, while
 * requests end in a single `get` stub that also serves the API made by `as()`, whatever address or
 * key it was given. Tests change `record` and `parameters`, or queue one answer on `get`, and then
 * run load() or find() with prepare().
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { DeviceParamRow } from '../../domain/server/app-params';
import { DeviceConfig } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { AppVersion } from '../../platform/app-version';
import { FakeDevice } from '../../testing/fakes';
import { ArticleGroups } from '../articles/article-groups';
import { LoginData } from '../centre/login-data';
import { BalanzasService } from '../equipment/balanzas.service';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { BackSettingsService } from './back-settings.service';
import { DeviceService } from './device.service';

/**
 * The stored device and the default record share this token, which makes settingsOf() treat the
 * record as the known device.
 */
const TIED = { token_config: 'DEMO' };

describe('DeviceService', () => {
  let stored: FakeDevice;
  let record: DeviceConfig;
  let parameters: DeviceParamRow[];
  const get = vi.fn();

  beforeEach(() => {
    stored = new FakeDevice();
    stored.entries.set('_settings_tovzantivo', {
      api_server_url: 'https://host/Marbelo',
      api_key: 'k1',
      device_config: TIED,
    });
    record = { ...TIED, api_key: 'k1' };
    parameters = [{ clave: 'printer', valor: '5' }];
    // Reads both variables at the time of the call, so a test can reassign them after this setup
    // and even between two loads.
    get.mockImplementation((path: string) =>
      Promise.resolve(path.endsWith('Config/all') ? parameters : [record]),
    );
    TestBed.configureTestingModule({
      providers: [
        stored.providers,
        { provide: ApiService, useValue: { get, as: () => ({ get }) } },
        { provide: ArticleGroups, useValue: { refresh: () => Promise.resolve() } },
        {
          provide: BackSettingsService,
          useValue: { getAppParamsAtOnce: () => Promise.resolve({}), keepIncidents: vi.fn() },
        },
        { provide: BalanzasService, useValue: { setSelectedScale: vi.fn() } },
        { provide: LoginData, useValue: { fetchWork: () => Promise.resolve({ settings: {} }) } },
        { provide: ErrorHandler, useValue: { handleError: vi.fn() } },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: AppVersion, useValue: { read: () => Promise.resolve('') } },
      ],
    });
  });

  // Returns a function, because the table below is built before beforeEach() runs, which would
  // overwrite an assignment made there.
  const parameter = (clave: string, valor: string) => () => (parameters = [{ clave, valor }]);
  // An empty parameter falls back to the address that was asked, or to the record's key. When the
  // record has none either, the key in force stays only for the same token: DEMO keeps k1, whereas
  // OTRO ends with an empty key.
  it.each([
    ['a new address', parameter('api_server_url', 'https://new/Marbelo'), 'https://new/Marbelo', 'k1'],
    ['an empty address', parameter('api_server_url', ''), 'https://host/Marbelo', 'k1'],
    ['a new key', parameter('api_key', 'k2'), 'https://host/Marbelo', 'k2'],
    ['an empty key', parameter('api_key', ''), 'https://host/Marbelo', 'k1'],
    ['a record without a key', () => (record = { ...TIED, api_key: '' }), 'https://host/Marbelo', 'k1'],
    [
      'another device without a key',
      () => (record = { token_config: 'OTRO', api_key: '' }),
      'https://host/Marbelo',
      '',
    ],
  ])('answered %s, the device goes on with what it can use', async (_, answer, address, key) => {
    answer();
    await TestBed.inject(DeviceService).load();
    const settings = TestBed.inject(SettingsService);
    expect([settings.value(SETTING.API_SERVER_URL), settings.value(SETTING.API_KEY)]).toEqual([address, key]);
  });

  it('has an identity from the first tie on, whichever device it becomes', async () => {
    const devices = TestBed.inject(DeviceService);
    const settings = TestBed.inject(SettingsService);
    await settings.read();
    parameters = [];
    // prepare() only fetches; the function it resolves to changes the settings, hence the second
    // call. The identity is stored there, and the later load() reuses it instead of making a new
    // one.
    await (
      await devices.prepare(await devices.find('https://otro', 'OTRO'))
    )();
    const identity = settings.value(SETTING.CLIENT_ID);
    expect(identity).toMatch(/^[0-9a-f-]{36}$/);
    await devices.load();
    expect(settings.value(SETTING.CLIENT_ID)).toBe(identity);
  });

  it('takes nothing of another restaurant along', async () => {
    const devices = TestBed.inject(DeviceService);
    const settings = TestBed.inject(SettingsService);
    parameters = [
      { clave: 'printer', valor: '5' },
      { clave: 'cod_restaurante', valor: '1' },
    ];
    await devices.load();
    // The second answer names restaurant 2 and no printer. Since the place differs, settingsOf()
    // clears the choices tied to a restaurant, or printer 5 of restaurant 1 would stay in force.
    parameters = [{ clave: 'cod_restaurante', valor: '2' }];
    await devices.load();
    expect(settings.value(SETTING.PRINTER)).toBeUndefined();
  });

  const REFUSED = new ApiError('auth_token no válido', 401);
  const OUT_OF_REACH = new ApiError('Http failure response for http://host: 0 Unknown Error', 0);
  // The first get() of a load asks for the record, so each queued answer hits that request. A 401
  // is reported and gives 'untied'; status 0 and a null reply are thrown on to the caller, and the
  // stored tie stays for the next try. The fake texts return their key, which is why the last
  // message is a code.
  it('is untied by a refusal alone, never by a connection or a server that is out of order', async () => {
    const device = TestBed.inject(DeviceService);
    get.mockRejectedValueOnce(REFUSED);
    expect(await device.load()).toBe('untied');
    get.mockRejectedValueOnce(OUT_OF_REACH);
    await expect(device.load()).rejects.toBe(OUT_OF_REACH);
    get.mockResolvedValueOnce(null);
    await expect(device.load()).rejects.toThrow('E:REPLY_NOT_UNDERSTOOD');
  });
});
