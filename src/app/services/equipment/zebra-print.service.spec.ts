/*
 * Runs the print queue on a store in memory and a stubbed sender, and checks order, retries,
 * removal, cancelling, storage failures and what starts a pass. `startApp` builds a new service
 * over the same `store`, so stored labels outlive what the service remembers. Tests steer the
 * outcome through `off`, `pause` and `broken`, which are read at each call and so can change while
 * a pass runs. An enqueue leaves its pass running in the background, so tests wait for its end
 * before they look at the results.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { PrintJob } from '../../domain/equipment/print-job';
import { PrintQueueStore } from '../../platform/equipment/print-queue-store';
import { ShellLog } from '../../platform/shell-log';
import { TcpService } from './tcp.service';
import { ZebraPrintService } from './zebra-print.service';

/** The device's stored labels; `broken` names the operations that fail. */
class FakeStore implements PrintQueueStore {
  readonly jobs = new Map<string, PrintJob>();
  broken: (keyof PrintQueueStore)[] = [];

  addMany = (jobs: PrintJob[]) => this.turn('addMany', () => jobs.forEach((job) => this.put(job)));
  /**
   * The ids are version 7 uuids, which grow with time, so sorting by id gives the order in which
   * labels were queued.
   */
  getAll = () => this.turn('getAll', () => [...this.jobs.values()].sort((a, b) => (a.id < b.id ? -1 : 1)));
  has = (id: string) => this.turn('has', () => this.jobs.has(id));
  /**
   * Writes only over a label that is still there, so a late update can't bring a removed one back.
   */
  update = (job: PrintJob) => this.turn('update', () => this.jobs.has(job.id) && this.put(job));
  remove = (id: string) => this.turn('remove', () => void this.jobs.delete(id));
  clear = () => this.turn('clear', () => this.jobs.clear());
  /**
   * Takes no lock and never looks at `broken`; a test that needs it to fail must spy on it.
   */
  exclusively = (work: () => Promise<void>) => work();

  private put(job: PrintJob): void {
    this.jobs.set(job.id, structuredClone(job));
  }

  /**
   * The `never` lets one helper serve operations with different result types. A broken operation
   * fails before `work` runs and leaves `jobs` as it was.
   */
  private async turn(operation: keyof PrintQueueStore, work: () => unknown): Promise<never> {
    await Promise.resolve();
    if (this.broken.includes(operation)) throw new Error(`Disco lleno: ${operation}`);
    return work() as never;
  }
}

describe('ZebraPrintService', () => {
  let store: FakeStore;
  let queue: ZebraPrintService;
  /** What came out, as "printer label". */
  let printed: string[];
  /** Printers that are off. */
  let off: Set<string>;
  /** While set, printers wait for it before they answer. */
  let pause: Promise<void> | undefined;
  // `off` is read after the wait, so a held label fails only once `pause` is over.
  const sendRaw = vi.fn(async (ip: string, data: string) => {
    await pause;
    if (off.has(ip)) throw new Error('Apagada');
    printed.push(`${ip} ${data}`);
  });

  /** The app as it starts: what it remembered is gone, what it stored is there. */
  function startApp(): ZebraPrintService {
    // Throws away the old injector, and with it the ids the service held as sent or removed.
    // `store` must be set before.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: PrintQueueStore, useValue: store },
        { provide: TcpService, useValue: { sendRaw } },
        { provide: ShellLog, useValue: { write: vi.fn() } },
      ],
    });
    return TestBed.inject(ZebraPrintService);
  }

  /** A reply with labels given as "printer label". */
  const reply = (...labels: string[]) => ({
    impresiones_ip: labels.map((label) => {
      // A label without a space, such as "A", leaves `data` undefined, which makes it incomplete.
      const [ip, data] = label.split(' ');
      return { ip, data, nombre: data };
    }),
  });
  // Printer, label and failed attempts: "A 1 2" is label 1 for printer A after two failures.
  const waiting = () => queue.queue$.value.map(({ ip, nombre, intentos }) => `${ip} ${nombre} ${intentos}`);
  const idOf = (name: string) => queue.queue$.value.find(({ nombre }) => nombre === name)!.id;
  const status = () => queue.status$.value;
  // Can't succeed too early: `drain` sets `printing` before its first await, thus before
  // `enqueueFromResponse` resolves.
  const passEnds = () => vi.waitFor(() => expect(status().printing).toBe(false));

  /** Stores the labels and holds the printers back once the first one is being sent. */
  async function sendingFirstOf(...labels: string[]): Promise<() => Promise<void>> {
    let resume!: () => void;
    pause = new Promise((resolve) => (resume = resolve));
    await queue.enqueueFromResponse(reply(...labels));
    // Counts from the start of the test, so this helper works only before anything else was sent.
    await vi.waitFor(() => expect(sendRaw).toHaveBeenCalledTimes(1));
    return () => {
      pause = undefined;
      resume();
      return passEnds();
    };
  }

  beforeEach(() => {
    vi.spyOn(console, 'warn').mockReturnValue();
    sendRaw.mockClear();
    store = new FakeStore();
    printed = [];
    off = new Set();
    pause = undefined;
    queue = startApp();
  });
  afterEach(() => void vi.useRealTimers());

  it('prints the labels of a reply in their order and forgets them', async () => {
    const labels = Array.from({ length: 50 }, (_, index) => `A ${index}`);
    await queue.enqueueFromResponse(reply(...labels));
    await passEnds();
    expect(printed).toEqual(labels);
    expect(store.jobs.size).toBe(0);
    expect(status()).toEqual({ pending: 0, printing: false, error: '', storageError: '', activeJobId: '' });
  });

  it('tries a printer that is off once in a pass, with its oldest label, and goes on with the others', async () => {
    off.add('A');
    await queue.enqueueFromResponse(reply('A 1', 'A 2', 'B 1', 'A 3', 'B 2'));
    await passEnds();
    expect(printed).toEqual(['B 1', 'B 2']);
    // A 1 failed once; A 2 and A 3 were passed over without an attempt, so that they can't come
    // out before it.
    expect(waiting()).toEqual(['A 1 1', 'A 2 0', 'A 3 0']);
    expect(status()).toMatchObject({ pending: 3, error: 'A: Apagada' });

    // The attempts are stored with the label, so the new service counts on from 1 to 2.
    queue = startApp();
    await queue.drain();
    expect(waiting()).toEqual(['A 1 2', 'A 2 0', 'A 3 0']);
    off.clear();
    await queue.drain();
    expect(printed).toEqual(['B 1', 'B 2', 'A 1', 'A 2', 'A 3']);
    expect(status()).toMatchObject({ pending: 0, error: '' });
  });

  it('prints what arrives during a pass right after it', async () => {
    const goOn = await sendingFirstOf('A 1');
    // The running pass took its list before A 2 came. The `drain` of this enqueue returns at once,
    // and the end of the pass starts another.
    await queue.enqueueFromResponse(reply('A 2'));
    expect(waiting()).toEqual(['A 1 0', 'A 2 0']);
    await goOn();
    await vi.waitFor(() => expect(printed).toEqual(['A 1', 'A 2']));
  });

  describe.each([
    ['comes out', false],
    ['fails', true],
  ])('while a label is being sent that then %s', (_, fails) => {
    beforeEach(() => void (fails && off.add('A')));

    it('its removal counts no attempt and brings nothing back', async () => {
      const goOn = await sendingFirstOf('A 1', 'B 2');
      // The service notes the id as removed, and `printAll` then skips the outcome of the sending,
      // so neither `update` nor an error follows.
      await queue.removeJob(idOf('1'));
      expect(waiting()).toEqual(['B 2 0']);
      expect(status()).toMatchObject({ pending: 1, activeJobId: '' });
      await goOn();
      expect(printed).toEqual(fails ? ['B 2'] : ['A 1', 'B 2']);
      expect(store.jobs.size).toBe(0);
      expect(status().error).toBe('');
    });

    it('emptying the queue ends the pass', async () => {
      const goOn = await sendingFirstOf('A 1', 'B 2');
      await queue.clearQueue();
      await goOn();
      // B 2 isn't sent in either case, because the pass looks at `isCancelled` as soon as the
      // first sending ends.
      expect(printed).toEqual(fails ? [] : ['A 1']);
      expect(store.jobs.size).toBe(0);
      expect(status()).toEqual({ pending: 0, printing: false, error: '', storageError: '', activeJobId: '' });
    });
  });

  it('does not print what another window removed', async () => {
    const goOn = await sendingFirstOf('A 1', 'A 2', 'A 3');
    // Goes past the service, whose own list still has label 2; only the `has` check before sending
    // can notice.
    store.jobs.delete(idOf('2'));
    await goOn();
    expect(printed).toEqual(['A 1', 'A 3']);
  });

  it('never prints a label again that it could not delete', async () => {
    store.broken = ['remove'];
    await queue.enqueueFromResponse(reply('A 1', 'A 2'));
    await passEnds();
    // The failed deletion ended the pass, so A 1 is remembered as sent while A 2 has not been
    // tried yet.
    expect(status()).toMatchObject({ pending: 2, storageError: 'Disco lleno: remove' });
    await expect(queue.removeJob(idOf('1'))).rejects.toThrow('Disco lleno');

    store.broken = [];
    await queue.drain(); // leaves the label alone that somebody wanted removed
    // This pass finds A 1 in `sent` and so only deletes it.
    await queue.drain();
    expect(printed).toEqual(['A 1', 'A 2']);
    expect(status()).toMatchObject({ pending: 0, storageError: '' });
  });

  it('shows no error of a label that is gone', async () => {
    off.add('A');
    await queue.enqueueFromResponse(reply('A 1', 'A 2'));
    await passEnds();
    await queue.removeJob(idOf('2'));
    expect(status().error).toBe('A: Apagada');
    await queue.removeJob(idOf('1'));
    expect(status().error).toBe('');
  });

  it.each(['getAll', 'has', 'update', 'exclusively'] as const)(
    'ends a pass that meets a broken %s, says so, and recovers',
    async (operation) => {
      if (operation === 'exclusively') {
        vi.spyOn(store, operation).mockRejectedValueOnce(new Error('Disco lleno: exclusively'));
      }
      store.broken = [operation];
      // `update` is reached only after a failed sending, so the first printer must be off. The
      // broken call then ends the pass before B 1.
      off.add('A');
      await queue.enqueueFromResponse(reply('A 1', 'B 1'));
      await passEnds();
      expect(printed).toEqual([]);
      expect(status()).toMatchObject({ printing: false, storageError: `Disco lleno: ${operation}` });

      store.broken = [];
      off.clear();
      await queue.drain();
      expect(printed).toEqual(['A 1', 'B 1']);
      expect(status().storageError).toBe('');
    },
  );

  it('refuses a reply as a whole, and says so until labels can be stored again', async () => {
    const INCOMPLETE = 'La respuesta contiene una etiqueta sin datos o sin dirección de impresora';
    await expect(queue.enqueueFromResponse([reply('A 1'), reply('A')])).rejects.toThrow(INCOMPLETE);
    expect(store.jobs.size).toBe(0);
    // A pass that goes well clears only `drainError`, and an empty reply returns early, so the
    // enqueue error stays.
    await queue.drain();
    await queue.enqueueFromResponse({ impresiones_ip: [] });
    expect(status().storageError).toBe(INCOMPLETE);

    store.broken = ['addMany'];
    await expect(queue.enqueueFromResponse(reply('A 1'))).rejects.toThrow('Disco lleno');
    expect(status().storageError).toBe('Disco lleno: addMany');
    store.broken = [];
    await queue.enqueueFromResponse(reply('A 1'));
    expect(status().storageError).toBe('');
  });

  it('keeps the labels when the queue can’t be emptied', async () => {
    off.add('A');
    await queue.enqueueFromResponse(reply('A 1'));
    await passEnds();
    store.broken = ['clear'];
    await expect(queue.clearQueue()).rejects.toThrow('Disco lleno');
    expect(status()).toMatchObject({ pending: 1, storageError: 'Disco lleno: clear' });
  });

  it('starts passes by itself: at once, every 15 seconds, and when network or app are back', async () => {
    vi.useFakeTimers();
    // Each pass that gets under way calls `exclusively` once, so its calls count the passes.
    const passes = vi.spyOn(store, 'exclusively');
    queue.startDrain();
    queue.startDrain();
    const causes: [string, () => unknown][] = [
      ['start', () => undefined],
      ['time', () => vi.advanceTimersByTimeAsync(15_000)],
      ['network', () => window.dispatchEvent(new Event('online'))],
      ['app', () => document.dispatchEvent(new Event('resume'))],
    ];
    for (const [index, [cause, happen]] of causes.entries()) {
      await happen();
      // Lets the pass end; `drain` ignores a cause that comes while one is running.
      await vi.advanceTimersByTimeAsync(0);
      expect(passes, cause).toHaveBeenCalledTimes(index + 1);
    }
  });
});
