/*
 * Checks how the day's audit tasks are downloaded, locked on the server one by one and kept on the
 * device. The API is a pair of spies, while the settings and the store are real and write to a
 * fake device. Each case looks at three results together: the tasks stored, the offline setting
 * and the single message shown. The texts stub returns the key itself, so the messages can be
 * compared without translations.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Capitulo, CapitulosPorPlan } from '../models/capitulo';
import { SETTING } from '../models/settings';
import { FakeDevice } from '../testing/fakes';
import { ApiService } from './api.service';
import { AuditService } from './audit.service';
import { HelperService } from './helper.service';
import { Overlays } from './overlays';
import { SettingsService } from './settings.service';
import { Texts } from './texts';

const CENTRE = { empresa: '1', codigo: '2' };
const chapter = (codigo: string): Capitulo => ({
  empresa: '1',
  restaurante: '2',
  codigo,
  fecha: '2027-01-08',
  idRepeticion: 0,
  nombre: `Tarea ${codigo}`,
});
const PLANS = { 4: [chapter('11'), chapter('12')], 9: [chapter('21')] };

describe('AuditService', () => {
  let device: FakeDevice;
  let audit: AuditService;
  const api = { get: vi.fn(), put: vi.fn() };
  const helper = { displayToast: vi.fn() };

  /** Another device holds the tasks with these codes. */
  const heldElsewhere = (...codes: string[]) =>
    api.put.mockImplementation((path: string, body: object) =>
      codes.some((code) => path.includes(`/${code}/`))
        ? Promise.reject(new Error('La tiene otro'))
        : Promise.resolve({ ...body, bloqueado: 'S', fecha_hora_bloqueo: 'ahora', otro: 'dato' }),
    );
  // Reduces the stored entry to pairs of plan and codes, such as ['4', ['11', '12']]. An entry
  // that was never written reads as an empty list.
  const stored = () => {
    const plans = (device.entries.get('_data_audit') ?? {}) as CapitulosPorPlan;
    return Object.entries(plans).map(([plan, held]) => [plan, held.map(({ codigo }) => codigo)]);
  };
  // Stays undefined rather than false as long as nobody has written the setting, which is how the
  // cases below tell that it was left alone.
  const isOffline = () => TestBed.inject(SettingsService).value(SETTING.OFFLINE_DATA_KEY);

  beforeEach(async () => {
    vi.resetAllMocks();
    device = new FakeDevice();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: api },
        { provide: HelperService, useValue: helper },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    audit = TestBed.inject(AuditService);
    // The client id and the device token go into every lock request, so they must be set before
    // tasks are taken along.
    await TestBed.inject(SettingsService).setValues({
      [SETTING.CLIENT_ID]: 'tableta',
      [SETTING.DEVICE_CONFIG]: { token_config: 'DEMO' },
    });
  });

  it('locks the tasks for this device and keeps them with their lock', async () => {
    api.get.mockResolvedValue(PLANS);
    heldElsewhere();
    await audit.getChapters(CENTRE, '3', '7');
    expect(api.get.mock.calls[0]?.[1]).toMatchObject({
      restaurante: '2',
      filtro_tipo_usuario: '3',
      zona: '7',
    });
    expect(api.put.mock.calls[0]?.[0]).toMatch(/CapituloLectura\/offline\/1\/2\/11\/2027-01-08\/0$/);
    // The server's reply also holds `otro`, which must not end up in the store: only the four lock
    // fields are taken over into the task.
    expect((device.entries.get('_data_audit') as CapitulosPorPlan)['9']).toEqual([
      {
        ...chapter('21'),
        bloqueado: 'S',
        client_id_bloqueo: 'tableta',
        app_device_token_bloqueo: 'DEMO',
        fecha_hora_bloqueo: 'ahora',
      },
    ]);
  });

  const ALL = [
    ['4', ['11', '12']],
    ['9', ['21']],
  ];
  it.each([
    ['keeps all that it could lock', PLANS, [], ALL, true, 'BLOCK_OK'],
    [
      'keeps only what it could lock',
      PLANS,
      ['11', '21'],
      [
        ['4', ['12']],
        ['9', []],
      ],
      true,
      'La tiene otro',
    ],
    [
      'stays online when it could lock nothing',
      PLANS,
      ['11', '12', '21'],
      [],
      undefined,
      'ANY_BLOCKLa tiene otro',
    ],
    ['stays online when there are no tasks', [], [], [], undefined, 'NO_TASKS'],
    ['goes offline without a word when the plans hold no task', { 4: [] }, [], [], true, undefined],
  ])('%s', async (_, reply, elsewhere, held, offline, message) => {
    api.get.mockResolvedValue(reply);
    heldElsewhere(...elsewhere);
    // In the second row 11 and 21 are refused: plan 4 keeps 12, and plan 9 stays as an empty list
    // because something was locked elsewhere.
    await audit.getChapters(CENTRE, '3', 0);
    expect(stored()).toEqual(held);
    expect(isOffline()).toBe(offline);
    const shown = helper.displayToast.mock.calls.map(([text]) => text as string);
    // The pattern is tied to the end of the message only, so the rows can leave out the fixed
    // sentence before the reasons. Without an expected message no toast at all may appear.
    expect(shown).toEqual(message ? [expect.stringMatching(new RegExp(`${message}$`))] : []);
  });

  it('changes nothing when the tasks cannot be downloaded', async () => {
    api.get.mockRejectedValue(new Error('Sin red'));
    // The failure reaches the caller before any lock is asked for, so neither the store nor the
    // offline setting has changed.
    await expect(audit.getChapters(CENTRE, '3', 0)).rejects.toThrow('Sin red');
    expect([stored(), isOffline()]).toEqual([[], undefined]);
  });
});
