/*
 * Runs the audit service with its real stores against a small server in memory, through lost
 * requests, lost answers and sudden ends of the app. A trouble put in the server's queue spoils
 * the next matching request, and starting again on the same device stands for a restart. Most
 * cases compare what the device holds, what the server has locked and whether the device counts as
 * offline. These have to agree in the end: a lock without a task would block colleagues, and a
 * task without a lock could be done twice.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { pause } from '../../domain/pause';
import { Capitulo, CapitulosPorPlan } from '../../models/capitulo';
import { Registro } from '../../models/registro';
import { SETTING } from '../../models/settings';
import { emptyUser } from '../../models/usuario';
import { AppWindow } from '../../platform/app-window';
import { KeyValueStore } from '../../platform/key-value-store';
import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from '../centre/current-user';
import { HeldRecords } from '../kept/held-records';
import { ON_ITS_WAY } from '../kept/send-once';
import { LogService } from '../log.service';
import { HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { Connection } from '../server/connection';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { AuditService } from './audit.service';
import { HeldTasks } from './held-tasks';

const CENTRE = { empresa: '1', codigo: '2' };
const record = (codigo: string, fields: Partial<Registro> = {}): Registro => ({
  codigo,
  elemento_situacion: 'A',
  correcto: '',
  cumplimentado: 'N',
  ...fields,
});
/**
 * What completes a record. `cumplimentado` is the field by which a reading on the server is
 * compared with the one held here.
 */
const DONE = { correcto: 'S', cumplimentado: 'S' };
const task = (codigo: string, fields: Partial<Capitulo> = {}): Capitulo => ({
  empresa: '1',
  restaurante: '2',
  codigo,
  fecha: '2027-01-08',
  idRepeticion: 0,
  nombre: `Tarea ${codigo}`,
  lectura: [record('1'), record('2')],
  bloqueado: 'N',
  ...fields,
});

/**
 * Status 0 means that no answer came, so the server may or may not have done the work. The other
 * statuses used here come with an answer.
 */
const NO_ANSWER = new ApiError('Sin red', 0);
/**
 * Locks are compared by this value, and a test further down makes sure that it doesn't get into
 * the log.
 */
const TOKEN = 'SECRETO';

/** Keeps the readings, and what it was asked to save of them. */
class Server {
  /**
   * The live state of the server: locks and saves change these very objects, and tests replace
   * them to play what the back office does meanwhile.
   */
  plans: CapitulosPorPlan = { 4: [task('11'), task('12')], 9: [task('21')] };
  readonly saved: { path: string; body: Capitulo }[] = [];
  /**
   * Holds each request that was made, also those that a trouble then spoils; `saved` has only the
   * readings that were really stored.
   */
  readonly asked: { path: string; data: Record<string, unknown> }[] = [];
  /** What becomes of the next requests whose path holds the text. */
  readonly troubles: { on: string; how: (work: () => unknown) => unknown }[] = [];

  readonly api = {
    getParamsUsuarioImpersonado: () => {
      const user = TestBed.inject(SettingsService).value(SETTING.TASKS_USER);
      return user ? { user_task_today: `1_2_${user.codigo}` } : {};
    },
    get: (path: string, data: Record<string, unknown>) => this.do(path, data, () => this.plans),
    put: (path: string, data: Record<string, unknown>) =>
      this.do(path, data, () => {
        const reading = this.find(path);
        const block = data['block'] === true;
        const { app_device_token_bloqueo: token } = reading;
        // A reading locked under another token is refused. The same token may lock it again or
        // free it, and a reading with an empty token is open to everybody.
        if (token && token !== data['app_device_token_bloqueo']) throw new ApiError('La tiene otro', 409);
        // Freeing also empties the token, since otherwise no other device could lock the reading
        // afterwards.
        Object.assign(reading, {
          bloqueado: block ? 'S' : 'N',
          app_device_token_bloqueo: block ? String(data['app_device_token_bloqueo']) : '',
        });
        return { ...reading, otro: 'dato' };
      }),
    post: (path: string, body: Capitulo) =>
      this.do(path, { ...body }, () => {
        this.saved.push({ path, body });
        // The lock takes the value that the body brings along, so a reading sent with `bloqueado`
        // 'N' is freed by being saved.
        Object.assign(this.find(path), { bloqueado: body.bloqueado, lectura: body.lectura });
        // Task 12 is stored like the others but comes back with an error, for the cases in which
        // the server takes a reading without all of its records.
        return body.codigo === '12' ? { Errores: ['Valor imposible'] } : {};
      }),
  };

  get locked(): string[] {
    // In the order of the plans, not in that of locking, so results can be compared with a fixed
    // list.
    return this.readings.filter(({ bloqueado }) => bloqueado === 'S').map(({ codigo }) => codigo);
  }

  get readings(): Capitulo[] {
    return Object.values(this.plans).flat();
  }

  find(path: string): Capitulo {
    // Takes code, date and repetition from the end of the path and skips the date. That lets dates
    // with and without dashes through, and tests can write '11/x/0' for the first repetition of
    // task 11.
    const [codigo, , repetition] = path.split('/').slice(-3);
    const found = this.readings.find(
      (one) => one.codigo === codigo && String(one.idRepeticion) === repetition,
    );
    if (!found) throw new ApiError('No existe', 404);
    return found;
  }

  private async do(path: string, data: Record<string, unknown>, work: () => unknown): Promise<unknown> {
    // Puts the work off until the caller has gone on, as with a real request; nothing is locked or
    // saved yet when the call returns.
    await Promise.resolve();
    this.asked.push({ path, data });
    const at = this.troubles.findIndex(({ on }) => path.includes(on));
    // Each trouble is used up by one request. Two with the same text therefore hit two requests in
    // turn, for instance a lock and then its release.
    const [trouble] = at < 0 ? [] : this.troubles.splice(at, 1);
    // A trouble gets the work as a function and decides whether and when it is done. The reply is
    // cloned, as the device would otherwise share objects with the server and see its later
    // changes.
    return structuredClone(trouble ? await trouble.how(work) : work());
  }
}

/** The app is gone before it hears anything more. */
const never = () => new Promise(() => undefined);
/**
 * An answered no: the work isn't done, and the sender knows it.
 */
const refuse = () => Promise.reject(new ApiError('La tiene otro', 409));
const loseRequest = () => Promise.reject(NO_ANSWER);
/**
 * The server does the work, but the sender sees the same failure as with a lost request. Only a
 * look at the server can tell the two apart.
 */
const loseAnswer = (work: () => unknown) => {
  work();
  return loseRequest();
};

describe('AuditService', () => {
  // Survives `start`, which replaces all services but goes on with the same stored entries.
  let device: FakeDevice;
  let server: Server;
  const helper = { closeMessages: vi.fn(), displayToast: vi.fn(), playBeep: vi.fn() };
  const isThere = vi.fn();
  const log = { logWarn: vi.fn() };
  const tell = vi.fn();
  const confirm = vi.fn();
  const loadComponent = vi.fn();

  // Looked up anew at each call, because a reference kept across `start` would belong to the app
  // that has ended.
  const audit = () => TestBed.inject(AuditService);
  const held = () => TestBed.inject(HeldTasks);
  const settings = () => TestBed.inject(SettingsService);
  const isOffline = () => !!settings().value(SETTING.OFFLINE_DATA_KEY);
  const codes = async () => (await held().list()).map(({ codigo }) => codigo);
  const toasts = () => helper.displayToast.mock.calls.map(([text]) => String(text));
  /** What could not be locked or freed, each time that people could try again. */
  const failures = () => confirm.mock.calls.map(([{ message }]) => String(message));

  /** On the same device each time. */
  const start = async () => {
    // Drops all service instances and with them whatever they had in memory. Requests of the
    // former app that still hang are left as they are.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: server.api },
        { provide: AppWindow, useValue: {} },
        { provide: HelperService, useValue: helper },
        { provide: LogService, useValue: log },
        {
          provide: Overlays,
          useValue: {
            tell,
            confirm,
            loadQuestions: () => Promise.resolve(),
            loading: (_: string, work: (tell: () => void) => unknown) => work(() => undefined),
          },
        },
        { provide: Connection, useValue: { isThere } },
        { provide: CurrentUser, useValue: { isAuthenticated: () => true, user: emptyUser } },
        { provide: Router, useValue: { config: [{ path: 'tasks-today', loadComponent }] } },
        {
          provide: Texts,
          useValue: {
            // Gives the key and any names instead of a translation, so expectations can be written
            // with keys.
            get: (key: string, { names }: { names?: string } = {}) => [key, names].filter(Boolean).join(' '),
            say: (words: unknown) => (words instanceof Error ? words.message : String(words)),
            loadAll: () => Promise.resolve(),
          },
        },
      ],
    });
    // Loads what an earlier start stored, such as the offline setting and the device token, before
    // a test asks for it.
    await settings().read();
  };
  const pull = () => audit().getChapters(CENTRE, '3', 0);
  /** As the menu does whenever it opens. */
  const openMenu = async () => {
    // The order is that of the menu: first the device makes sure what it holds, then locks left
    // over from an interrupted run are freed.
    if (isOffline()) await audit().noteIsHolding();
    await TestBed.inject(HeldRecords).freeLeftOver();
  };
  // Completes both records of a task and saves it on the device only; the server hears of it when
  // the tasks are sent.
  const fillIn = (codigo: string, plan = 4) =>
    held().saveChapterToStorage(plan, task(codigo, { lectura: [record('1', DONE), record('2', DONE)] }));

  beforeEach(async () => {
    // Also takes away answers given to `confirm`, so that each test starts with a person who
    // doesn't agree. The connection needs its answer again right after this.
    vi.resetAllMocks();
    isThere.mockResolvedValue(true);
    device = new FakeDevice();
    server = new Server();
    await start();
    await settings().setValues({
      [SETTING.CLIENT_ID]: 'tableta',
      [SETTING.DEVICE_CONFIG]: { token_config: TOKEN },
    });
  });

  afterEach(() => vi.useRealTimers());

  describe('taking tasks along', () => {
    it('locks them for this device and brings what opens them', async () => {
      // A zone of null has to reach the server as the text 'null'.
      await audit().getChapters(CENTRE, '3', null);
      expect(server.asked[0]?.data).toMatchObject({
        restaurante: '2',
        filtro_tipo_usuario: '3',
        zona: 'null',
      });
      expect(server.asked[1]?.path).toMatch(/CapituloLectura\/offline\/1\/2\/11\/2027-01-08\/0$/);
      expect((await held().read())['9']).toMatchObject([{ codigo: '21', bloqueado: 'S' }]);
      // The page of the tasks is loaded while there is still a connection, as it couldn't be
      // fetched later without one.
      expect([server.locked, isOffline(), loadComponent.mock.calls.length]).toEqual([
        ['11', '12', '21'],
        true,
        1,
      ]);
    });

    // Each row gives changes to the server, troubles for its requests, the codes that the device
    // should hold afterwards, and the end of the one message.
    it.each<[string, Partial<Server>, Server['troubles'], string[], string]>([
      ['all that it could lock', {}, [], ['11', '12', '21'], 'BLOCK_OK'],
      ['only what it could lock', {}, [{ on: '/11/', how: refuse }], ['12', '21'], 'Tarea 11: La tiene otro'],
      [
        'nothing when it could lock nothing',
        {},
        ['/11/', '/12/', '/21/'].map((on) => ({ on, how: refuse })),
        [],
        'ANY_BLOCKTarea 11, Tarea 12, Tarea 21: La tiene otro',
      ],
      [
        'nothing whose lock is doubtful',
        {},
        [{ on: '/11/', how: loseAnswer }],
        ['12', '21'],
        'Tarea 11: Sin red',
      ],
      [
        'what others don’t have, and says once why the rest is missing',
        {},
        ['11', '12'].map((code) => ({
          on: `/${code}/`,
          // The two messages differ only in the quoted task name. The expected text merges them
          // into one reason with "…" in that place, after the names of both tasks.
          how: () => Promise.reject(new ApiError(`Otro tiene la tarea "Tarea ${code}"`, 409)),
        })),
        ['21'],
        'capítulos.<br>Tarea 11, Tarea 12: Otro tiene la tarea "…"',
      ],
      ['nothing when there are no tasks', { plans: { 4: [] } }, [], [], 'NO_TASKS'],
      [
        'what has no reading yet, without a lock',
        {
          plans: {
            4: [
              task('11', { idRepeticion: null }),
              task('11'),
              task('11', { idRepeticion: 1, isMock: true }),
            ],
          },
        },
        [],
        ['11', '11', '11'],
        'BLOCK_OK',
      ],
    ])('keeps %s', async (_, state, troubles, kept, message) => {
      Object.assign(server, state);
      server.troubles.push(...troubles);
      await pull();
      expect(await codes()).toEqual(kept);
      // Locks that came to nothing are freed after `pull` has returned, hence the wait. The set is
      // for the last row, where three entries have the code 11 but only the one with a real
      // repetition is locked.
      await vi.waitFor(() => expect(server.locked).toEqual([...new Set(kept)]));
      expect(isOffline()).toBe(kept.length > 0);
      // Toasts and questions are counted together, so a failure may be told in one way or the
      // other, but not twice.
      expect([...toasts(), ...failures()]).toEqual([expect.stringMatching(new RegExp(`${message}$`))]);
    });

    it('takes none while others are here, whatever way leads there', async () => {
      await pull();
      await fillIn('11');
      await expect(pull()).rejects.toThrow('PULL_BLOCK');
      // The refused second download must not overwrite what was filled in on task 11.
      expect((await held().list()).filter(({ _isChapterModified }) => _isChapterModified)).toHaveLength(1);
    });

    it('changes nothing when they can’t be downloaded', async () => {
      server.troubles.push({ on: 'today-summary', how: loseRequest });
      await expect(pull()).rejects.toThrow('Sin red');
      expect([await codes(), isOffline()]).toEqual([[], false]);
    });

    it('leaves them to others when they find no room here', async () => {
      // The locks are granted but the tasks can't be stored, so keeping the locks would shut
      // colleagues out of tasks that are nowhere.
      vi.spyOn(held(), 'add').mockRejectedValue(new Error('Sin espacio'));
      await pull();
      expect([isOffline(), failures()]).toEqual([false, ['ANY_BLOCKSin espacio']]);
      await vi.waitFor(() => expect(server.locked).toEqual([]));
    });

    it('frees what it locked when the app ended before they were here', async () => {
      // The server locks task 21, but its answer never arrives. The app ends with three locks on
      // the server and no task on the device, and the next start has to free all three.
      server.troubles.push({ on: '/21/', how: (work) => (work(), never()) });
      void pull();
      await vi.waitFor(() => expect(server.locked).toHaveLength(3));
      await start();
      await openMenu();
      expect([server.locked, isOffline()]).toEqual([[], false]);
    });

    it('frees also what a slow server locks after the next start', async () => {
      let lockNow!: () => unknown;
      // Keeps the lock back until `lockNow` is called, like a request that a slow server works on
      // after the app has ended.
      server.troubles.push({ on: '/21/', how: (work) => ((lockNow = work), never()) });
      void pull();
      await vi.waitFor(() => expect(server.locked).toHaveLength(2));
      await start();
      vi.useFakeTimers({ shouldAdvanceTime: true });
      await openMenu();
      // The lock is set only after the menu has opened, so a release at that moment alone would
      // come too early. By the end of ON_ITS_WAY it must be gone as well.
      lockNow();
      await vi.advanceTimersByTimeAsync(ON_ITS_WAY);
      await vi.waitFor(() => expect(server.locked).toEqual([]));
    });

    it.each<[string, ApiError, boolean]>([
      ['a plain no', new ApiError('La tiene otro', 409), false],
      ['a reason that may have come up too late', new ApiError('Sin memoria', 503), true],
      ['a refusal that isn’t the server’s own', new ApiError('No', 403, '', 'proxy'), true],
      ['no answer', NO_ANSWER, true],
    ])('after %s it frees only what may be its own', async (_, failure, isFreed) => {
      // The server sets the lock in every row, whatever the failure says, so what is locked at the
      // end shows whether the device asked for its release.
      server.troubles.push({ on: '/11/', how: (work) => (work(), Promise.reject(failure)) });
      await pull();
      await pause(50);
      // After a 409 of the server itself the lock counts as somebody else's and must stay. With
      // the other failures it may be the device's own and has to go.
      expect(server.locked).toEqual(isFreed ? ['12', '21'] : ['11', '12', '21']);
    });

    it('fetches what was missing as it is by then, and leaves alone what is here', async () => {
      server.troubles.push({ on: '/11/', how: refuse });
      await pull();
      await fillIn('12');
      // The reading of task 11 changes on the server after the first download, so the one fetched
      // later must show the completed record and not the state from before.
      server.find('11/x/0').lectura = [record('1', DONE)];
      await start();
      // The first attempt fails once more; the person agrees to try again, and the second one gets
      // the lock.
      server.troubles.push({ on: '/11/', how: refuse });
      confirm.mockResolvedValueOnce(true);
      await audit().getMissing();
      const [filledIn, there] = await held().list();
      expect([there?.lectura, filledIn?._isChapterModified]).toEqual([[record('1', DONE)], true]);
      // Task 11 joins its plan behind 12, which was there first, while the server lists them in
      // its own order. Now that nothing is missing, another call is refused like a second
      // download.
      expect([await codes(), server.locked]).toEqual([
        ['12', '11', '21'],
        ['11', '12', '21'],
      ]);
      await expect(audit().getMissing()).rejects.toThrow('PULL_BLOCK');
    });

    it('frees later what it could neither lock nor free, without a word', async () => {
      const fail = (work: () => unknown) => (work(), Promise.reject(new ApiError('Sin memoria', 503)));
      const stay = () => Promise.reject(new ApiError('Sin memoria', 503));
      // The first trouble spoils the lock after it was set, the second its release, so task 11
      // stays locked without being held here.
      server.troubles.push({ on: '/11/', how: fail }, { on: '/11/', how: stay });
      await pull();
      await pause(50);
      expect([server.locked, toasts()]).toEqual([['11', '12', '21'], []]);
      // The leftover must have been remembered on the device, since opening the menu is what frees
      // it. Task 11 goes, and the two that are held keep their locks.
      await openMenu();
      expect([server.locked, await codes()]).toEqual([
        ['12', '21'],
        ['12', '21'],
      ]);
    });

    it('takes none whose release is still under way', async () => {
      vi.useFakeTimers({ shouldAdvanceTime: true });
      let freeNow!: () => void;
      // Holds the release back until `freeNow` is called. A new lock set in the meantime would be
      // lifted by it, and the device would hold a task that anybody can take.
      const slow = (work: () => unknown) => new Promise((resolve) => (freeNow = () => resolve(work())));
      server.troubles.push({ on: '/11/', how: loseAnswer }, { on: '/11/', how: slow });
      confirm.mockResolvedValueOnce(true);
      const pulling = pull();
      await vi.advanceTimersByTimeAsync(4000);
      await pulling;
      // The person asked for another try, but task 11 is still being released, so it is named as a
      // failure instead of being locked again.
      expect([await codes(), failures().at(-1)]).toEqual([
        ['12', '21'],
        expect.stringContaining('Tarea 11: E:NO'),
      ]);
      freeNow();
      await vi.waitFor(() => expect(server.locked).toEqual(['12', '21']));
    });

    it('asks to send first when what was missing is no task of the day any more', async () => {
      server.troubles.push({ on: '/11/', how: refuse });
      await pull();
      // Same code but another day, so it isn't the task that was refused. There is nothing left to
      // fetch, and the person is pointed to sending what is here.
      server.plans = { 4: [task('11', { fecha: '2027-01-09' })] };
      await audit().getMissing();
      expect(toasts()).toEqual(['PULL_BLOCK']);
    });
  });

  it.each<[string, () => Promise<void>, () => Promise<unknown>, string[]]>([
    ['taken along', () => Promise.resolve(), () => pull(), []],
    ['fetched later', takeSome, () => audit().getMissing(), ['12', '21']],
    ['given back', () => pull(), () => audit().pushChapters(), []],
  ])(
    'whenever the app ends while tasks are %s, it holds those that are here, and no others',
    async (_, before, work, staying) => {
      // Lets the app end after 0, 1, 2 and more writes to the store, until the work gets through
      // without being cut. Every gap between two writes is tried this way, without the test having
      // to know how many there are.
      for (let changes = 0, isDone = false; !isDone; changes++) {
        device = new FakeDevice();
        server = new Server();
        await start();
        await before();
        // Counts down the writes that still go through. With 2, the first two are done and the
        // third hangs for good, and so does whatever waits for it.
        let left = changes;
        const store = TestBed.inject(KeyValueStore);
        const spies = (['set', 'update', 'updateAll'] as const).map((name) => {
          const change = store[name].bind(store) as (...args: unknown[]) => Promise<void>;
          return vi
            .spyOn(store, name)
            .mockImplementation((...args: unknown[]) =>
              left-- > 0 ? change(...args) : (never() as Promise<void>),
            );
        });
        // Work that isn't done after 60 ms counts as stuck at a blocked write, which is where the
        // app ends.
        isDone = await Promise.race([work().then(() => true), pause(60).then(() => false)]);
        for (const spy of spies) spy.mockRestore();
        await start();
        await openMenu();
        // The number of writes stands on both sides only to show in a failing test at which point
        // the app had ended.
        expect([changes, server.locked]).toEqual([changes, (await codes()).sort()]);
        expect(isOffline()).toBe(server.locked.length > 0);
        // Tasks that were here before the work began must be there still: after a first run
        // without 11 these are 12 and 21.
        expect(server.locked).toEqual(expect.arrayContaining(staying));
      }
    },
  );

  // A function declaration, so that the table above can name it before this line is reached.
  async function takeSome(): Promise<void> {
    server.troubles.push({ on: '/11/', how: refuse });
    await pull();
  }

  describe('sending them', () => {
    // Fits only the request that saves task 11; the locks and releases of the same task go to an
    // 'offline' path.
    const SAVE = 'save-task/1/2/11/';

    it.each<[string, () => Promise<void>]>([
      [
        'the request is lost',
        async () => {
          // With the list lost too, the device can't find out what became of the reading, so it
          // has to keep the task and the lock.
          server.troubles.push({ on: SAVE, how: loseRequest }, { on: 'today-summary', how: loseRequest });
          await audit().pushChapters();
          expect([await codes(), server.locked]).toEqual([
            ['11', '12', '21'],
            ['11', '12', '21'],
          ]);
        },
      ],
      [
        'the answer is lost, and the network with it',
        async () => {
          // Here the server has the reading already. The device can't know that yet, and the next
          // attempt must settle it from the list instead of sending it twice.
          server.troubles.push({ on: SAVE, how: loseAnswer }, { on: 'today-summary', how: loseRequest });
          await audit().pushChapters();
          expect(await codes()).toEqual(['11', '12', '21']);
        },
      ],
      [
        'only the answer is lost',
        async () => {
          // The list can still be read, so the matter is settled within the same run and nothing
          // stays behind.
          server.troubles.push({ on: SAVE, how: loseAnswer });
          await audit().pushChapters();
          expect(isOffline()).toBe(false);
        },
      ],
      [
        'the app ends before the answer',
        async () => {
          server.troubles.push({ on: SAVE, how: (work) => (work(), never()) });
          // Not awaited, because it never ends: it hangs with the former app, and the test goes on
          // once the server has the reading.
          void audit().pushChapters();
          await vi.waitFor(() => expect(server.saved).toHaveLength(1));
          await start();
        },
      ],
      [
        'the app ends between the answer and the store',
        async () => {
          // The answer is here, but the task isn't removed from the device before the app ends.
          // After the restart it looks unsent although the server has it.
          const remove = vi.spyOn(held(), 'remove').mockImplementation(never as () => Promise<void>);
          void audit().pushChapters();
          await vi.waitFor(() => expect(remove).toHaveBeenCalled());
          await start();
        },
      ],
    ])('each arrives once, though %s', async (_, cut) => {
      server.find('11/x/0').lectura = [record('1', DONE), record('2')]; // one was complete before
      await pull();
      await fillIn('11');
      await fillIn('12');
      await cut();
      if (isOffline()) await audit().pushChapters();
      // One save for each filled-in task, in order. Task 21 was never filled in and is only freed,
      // and sending again with nothing left is refused.
      expect(server.saved.map(({ body }) => body.codigo)).toEqual(['11', '12']);
      expect([await codes(), server.locked, isOffline()]).toEqual([[], [], false]);
      await expect(audit().pushChapters()).rejects.toThrow('PUSH_BLOCK');
    });

    it('sends again what was changed after its answer got lost', async () => {
      await pull();
      await fillIn('11');
      server.troubles.push({ on: SAVE, how: loseAnswer }, { on: 'today-summary', how: loseRequest });
      await audit().pushChapters();
      // Saved anew after the first sending, so the server's copy no longer stands for what is
      // here. The arrival of the older one must not let this value of 3 get lost.
      await held().saveChapterToStorage(4, task('11', { lectura: [record('1', { ...DONE, valor: 3 })] }));
      await audit().pushChapters();
      expect(server.saved.map(({ body }) => body.lectura?.[0]?.valor)).toEqual([undefined, 3]);
    });

    it('sends again what was lost on its way, though somebody has freed it by hand', async () => {
      await pull();
      await fillIn('11');
      // Makes the reading look as if it had been saved, since saving frees it too. But records 1
      // and 2 are still open on the server while they are complete here, so it can't have arrived
      // and is sent again within the same run.
      server.find('11/x/0').bloqueado = 'N';
      server.troubles.push({ on: SAVE, how: loseRequest });
      await audit().pushChapters();
      expect(server.saved).toHaveLength(1);
    });

    it.each<[string, (work: () => unknown) => unknown]>([
      ['', (work) => work()],
      [
        ', though its first answer gets lost',
        (work) => {
          work();
          // The server kept only record 1 of the two completed ones. The list therefore doesn't
          // prove that all arrived, the task is sent a second time, and that answer brings the
          // error to show.
          server.find('12/x/0').lectura = [record('1', DONE), record('2')];
          return loseRequest();
        },
      ],
    ])('names the task whose records the server could not save, and lets it go%s', async (_, how) => {
      await pull();
      await fillIn('12');
      server.troubles.push({ on: 'save-task/1/2/12/', how });
      await audit().pushChapters();
      expect(tell).toHaveBeenCalledWith(expect.stringContaining('Tarea 12<br>Valor imposible'));
      expect([await codes(), isOffline()]).toEqual([[], false]);
    });

    it('keeps a refused one and frees nothing, but sends the others', async () => {
      await pull();
      await fillIn('11');
      await fillIn('21', 9);
      server.troubles.push({ on: SAVE, how: refuse });
      await audit().pushChapters();
      // Task 21 is sent and gone. Task 12 wasn't filled in, but it keeps its lock too, as nothing
      // is given back while a refused task stays here.
      expect([await codes(), server.locked, isOffline()]).toEqual([['11', '12'], ['11', '12'], true]);
      expect(toasts().at(-1)).toContain('Tarea 11: La tiene otro');
      expect(log.logWarn.mock.calls.join()).toContain('Tarea 11');
      expect(log.logWarn.mock.calls.join()).not.toContain(TOKEN);
    });

    it('gives up what the back office has deleted, once the person agrees', async () => {
      await pull();
      await fillIn('11');
      await fillIn('21', 9);
      // Task 11 is gone from the server, so saving it is answered with 404. The other objects are
      // the same as before and keep their locks.
      server.plans = { 4: server.plans['4']!.filter(({ codigo }) => codigo !== '11'), 9: server.plans['9']! };
      await audit().pushChapters();
      expect([await codes(), isOffline()]).toEqual([['11', '12'], true]);
      // The first run got no consent and had to keep the task with its entries. Only the agreement
      // allows them to be dropped, and the last message then must not claim that tasks were sent.
      confirm.mockResolvedValue(true);
      await audit().pushChapters();
      expect([await codes(), server.locked, isOffline()]).toEqual([[], [], false]);
      expect(toasts().at(-1)).not.toContain('TASKS_SENT');
    });

    it.each<[string, ApiError, string | undefined]>([
      ['says nothing of one that is gone from the server', new ApiError('No', 404), undefined],
      ['names one that the server can’t free at present', new ApiError('No', 503), 'E:RECORD_STAYS_LOCKED'],
      ['names one that another device has by now', new ApiError('No', 409), 'E:RECORD_STAYS_LOCKED'],
      ['frees one later when something on the way answers', new ApiError('No', 404, '', 'proxy'), undefined],
    ])('gives back what nobody has filled in, and %s', async (_, failure, told) => {
      await pull();
      server.troubles.push({ on: 'offline/1/2/12/', how: () => Promise.reject(failure) });
      await audit().pushChapters();
      // The device lets the tasks go even when the release of 12 fails, so what nobody filled in
      // can't keep it offline.
      expect([await codes(), isOffline(), server.locked]).toEqual([[], false, ['12']]);
      expect(
        toasts()
          .find((text) => text.startsWith('E:'))
          ?.split(',')[0],
      ).toBe(told);
      // Only a 404 of the server itself proves that the reading is gone. The same status from
      // something on the way says nothing about it.
      const isGone = failure.status === 404 && failure.answered;
      expect(toasts().includes('UNBLOCK_OK')).toBe(isGone);
      await openMenu();
      // A plain 404 or 409 settles the matter, and the lock isn't touched again. After a 503 or
      // the proxy's answer the release is tried once more when the menu opens, and succeeds.
      expect(server.locked).toEqual(isGone || failure.status === 409 ? ['12'] : []);
    });

    it('frees them as the device that has locked them, whatever it is called by now', async () => {
      await pull();
      // The server compares tokens, so a release under the new one would be refused with 409. The
      // one that was used for locking has to be kept with the tasks.
      await settings().setValue(SETTING.DEVICE_CONFIG, { token_config: 'OTRO' });
      await audit().pushChapters();
      expect([server.locked, toasts().at(-1)]).toEqual([[], 'UNBLOCK_OK']);
    });

    it('changes nothing without a connection, and says so', async () => {
      await pull();
      isThere.mockResolvedValue(false);
      await audit().pushChapters();
      expect([await codes(), isOffline(), toasts().at(-1)]).toEqual([
        ['11', '12', '21'],
        true,
        'ApiError: TASKS_STAY_HERE',
      ]);
    });

    it('leaves to a colleague what was given back, though the answer got lost', async () => {
      await pull();
      server.troubles.push({ on: 'offline/1/2/11/', how: loseAnswer });
      await audit().pushChapters();
      // The server has freed task 11, and a colleague may be working on it by now. It must not be
      // possible to fill it in here any more, whatever became of the answer.
      await expect(fillIn('11')).rejects.toThrow('ya no está');
    });

    it('waits only a moment for a server that doesn’t answer', async () => {
      await pull();
      vi.useFakeTimers({ shouldAdvanceTime: true });
      server.troubles.push({ on: 'offline/1/2/12/', how: never });
      await fillIn('11');
      const pushing = audit().pushChapters();
      // Moves the clock before the run is awaited, since task 12 never gets its answer and the run
      // ends only when its patience does.
      await vi.advanceTimersByTimeAsync(6000);
      await pushing;
      expect([await codes(), toasts().at(-1)]).toEqual([[], 'TASKS_SENT']);
    });

    it('keeps what was filled in while others were being sent', async () => {
      await pull();
      await fillIn('11');
      // Fills in task 12 while 11 is being saved. Whether a task is still untouched must therefore
      // be looked up when it is given back, not when the run begins, or this entry would be lost.
      server.troubles.push({ on: SAVE, how: async (work) => (await fillIn('12'), work()) });
      await audit().pushChapters();
      expect([await codes(), server.locked, isOffline()]).toEqual([['12'], ['12'], true]);
    });

    it('sends and frees them for whom they were taken along', async () => {
      await settings().setValue(SETTING.TASKS_USER, { codigo: '5' } as never);
      await pull();
      // The menu forgets the chosen user, so the tasks themselves have to remember for whom they
      // were taken along.
      await settings().setValue(SETTING.TASKS_USER, undefined); // as the menu does
      await fillIn('11');
      server.asked.length = 0;
      await audit().pushChapters();
      // Three requests: the save of 11 and the releases of 12 and 21, each still for user 5.
      expect(server.asked.map(({ data }) => data['user_task_today'])).toEqual(['1_2_5', '1_2_5', '1_2_5']);
    });

    it('sends the phases that were saved, and nothing that only the device needs', async () => {
      // One record for each of three phases, with those given marked as done: phases(1) completes
      // the first and leaves two open, which is the count of 2 expected below.
      const phases = (...done: number[]) =>
        [1, 2, 3].map((numero_fase) =>
          record(String(numero_fase), { numero_fase, ...(done.includes(numero_fase) && DONE) }),
        );
      server.plans = { 4: [task('11', { lectura: phases() })] };
      await pull();
      await held().saveChapterToStorage(4, task('11', { lectura: phases(1) }), 1);
      expect(await held().list()).toMatchObject([{ cant_tareas: 2, cant_incidencias: 0 }]);
      await held().saveChapterToStorage(4, task('11', { lectura: phases(1, 2) }), 2);
      await audit().pushChapters();
      const [sent] = server.saved;
      expect(sent?.path).toMatch(/save-task\/1\/2\/11\/20270108\/0$/);
      expect(sent?.body.bloqueado).toBe('N');
      // Phase 3 was never saved, so its record must not be sent as if somebody had left it empty.
      expect(sent?.body.lectura?.map(({ codigo }) => codigo)).toEqual(['1', '2']);
      // Fields that start with an underscore belong to the device. Of these only the mark of the
      // change may go out, not what the device notes for sending and freeing.
      expect(JSON.stringify(sent?.body).match(/"_\w+/g)).toEqual(['"_isChapterModified']);
    });
  });

  describe('while they are here the device', () => {
    it('stays the same until they are sent', async () => {
      expect(await audit().mayChangeDevice()).toBe(true);
      await pull();
      expect([await audit().mayChangeDevice(), toasts().at(-1)]).toEqual([false, 'BLOCK_DEVICE']);
    });

    it.each([
      [true, true],
      [false, false],
    ])('is tied to a server that is there: %s', async (isServerThere, isTied) => {
      isThere.mockResolvedValue(isServerThere);
      // Without tasks the device isn't tied even to a server that answers; it takes both.
      expect(await audit().isTiedToServer()).toBe(false);
      await pull();
      expect(await audit().isTiedToServer()).toBe(isTied);
    });

    it('is left with a last question where the server is gone, and without one where only the locks stay', async () => {
      confirm.mockResolvedValue(true);
      await pull();
      isThere.mockResolvedValue(false);
      // Only the release of task 11 gets lost, so the closing message must name this one and not
      // the other two.
      server.troubles.push({ on: '/11/', how: loseRequest });
      expect(await audit().leaveDevice()).toBe(true);
      expect(confirm).toHaveBeenCalledExactlyOnceWith(
        expect.objectContaining({ message: 'LEAVE_DEVICE\nLEFT_LOCKED' }),
      );
      expect(tell).toHaveBeenCalledExactlyOnceWith('LEFT_LOCKED', 'OK', 'Tarea 11');
    });

    it.each([
      [true, [], []],
      [false, ['11', '12', '21'], ['11', '12', '21']],
    ])('is left only once people give them up: %s', async (isGivenUp, here, locked) => {
      expect(await audit().leaveDevice()).toBe(true);
      expect(confirm).not.toHaveBeenCalled();
      await pull();
      await fillIn('11');
      confirm.mockResolvedValue(isGivenUp);
      // Giving up drops the filled-in task 11 as well and frees all three on the server; a no
      // leaves tasks, locks and offline state as they were.
      expect(await audit().leaveDevice()).toBe(isGivenUp);
      expect(confirm.mock.lastCall?.[0]).toMatchObject({ message: 'LEAVE_DEVICE', loses: true });
      expect([await codes(), server.locked, isOffline()]).toEqual([here, locked, here.length > 0]);
    });
  });

  it('fills in one repetition and leaves the other as it was', async () => {
    // Both have the same code and date, so only the repetition tells them apart. Looking by code
    // alone would fill in the wrong one or both.
    server.plans = { 4: [task('11'), task('11', { idRepeticion: 1 })] };
    await pull();
    await held().saveChapterToStorage(4, task('11', { idRepeticion: 1, lectura: [record('1', DONE)] }));
    expect((await held().list()).map(({ _isChapterModified }) => !!_isChapterModified)).toEqual([
      false,
      true,
    ]);
    await expect(fillIn('99')).rejects.toThrow('ya no está');
  });
});
