/*
 * Drives the print queue panel with a status and a queue that the tests push by hand, and checks
 * the messages and texts that come of them. `open` sets both and creates the panel, `follow`
 * pushes later statuses one by one, and `told` and `texts` read the outcome. The subjects, the
 * mocks and `panel` are shared, so a test begins with `open`.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { PrintStatus, QueuedLabel } from '../../domain/equipment/print-job';
import { ZebraPrintService } from '../../services/equipment/zebra-print.service';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { Texts } from '../../services/texts';
import { ZebraPrintQueueComponent } from './zebra-print-queue.component';

const WELL: PrintStatus = { pending: 0, printing: false, error: '', storageError: '' };
const FAILED = { ...WELL, pending: 1, error: '10.0.0.9: Timeout' };
/**
 * Months count from 0 and the time is local, so `createdAt` reads 05/01 04:03 in whatever time
 * zone the tests run.
 */
const LABEL: QueuedLabel = {
  id: 'a',
  ip: '10.0.0.9',
  nombre: 'Croquetas',
  createdAt: new Date(2026, 0, 5, 4, 3).getTime(),
  intentos: 2,
  lastError: 'Timeout',
};

let panel: ComponentFixture<ZebraPrintQueueComponent>;
/**
 * The panel needs a first value at the moment it subscribes and would throw without one, hence
 * subjects that hold a value.
 */
const status = new BehaviorSubject(WELL);
const queue = new BehaviorSubject<readonly QueuedLabel[]>([]);
const clearQueue = vi.fn();
const helper = { displayToast: vi.fn<(key: string) => void>(), closeMessages: vi.fn() };
/** What the messages said, oldest first. */
const told = () => helper.displayToast.mock.calls.map(([key]) => key.replace('ZEBRA_PRINT_QUEUE_', ''));

beforeEach(() => {
  // Calls recorded by an earlier test would otherwise count in `told` and in the checks for a
  // single call.
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: HelperService, useValue: helper },
      { provide: Overlays, useValue: { confirm: () => Promise.resolve(true) } },
      { provide: Texts, useValue: { get: (key: string) => key.replace('ZEBRA_PRINT_QUEUE_', '') } },
      { provide: ZebraPrintService, useValue: { status$: status, queue$: queue, clearQueue } },
    ],
  });
});

/**
 * The subjects still hold what the test before left in them, so both are set before the panel
 * subscribes.
 */
async function open(first: PrintStatus, labels = [LABEL]): Promise<void> {
  status.next(first);
  queue.next(labels);
  panel = TestBed.createComponent(ZebraPrintQueueComponent);
  await panel.whenStable();
}
async function follow(...records: PrintStatus[]): Promise<void> {
  for (const record of records) {
    status.next(record);
    await panel.whenStable();
  }
}
async function tap(selector: string): Promise<void> {
  (panel.nativeElement as HTMLElement).querySelector<HTMLElement>(selector)?.click();
  await panel.whenStable();
}
const texts = (selector: string) =>
  Array.from((panel.nativeElement as HTMLElement).querySelectorAll(selector), ({ textContent }) =>
    textContent.trim(),
  );

describe('the message about a failure', () => {
  // Another try while the last error still stands; `printed` is a pass under way without an error.
  const pass = { ...FAILED, printing: true };
  const printed = { ...WELL, printing: true };
  // A run of failures ends with a status that has neither an error nor a pass under way: after
  // FAILED, `printed` leaves the run open and the next FAILED is silent, while WELL ends it and
  // the next FAILED is told.
  it.each([
    ['once for a printer that stays dead', [FAILED, pass, FAILED, pass, FAILED], ['ERROR']],
    ['once while no pass has ended well', [FAILED, printed, FAILED], ['ERROR']],
    ['again after all was well', [FAILED, printed, WELL, FAILED], ['ERROR', 'ERROR']],
    ['once for two failures, the graver', [{ ...FAILED, storageError: 'Disco lleno' }], ['STORAGE_ERROR']],
  ])('comes %s', async (_, [first = WELL, ...records], expected) => {
    await open(first);
    await follow(...records);
    expect(told()).toEqual(expected);
  });

  it('goes when the labels are printed', async () => {
    await open(FAILED);
    expect(helper.closeMessages).not.toHaveBeenCalled();
    await follow(WELL);
    expect(helper.closeMessages).toHaveBeenCalledOnce();
  });
});

it('counts the try under way, and takes the address for a name that is missing', async () => {
  const nameless = { ...LABEL, id: 'b', nombre: '', intentos: 0, lastError: '' };
  // Label a has 2 tries behind it and is the active one, so it shows 3. Label b has its address as
  // the title and not a second time below, which leaves it three texts against four.
  await open({ ...FAILED, pending: 2, printing: true, activeJobId: 'a' }, [LABEL, nameless]);
  await tap('.summary');
  expect(texts('li strong')).toEqual(['Croquetas', '10.0.0.9']);
  expect(texts('li span')).toEqual([
    '05/01 04:03',
    '10.0.0.9',
    'PRINTING',
    'ATTEMPTS: 3',
    '05/01 04:03',
    'WAITING',
    'ATTEMPTS: 0',
  ]);
  await follow(FAILED);
  expect(texts('li.failed span')).toEqual(['05/01 04:03', '10.0.0.9', 'FAILED', 'ATTEMPTS: 2']);
});

it('comes back closed after the last label', async () => {
  await open(FAILED);
  await tap('.summary');
  expect(texts('li')).toHaveLength(1);
  // The queue keeps its label here: the status alone, with nothing pending and no failure, closes
  // the panel.
  await follow(WELL);
  expect(texts('*')).toEqual([]);
  await follow(FAILED);
  expect(texts('.count')).toEqual(['1']);
  expect(texts('li')).toEqual([]);
});

it('leaves it to the status to tell that the queue could not be emptied', async () => {
  clearQueue.mockRejectedValue(new Error('Disco lleno'));
  await open(FAILED);
  await tap('.summary');
  await tap('.actions ion-button'); // a failure that nobody handles fails this test
  // The call is made only after the confirmation has resolved, so the test waits for it.
  await vi.waitFor(() => expect(clearQueue).toHaveBeenCalledOnce());
});
