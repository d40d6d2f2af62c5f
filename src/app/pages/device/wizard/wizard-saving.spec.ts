import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, expect, it } from 'vitest';

import { pause } from '../../../domain/pause';
import { SETTING } from '../../../models/settings';
import { emptyUser } from '../../../models/usuario';
import { AppVersion } from '../../../platform/app-version';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { EMPTY_LISTS } from './wizard-form';
import { formFromSettings } from './wizard-rules';
import { WizardSaving } from './wizard-saving';
import { WizardServer } from './wizard-server';

const ADDRESS = 'http://cocina/Marbelo';
const restaurantes = ['1', '2'].map((codigo) => ({ codigo, empresa: '1', nombre: `Restaurante ${codigo}` }));

/** The back office: a device in each of two restaurants. */
let devices: Record<string, Record<string, unknown>>;
/** Fails instead of an answer. */
let trouble: () => Error | undefined;
let asked: number;

function answer(path: string, data: object): unknown {
  const { auth_token: token = '', entidades = '{}' } = data as Record<string, string>;
  if (path === 'api/AppDevice/all')
    return [{ token_config: token, api_key: token, empresa: '1', restaurante: '1', codigo: token }];
  if (path === 'api/AppDevice/Config/all')
    return Object.entries(devices[token]!).map(([clave, valor]) => ({ clave, valor }));
  if (path.includes('saveconfig')) {
    Object.assign(devices[path.split('/').at(-1)!]!, (data as { values: object }).values);
    return {};
  }
  const { TOV_Perifericos_Balanza: centre } = JSON.parse(entidades) as { TOV_Perifericos_Balanza?: object };
  return { Config: [], TOV_Perifericos_Balanza: centre && [{ ...centre, codigo: '4' }] };
}

async function ask(path: string, data: object = {}): Promise<unknown> {
  await Promise.resolve();
  asked++;
  const failure = trouble();
  if (failure) throw failure;
  return answer(path, data);
}

const inTheRestaurant = (cod_restaurante: string) => ({
  cod_empresa: '1',
  cod_restaurante,
  almacen_configurado: JSON.stringify({ almacen: `${cod_restaurante}0` }),
});

/** Everything that tells where somebody works. */
function place() {
  const { device, centre, almacen } = TestBed.inject(Duty).inForce();
  const scales = TestBed.inject(SettingsService).value(SETTING.BALANZAS) ?? [];
  return [device.token_config, centre.nombre, almacen?.almacen, ...scales.map((scale) => scale.restaurante)];
}

beforeEach(async () => {
  devices = { DEMO: inTheRestaurant('1'), PUERTO: inTheRestaurant('2') };
  trouble = () => undefined;
  asked = 0;
  const api = { get: ask, post: ask, as: () => api };
  TestBed.configureTestingModule({
    providers: [
      WizardSaving,
      WizardServer,
      new FakeDevice().providers,
      { provide: ApiService, useValue: api },
      { provide: AppVersion, useValue: { read: () => Promise.resolve('') } },
      { provide: HelperService, useValue: { displayToast: () => undefined } },
      { provide: NavController, useValue: {} },
      { provide: Overlays, useValue: {} },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  TestBed.inject(CurrentUser).set({ ...emptyUser(), nombre: 'demo', restaurantes });
  await TestBed.inject(SettingsService).setValue(SETTING.API_SERVER_URL, ADDRESS);
  await TestBed.inject(WizardSaving).takeOver('DEMO', ADDRESS);
});

const ways = {
  'another token': () => TestBed.inject(WizardSaving).takeOver('PUERTO', ADDRESS),
  'another restaurant': () => {
    const form = formFromSettings(TestBed.inject(SettingsService).currentSettings()!);
    const moved = { ...form, cod_restaurante: '2', almacen: '20' };
    const lists = { ...EMPTY_LISTS, almacenes: [{ almacen: '20' }] };
    return TestBed.inject(WizardSaving).save(moved, form, lists);
  },
  'a device that the office has moved': () => {
    Object.assign(devices['DEMO']!, inTheRestaurant('2'));
    return TestBed.inject(WizardSaving).renew();
  },
};

const cases = Object.entries(ways).flatMap(([name, go]) =>
  [0, 401, 403, 503].map((status) => [name, status, go] as const),
);
it.each(cases)('with %s all is new, or nothing after any %i', async (_, status, go) => {
  const before = place();
  expect(before).toEqual(['DEMO', 'Restaurante 1', '10', '1']);
  for (let failing = 1; ; failing++) {
    asked = 0;
    trouble = () => (asked === failing ? new ApiError('No', status) : undefined);
    const failure: unknown = await go().catch((reason: unknown) => reason);
    await pause(0); // what was asked beside it is answered, too
    if (asked < failing) break;
    expect(failure).toEqual(new ApiError('No', status));
    expect(place()).toEqual(before);
  }
  expect(place().slice(1)).toEqual(['Restaurante 2', '20', '2']);
});

it('knows nobody on another server until they are logged in there', async () => {
  await TestBed.inject(WizardSaving).takeOver('PUERTO', 'http://otra/Marbelo');
  expect(TestBed.inject(CurrentUser).user()).toEqual({ ...emptyUser(), nombre: 'demo' });
  expect(TestBed.inject(Duty).inForce().server.address).toBe('http://otra/Marbelo');
});
