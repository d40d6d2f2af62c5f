/*
 * Checks that person, restaurant, warehouse, rights and scales still belong together after a
 * request has failed on the way. Each scenario first runs without trouble to learn which paths it
 * asks for, then runs again for each path and kind of failure. The fake device and office outlive
 * the app's services, so a new start finds what an earlier one kept. What the services then say is
 * gathered by found and compared with the expected place.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { apiErrorInterceptor } from './app.interceptor';
import { SETTING } from './models/settings';
import { AppUpdates } from './platform/app-updates';
import { AppVersion } from './platform/app-version';
import { PrintQueueStore } from './platform/equipment/print-queue-store';
import { RawPrinter } from './platform/equipment/raw-printer';
import { ShellLog } from './platform/shell-log';
import { FakeOffice } from './testing/fake-office';
import { FakeDevice } from './testing/fakes';
import { AtMenu } from './services/screen/at-menu';
import { HelperService } from './services/screen/helper.service';
import { Overlays } from './services/screen/overlays';
import { Connection } from './services/server/connection';
import { SettingsService } from './services/settings.service';
import { DeviceService } from './services/start/device.service';
import { InitAppService } from './services/start/init-app.service';
import { Texts } from './services/texts';
import { CurrentUser } from './services/centre/current-user';
import { Duty } from './services/centre/duty';
import { UserService } from './services/centre/user.service';
import { WarehousesService } from './services/centre/warehouses.service';

/** Where each person works on each tablet: the restaurant, and the warehouse there. */
const PLACES: Record<string, Record<string, [string, string]>> = {
  DEMO: { '': ['1', '3'], demo: ['1', '3'], lucia: ['2', '4'] },
  PUERTO: { '': ['2', '4'], demo: ['2', '4'], lucia: ['2', '4'] },
};

describe('Duty', () => {
  let device: FakeDevice;
  let office: FakeOffice;

  // Builds the services anew around the same device and office. The interceptor is the app's own,
  // so failures take their usual way; what would need a screen or a shell is replaced by stubs
  // that answer at once.
  const configure = () =>
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([apiErrorInterceptor])),
        office.providers,
        device.providers,
        {
          provide: AtMenu,
          useValue: { reached: () => Promise.resolve(), dialogsClosed: () => Promise.resolve() },
        },
        { provide: AppUpdates, useValue: { check: () => Promise.resolve() } },
        { provide: AppVersion, useValue: { read: () => Promise.resolve('') } },
        { provide: Connection, useValue: { noteAnswer: vi.fn(), noteSilence: vi.fn(), isLost: () => false } },
        { provide: ErrorHandler, useValue: { handleError: vi.fn() } },
        { provide: HelperService, useValue: { displayToast: vi.fn() } },
        { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
        {
          provide: Overlays,
          useValue: { loading: (_: string, work: () => unknown) => work(), depth: () => 0 },
        },
        { provide: PrintQueueStore, useValue: {} },
        { provide: RawPrinter, useValue: {} },
        { provide: ShellLog, useValue: { write: vi.fn() } },
        {
          provide: Texts,
          useValue: { get: (key: string) => key, say: String, use: () => Promise.resolve() },
        },
      ],
    });

  /** Opens the app on the same device. */
  const start = async () => {
    // The reset drops what the services held in memory, while device.entries stays: that is what
    // makes this a reopening and not a first visit.
    configure();
    await TestBed.inject(CurrentUser).loadUserSettings();
    await TestBed.inject(InitAppService).initApp();
  };
  const logIn = (nombre: string) => TestBed.inject(UserService).doLogin({ nombre, password: nombre });
  // Gives the tablet another token while the app runs: prepare resolves to a function, which is
  // called and awaited before the app is initialised again, without a reset of the services.
  const become = async (token: string) => {
    const devices = TestBed.inject(DeviceService);
    await (
      await devices.prepare(await devices.find('http://cocina/Marbelo', token))
    )();
    await TestBed.inject(InitAppService).initApp();
  };

  /** What the menu shows, what the settings say, and what the next request names. */
  const found = async () => {
    const duty = TestBed.inject(Duty);
    const settings = TestBed.inject(SettingsService);
    TestBed.tick(); // the settings follow
    // The same facts are read from several services on purpose: a restaurant that changed in one
    // and not in another shows up as a difference between named, told and sent.
    const { user, centre, device: record } = duty.inForce();
    const almacen = await TestBed.inject(WarehousesService).getCodigoAlmacen(duty.restaurante_default);
    return {
      tablet: record.token_config ?? '',
      person: TestBed.inject(CurrentUser).isAuthenticated() ? user.nombre : '',
      rights: user.auth.permissions?.map(({ idOpcionMenu }) => idOpcionMenu),
      named: centre.restaurante,
      told: settings.value(SETTING.COD_RESTAURANTE),
      sent: duty.centrePath,
      almacen,
      scales: settings.value(SETTING.BALANZAS)?.map(({ restaurante }) => restaurante),
    };
  };
  // Takes tablet and person as found and checks that the rest fits them, so both the old state and
  // the new one pass, but no mixture. For lucia on DEMO that is restaurant 2, warehouse 4, sent
  // '1/2', rights ['sala'] and scales ['2']. With nobody logged in, the person is '' and only the
  // place is compared.
  const isWhole = ({ tablet, person, ...place }: Awaited<ReturnType<typeof found>>) => {
    const [restaurante, almacen] = PLACES[tablet]![person]!;
    const rights = { '': undefined, demo: ['jefe'], lucia: ['sala'] }[person];
    expect(place).toMatchObject({ named: restaurante, told: restaurante, sent: `1/${restaurante}`, almacen });
    if (person) expect(place).toMatchObject({ rights, scales: [restaurante] });
  };

  beforeEach(async () => {
    device = new FakeDevice();
    office = new FakeOffice();
    device.entries.set('_settings_tovzantivo', {
      api_server_url: 'http://cocina/Marbelo',
      device_config: { token_config: 'DEMO' },
    });
    await start();
  });

  // Each row holds a label, who is logged in before, who and which token must be in force if all
  // goes well, and the step itself. The steps are functions because they must run against the
  // services of the current attempt.
  const STEPS: [string, string, string, string, () => Promise<unknown>][] = [
    ['demo’s start', 'demo', 'demo', 'DEMO', start],
    ['lucia’s start', 'lucia', 'lucia', 'DEMO', start],
    ['lucia’s login after demo', 'demo', 'lucia', 'DEMO', () => logIn('lucia')],
    ['demo’s login after lucia', 'lucia', 'demo', 'DEMO', () => logIn('demo')],
    ['another token for demo', 'demo', 'demo', 'PUERTO', () => become('PUERTO')],
    ['another token for lucia', 'lucia', 'lucia', 'PUERTO', () => become('PUERTO')],
  ];
  it.each(STEPS)('is whole whichever request of %s fails', async (_, person, next, tablet, step) => {
    const attempt = async (trouble?: FakeOffice['trouble']) => {
      // Undoes the previous attempt: its login, and the token that a step may have changed to
      // PUERTO.
      device.entries.delete('user');
      device.entries.set('_settings_tovzantivo', {
        api_server_url: 'http://cocina/Marbelo',
        device_config: { token_config: 'DEMO' },
      });
      await start();
      await logIn(person);
      // Cleared and armed only now, so that neither the start nor the login above is recorded or
      // hit.
      office.requests.length = 0;
      office.trouble = trouble;
      // A step may reject; what counts is the state it leaves behind.
      await step().catch(() => undefined);
      const asked = [...new Set(office.requests)];
      // The office's trouble is gone once it has struck, so a trouble still there means that the
      // request was never made.
      const hit = trouble && !office.trouble;
      // Lifted before found, which may ask for the warehouse itself and must not fail for that.
      office.trouble = undefined;
      const now = await found();
      isWhole(now);
      return { asked, hit, now };
    };
    const { asked, now } = await attempt();
    expect(now).toMatchObject({ person: next, tablet });
    // Without this, a step that asked for nothing would pass with an empty loop below.
    expect(asked.length).toBeGreaterThan(5);
    for (const path of asked) {
      // Status 0 is how HttpClient reports that no answer came, hence no error text for it. Six
      // paths would make 24 attempts.
      for (const status of [0, 401, 403, 503]) {
        const { hit, now } = await attempt({ path, status, error: status ? 'No puede ser' : undefined });
        expect(hit, `${path} ${status}`).toBe(true);
        // Only a refusal logs out.
        if (!status || status === 503) expect([person, next]).toContain(now.person);
      }
    }
  });

  it('is whole after a start without the server, whichever request fails once that answers', async () => {
    vi.useFakeTimers();
    const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
    const attempt = async (trouble?: FakeOffice['trouble']) => {
      // Each attempt moves the tablet to restaurant 2 further down, so the next one has to put it
      // back first.
      Object.assign(office.devices.DEMO, { restaurante: '1', almacen_configurado: '-' });
      // Not awaited before the clock has moved: under fake timers, whatever waits for a timer
      // would hang.
      const begun = start().then(() => logIn('demo'));
      await wait(1);
      await begun;
      office.isDown = true;
      // The expectation is attached before time advances, or the rejection would come while nobody
      // handles it.
      const failing = expect(start()).rejects.toThrow();
      await wait(1);
      await failing;
      office.isDown = false;
      office.devices.DEMO.restaurante = '2'; // it has moved meanwhile
      office.requests.length = 0;
      office.trouble = trouble;
      // Left running while the clock moves 30 seconds, in which it has to get over a single
      // failure by itself.
      void TestBed.inject(InitAppService).catchUp();
      await wait(30);
      const finding = found();
      await wait(1);
      // isWhole would not do here: it expects restaurant 1 for demo on DEMO, but the tablet now
      // stands in 2.
      expect(await finding).toMatchObject({ person: 'demo', sent: '1/2', almacen: '4', scales: ['2'] });
      return [...new Set(office.requests)];
    };
    const asked = await attempt();
    expect(asked).toContain('ElementoGestion/FrontOffice/Grupo/all');
    // No 401 or 403 here: a refusal may log out, and the attempt expects demo to be there still.
    for (const path of asked) for (const status of [0, 503]) await attempt({ path, status });
    vi.useRealTimers();
  });
});
