/*
 * Checks which warehouse the service settles on for a restaurant, from the device's settings and
 * the replies of a faked back office. The settings can hold a whole record, a bare code or a sign
 * that passes the choice on; what they leave open is asked for, first as the restaurant's default
 * and then as the main warehouse. Each test sets its replies and settings before the first call.
 * The number of requests, the toasts and the warehouse that pages name are checked along with the
 * result.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING, Settings } from '../../models/settings';
import { FakeDevice } from '../../testing/fakes';
import { HelperService } from '../screen/helper.service';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { CurrentUser } from './current-user';
import { WarehousesService } from './warehouses.service';

/**
 * The cold room is the default of restaurant 2 and the dry store the main warehouse, so the record
 * that comes back tells which rule has chosen it.
 */
const FRIO = { almacen: '4', nombre: 'Cámara fría' };
const SECO = { almacen: '7', nombre: 'Secos' };

describe('WarehousesService', () => {
  /** What the back office answers to each path. */
  let replies: Record<string, unknown>;
  let warehouses: WarehousesService;
  let settings: SettingsService;
  const helper = { displayToast: vi.fn() };
  // Paths have to match in full here, without their `api/`. One that isn't listed fails with a
  // 404, as for a record that doesn't exist.
  const get = vi.fn((path: string) => {
    const reply = replies[path.replace('api/', '')] ?? new ApiError('No existe', 404);
    return reply instanceof Error ? Promise.reject(reply) : Promise.resolve(reply);
  });

  // The device stands in restaurant 2 of company 1 in all tests; they differ in the warehouse
  // settings only.
  const configure = (values: Settings) =>
    settings.setValues({ [SETTING.DEVICE_CONFIG]: { empresa: '1', restaurante: '2' }, ...values });

  beforeEach(() => {
    // Forgets the calls but keeps what `get` does, so requests are counted from zero in each test.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ApiService, useValue: { get } },
        { provide: HelperService, useValue: helper },
        { provide: Texts, useValue: { get: (key: string) => `${key} ` } },
      ],
    });
    warehouses = TestBed.inject(WarehousesService);
    settings = TestBed.inject(SettingsService);
    // The default takes two requests: the restaurant names code 4, and `Almacen/1/2/4` (company,
    // restaurant, warehouse) gives its record. The main warehouse 7 is found through the
    // configuration.
    replies = {
      'ElementoGestion/Restaurante/2': { empresa: '1', almacen_defecto_zantivo: '4' },
      'ElementoGestion/Almacen/1/2/4': FRIO,
      'Sistema/Config/almacen_principal': { valor: '7' },
      'ElementoGestion/Almacen/1/2/7': SECO,
    };
  });

  // A whole record needs no request. `*` passes the choice on to the user's own, `-` to the
  // restaurant's default.
  it.each([
    ['the selected record, without a request', { almacen_seleccionado: SECO }, SECO, 0],
    ['the user’s choice', { almacen_seleccionado: '*', almacen_seleccionado_usuario: SECO }, SECO, 0],
    ['the restaurant’s default', { almacen_seleccionado: '-' }, FRIO, 2],
    ['the restaurant’s default when nothing is selected', {}, FRIO, 2],
  ])('works in %s', async (_, values, almacen, requests) => {
    await configure(values);
    await expect(warehouses.getAlmacen()).resolves.toEqual(almacen);
    expect(get).toHaveBeenCalledTimes(requests);
    expect(warehouses.almacen()).toEqual(almacen); // pages name it
  });

  // A default of `0` counts as none, and an unknown restaurant is treated alike: both lead on to
  // code 7.
  it.each([
    ['has no default', { empresa: '1', almacen_defecto_zantivo: '0' }],
    ['the back office doesn’t know', new ApiError('No existe', 404)],
  ])('takes the main warehouse for a restaurant that %s', async (_, restaurant) => {
    replies['ElementoGestion/Restaurante/2'] = restaurant;
    await configure({});
    await expect(warehouses.getAlmacen()).resolves.toEqual(SECO);
  });

  // The device's selection, 7, holds for restaurant 2 where it stands. Restaurant 3 gets its own
  // default, 9.
  it.each([
    ['2', SECO.almacen],
    ['3', '9'],
  ])('has a say with the device’s warehouse only where that stands: %s', async (restaurante, almacen) => {
    replies['ElementoGestion/Restaurante/3'] = { empresa: '1', almacen_defecto_zantivo: '9' };
    replies['ElementoGestion/Almacen/1/3/9'] = { almacen: '9' };
    await configure({ almacen_seleccionado: SECO });
    // One method is given the company and the other isn't; they have to agree.
    const found = () =>
      Promise.all([
        warehouses.getCodigoAlmacenDe('1', restaurante),
        warehouses.getCodigoAlmacen(restaurante),
      ]);
    await expect(found()).resolves.toEqual([almacen, almacen]);
    // Somebody from another restaurant logs in.
    TestBed.inject(CurrentUser).update({ data: { empresa: '1', restaurante: '3' } });
    // The place of the device decides, so a user whose home is restaurant 3 changes neither
    // answer.
    await expect(found()).resolves.toEqual([almacen, almacen]);
  });

  it.each([
    ['a bare code', '4', FRIO],
    ['the default', '-', FRIO],
  ])(
    'knows the record of %s also when the back office can’t be asked',
    async (_, almacen_configurado, almacen) => {
      await configure({ almacen_configurado });
      const ask = () => warehouses.getAlmacenSeleccionadoOConfigurado('2', false);
      await expect(ask()).resolves.toEqual(almacen);
      // Fails the next request only, with the status 0 of a lost connection. The record found by
      // the first call has to serve.
      get.mockRejectedValueOnce(new ApiError('Sin conexión', 0));
      await expect(ask()).resolves.toEqual(almacen);
      await expect(warehouses.getCodigoAlmacen('2')).resolves.toBe(almacen.almacen);
      expect(warehouses.almacen()).toEqual(almacen);
    },
  );

  it('takes no other warehouse because of a passing failure', async () => {
    // The main warehouse could still be found here, so falling back to it would show as a result
    // instead of the failure. Unlike a 404, a 503 doesn't say that the warehouse is missing.
    replies['ElementoGestion/Almacen/1/2/4'] = new ApiError('Fallo', 503);
    await configure({});
    await expect(warehouses.getAlmacen()).rejects.toThrow('Fallo');
  });

  it('tells which warehouse is missing, and how it was configured', async () => {
    // Without a default the search goes on to the main warehouse 7, whose record is missing too.
    // That is told in a toast, and the result is undefined instead of a failure.
    replies['ElementoGestion/Restaurante/2'] = { empresa: '1' };
    replies['ElementoGestion/Almacen/1/2/7'] = new ApiError("No existe el elemento ''Almacen''", 404);
    await configure({ almacen_seleccionado: '-' });
    await expect(warehouses.getAlmacen()).resolves.toBeUndefined();
    // The space before the closing quote comes from the faked texts, which add one to each key.
    expect(helper.displayToast).toHaveBeenCalledWith("E:WAREHOUSE_DEFAULT 'DEFAULT_BACKOFFICE_WAREHOUSE '");
  });

  it('tells that the device has no warehouse', async () => {
    await configure({ almacen_seleccionado: '' });
    await expect(warehouses.getCodigoAlmacen('2')).resolves.toBe('');
    expect(helper.displayToast).toHaveBeenCalledWith('E:WAREHOUSE_EMPTY');
  });

  it('puts the configured warehouse back when the menu asks', async () => {
    await configure({ almacen_seleccionado: SECO, almacen_configurado: FRIO });
    await expect(warehouses.getAlmacenSeleccionadoOConfigurado('2', false)).resolves.toEqual(FRIO);
    // The configured warehouse is not just returned: it replaces the selected one in the settings,
    // so later calls work with it.
    expect(settings.value(SETTING.ALMACEN_SELECCIONADO)).toEqual(FRIO);
  });

  it('needs a restaurant', async () => {
    await configure({});
    // `0` stands for no restaurant. The call fails instead of taking the device's restaurant 2,
    // whose default could have been found.
    await expect(warehouses.getAlmacen('0')).rejects.toThrow('no puede ser cero');
  });
});
