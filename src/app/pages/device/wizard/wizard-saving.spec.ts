/*
 * Runs the wizard's saving against a back office that lives in memory, to check that a device
 * changes its place wholly or not at all. `ask` stands in for the requests. A test changes
 * `devices`, `trouble` or `isLoginOpen`, starts a save, a takeover or a renewal, and reads the
 * outcome, mostly with `place`. These variables are shared by the tests, so `beforeEach` sets them
 * anew and then takes over DEMO as the common starting point.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, expect, it } from 'vitest';

import { pause } from '../../../domain/pause';
import { SETTING } from '../../../models/settings';
import { emptyUser } from '../../../models/usuario';
import { AppVersion } from '../../../platform/app-version';
import { ArticleGroups } from '../../../services/articles/article-groups';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { WizardForm } from './wizard-form';
import { formFromSettings } from './wizard-rules';
import { WizardSaving } from './wizard-saving';
import { WizardServer } from './wizard-server';

const ADDRESS = 'http://cocina/Marbelo';
const restaurantes = ['1', '2'].map((codigo) => ({ codigo, empresa: '1', nombre: `Restaurante ${codigo}` }));

/** The back office: a device in each of two restaurants. */
let devices: Record<string, Record<string, unknown>>;
/** Fails instead of an answer. */
let trouble: (path: string) => Error | undefined;
/**
 * Counts the requests apart from those for logging in, so that a test can make the one with a
 * given number fail.
 */
let asked: number;
/** Where people can log in. */
let isLoginOpen: boolean;

function logIn(path: string): unknown {
  if (!isLoginOpen) throw new ApiError('Cerrado', 403);
  if (path.startsWith('api/Auth')) return { token: 'nuevo', read: true, create: true };
  if (path.endsWith('Usuario/login')) return { codigo: '9', empresa: '1', restaurante: '1' };
  return path.endsWith('Restaurante/all') ? restaurantes : [{ idRestauranteAsociado: '2' }];
}

/**
 * The token is also the API key and the code of the device, so the last part of a save's path
 * finds the same record in `devices` as the token does.
 */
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
  // Gives the scales the centre they were asked for, which lets `place` reveal a list fetched for
  // the wrong restaurant.
  const { TOV_Perifericos_Balanza: centre } = JSON.parse(entidades) as { TOV_Perifericos_Balanza?: object };
  return { Config: [], TOV_Perifericos_Balanza: centre && [{ ...centre, codigo: '4' }] };
}

async function ask(path: string, data: object = {}): Promise<unknown> {
  await Promise.resolve();
  // Log-in paths leave before the counter and `trouble`. Below, counting and checking follow each
  // other without a pause, so of requests made side by side just one sees the number that has to
  // fail. A failing save throws before it changes `devices`.
  if (/Auth|Usuario|Restaurante.all/.test(path)) return logIn(path);
  asked++;
  const failure = trouble(path);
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
  // Joins values from the duty and from the stored settings, so that a change applied by halves
  // shows. At the start: DEMO, 'Restaurante 1', '10', '1'.
  const { device, centre, almacen } = TestBed.inject(Duty).inForce();
  const scales = TestBed.inject(SettingsService).value(SETTING.BALANZAS) ?? [];
  return [device.token_config, centre.nombre, almacen?.almacen, ...scales.map((scale) => scale.restaurante)];
}

beforeEach(async () => {
  devices = { DEMO: inTheRestaurant('1'), PUERTO: inTheRestaurant('2') };
  trouble = () => undefined;
  asked = 0;
  isLoginOpen = false;
  const api = { get: ask, post: ask, as: () => api };
  TestBed.configureTestingModule({
    providers: [
      WizardSaving,
      WizardServer,
      new FakeDevice().providers,
      { provide: ApiService, useValue: api },
      { provide: ArticleGroups, useValue: { refresh: () => Promise.resolve() } },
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

const shown = () => formFromSettings(TestBed.inject(SettingsService).currentSettings()!);
/**
 * `form` is both what was shown and the base of the change, so `change` alone counts as edited. A
 * form taken earlier plays a page opened before the office changed something.
 */
const save = (change: Partial<WizardForm>, form = shown()) =>
  TestBed.inject(WizardSaving).save({ ...form, ...change }, form, { almacenes: [{ almacen: '20' }] });
const TO_PUERTO = { cod_restaurante: '2', almacen: '20' };

const ways = {
  'another token': () => TestBed.inject(WizardSaving).takeOver('PUERTO', ADDRESS),
  'another restaurant': () => save(TO_PUERTO),
  'a device that the office has moved': () => {
    Object.assign(devices['DEMO']!, inTheRestaurant('2'));
    return TestBed.inject(DeviceService).renew(() => true);
  },
};

const cases = Object.entries(ways).flatMap(([name, go]) =>
  [0, 401, 403, 503].map((status) => [name, status, go] as const),
);
it.each(cases)('with %s all is new, or nothing after any %i', async (_, status, go) => {
  const before = place();
  expect(before).toEqual(['DEMO', 'Restaurante 1', '10', '1']);
  // Each round lets a later request fail, until a run needs fewer than that and so succeeds: with
  // five requests, rounds one to five fail and the sixth ends the loop.
  for (let failing = 1; ; failing++) {
    asked = 0;
    trouble = () => (asked === failing ? new ApiError('No', status) : undefined);
    const failure: unknown = await go().catch((reason: unknown) => reason);
    // Without this wait, requests still under way would count in the next round, and a late answer
    // that changes the place would go unnoticed.
    await pause(0); // what was asked beside it is answered, too
    if (asked < failing) break;
    expect(failure).toEqual(new ApiError('No', status));
    expect(place()).toEqual(before);
  }
  // The token is left out as it differs: PUERTO after a takeover, DEMO otherwise.
  expect(place().slice(1)).toEqual(['Restaurante 2', '20', '2']);
});

it.each<[string, () => Promise<unknown>]>([
  ['a token there', () => TestBed.inject(WizardSaving).takeOver('PUERTO', 'http://otra/Marbelo')],
  [
    'the office, which has moved',
    () => {
      isLoginOpen = true;
      devices['DEMO']!['api_server_url'] = 'http://otra/Marbelo';
      return save({ beep_type: '4' });
    },
  ],
])('knows nobody on another server until they are logged in there: by %s', async (_, go) => {
  await go();
  // The name stays, while the restaurants set in `beforeEach` are gone.
  expect(TestBed.inject(CurrentUser).user()).toEqual({ ...emptyUser(), nombre: 'demo' });
  expect(TestBed.inject(Duty).inForce().server.address).toBe('http://otra/Marbelo');
  expect(TestBed.inject(WizardSaving).isLoggedIn).toBe(false);
});

it('puts in force nothing that is only read for a page that has been left', async () => {
  Object.assign(devices['DEMO']!, inTheRestaurant('2'));
  // The callback decides whether what was read still counts; with `true`, the same move does take
  // force in `ways`.
  await TestBed.inject(DeviceService).renew(() => false);
  expect(place()).toEqual(['DEMO', 'Restaurante 1', '10', '1']);
});

it.each([
  [true, 'nuevo'],
  [false, undefined],
])(
  'logs in whoever saves in the same step, and saves all the same when that fails: %s',
  async (isOpen, token) => {
    isLoginOpen = isOpen;
    await save(TO_PUERTO);
    expect(TestBed.inject(WizardSaving).isLoggedIn).toBe(isOpen);
    expect(TestBed.inject(Duty).inForce().user.auth.token).toBe(token);
    expect(place()).toEqual(['DEMO', 'Restaurante 2', '20', '2']);
  },
);

it('sends what the office has perhaps again, until an answer says that it has it', async () => {
  const form = shown();
  let isLost = false;
  trouble = (path) => {
    // From the save on, later requests fail too, so the outcome can't be asked for either.
    if (path.includes('saveconfig')) isLost = true;
    return isLost ? new ApiError('Sin red', 0) : undefined;
  };
  await expect(save(TO_PUERTO)).rejects.toThrow('Sin red');
  expect(TestBed.inject(WizardSaving).isInDoubt).toBe(true);
  Object.assign(devices['DEMO']!, inTheRestaurant('2')); // it had arrived

  trouble = () => undefined;
  // The old form is saved unedited, so by itself its restaurant wouldn't count as changed. The
  // doubt makes it go out again, and 1 replaces the 2 that had arrived.
  expect(await save({}, form)).toBeUndefined();
  expect([devices['DEMO'], TestBed.inject(WizardSaving).isInDoubt]).toMatchObject([
    { cod_restaurante: '1' },
    false,
  ]);
  expect(place().slice(0, 2)).toEqual(['DEMO', 'Restaurante 1']);
});

// `given` is the restaurant in the settings that `save` hands back for reading, undefined when the
// save went through. With a sound, the device stays in 1 while the office has 2; with restaurant 3
// chosen, both end up with 3.
it.each([
  ['a sound', { beep_type: '4' }, '2', '1'],
  ['a restaurant', { cod_restaurante: '3' }, undefined, '3'],
])(
  'where the office has moved the device, lets who has chosen %s read that, or have their way',
  async (_, change, given, centre) => {
    const form = shown();
    Object.assign(devices['DEMO']!, inTheRestaurant('2'));
    const known = await save(change, form);
    expect(known?.cod_restaurante).toBe(given);
    expect(TestBed.inject(Duty).deviceCentre().restaurante).toBe(centre);
    expect(devices['DEMO']).toMatchObject({ cod_restaurante: given ?? centre });
  },
);
