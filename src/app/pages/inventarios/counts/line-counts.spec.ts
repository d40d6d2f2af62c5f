/*
 * Counts on one fake server line of 10 units and checks that what was typed or read ends up in it
 * once, whatever became of the request. The server, questions, toasts and texts are replaced,
 * while the counting classes behind LineCounts are the real ones and keep their records on a fake
 * device. A test sets the fate of the coming changes with `next`, counts, then compares the
 * server's line with the one CountedInventory shows. A lost answer also cuts the network, so the
 * count stays open until a later try calls `next` again and can read the line.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { NOTHING_ADDED } from './amounts';
import { waitingFigures } from './count-records';
import { CountedInventory } from './counted-inventory';
import { LineCounts } from './line-counts';

/** What becomes of a request that changes something. `away`: it never arrives, and the network is gone. */
type Fate = 'done' | 'refused' | 'away' | 'answer lost' | 'server breaks';

/** A server with one line. After a lost answer nothing reaches it until the next try. */
class Server {
  /**
   * Figures start as text and become numbers with the first change. A line that still says
   * '10.0000' was therefore never written, and tests that may meet either form compare by
   * `Number`.
   */
  line: ValidacionInventario = {
    ...{ empresa: '1', restaurante: '1', almacen: '1', inventario: '701', articulo: '62' },
    ...{ unidades: '10.0000', RestoVta: '0', kgs: '0', unidades_caja: '1' },
  };
  private fate: Fate = 'done';
  private isAway = false;

  /**
   * Holds for all changes until it is called again, and brings the network back.
   */
  next(fate: Fate): void {
    this.fate = fate;
    this.isAway = false;
  }

  /** Somebody else counts the same article. */
  countBeside(units: number): void {
    this.line = { ...this.line, unidades: String(Number(this.line.unidades) + units) };
  }

  async linea(): Promise<ValidacionInventario> {
    await Promise.resolve();
    if (this.isAway) throw new ApiError('Sin conexión', 0);
    return this.line;
  }

  /**
   * Replaces the totals, so a count that started from an old line would wipe out what others
   * added. `sumarALinea` adds to them instead.
   */
  guardarLinea(_: ValidacionInventario, total: { cantidad_real: number; peso_real: number }): Promise<void> {
    return this.change({ unidades: total.cantidad_real, kgs: total.peso_real });
  }

  readonly sumarALinea = vi.fn((_: ValidacionInventario, { unidades, peso }: Record<string, number>) =>
    this.change({ unidades: Number(this.line.unidades) + unidades!, kgs: Number(this.line.kgs) + peso! }),
  );

  /**
   * The order decides what a caller can find out later. A refusal throws before the line is
   * touched, while a lost answer and a broken server throw after it was stored. After the broken
   * server the line can still be read, so the same try can learn that it arrived.
   */
  private async change(fields: Partial<ValidacionInventario>): Promise<void> {
    await Promise.resolve();
    if (this.fate === 'refused') throw new ApiError('Lo cuenta otra tablet', 409);
    if (this.fate !== 'away') this.line = { ...this.line, ...fields };
    this.isAway = this.fate === 'away' || this.fate === 'answer lost';
    if (this.isAway) throw new ApiError('Sin conexión', 0);
    if (this.fate === 'server breaks') throw new ApiError('Sin memoria', 500);
  }
}

let device: FakeDevice;
let server: Server;
let counts: LineCounts;
const overlays = { decide: vi.fn<Overlays['decide']>() };
const helper = { displayToast: vi.fn() };

beforeEach(() => {
  // `overlays` and `helper` outlive a test: an answer set for `decide` in one would otherwise hold
  // in the next. Left unset, `decide` gives undefined, as when nobody answers.
  vi.resetAllMocks();
  device = new FakeDevice();
  server = new Server();
  TestBed.configureTestingModule({
    providers: [
      device.providers,
      { provide: InventariosService, useValue: server },
      { provide: Overlays, useValue: overlays },
      { provide: HelperService, useValue: helper },
      { provide: Texts, useValue: { get: (key: string) => key, say: String } },
    ],
  });
  counts = TestBed.inject(LineCounts);
  const inventory = { empresa: '1', restaurante: '1', almacen: '1', codigo: '701', nombre: 'Cámara' };
  TestBed.inject(CountedInventory).show(inventory, [server.line]);
});

const here = () => TestBed.inject(CountedInventory).lineOf('62');
/**
 * Changes the device still keeps because their outcome isn't known.
 */
const unseen = (): unknown[] => Object.values(device.entries.get('unseen_changes') ?? {});
/** Types so many units into a dialog that was opened before; gives what came of it. */
const save = async (unidades: number, fate: Fate = 'done', opening = 1) => {
  server.next(fate);
  const count = { line: here()!, added: { ...NOTHING_ADDED, unidades }, shelf: 0 };
  // A failure becomes its message, so that a table can go on to the next try and compare true,
  // false and texts alike.
  return counts.save(count, opening, false).catch((failure: Error) => failure.message);
};

describe('what is typed counts once', () => {
  // Each try gives the whole amount typed in the same opening, not a further one. After 5 arrived
  // unanswered the line has 15; typing 7 then sends the remaining 2, and typing 2 takes 3 off,
  // which makes 12. If the 7 is lost as well, 5 and 2 are joined to 7 and the third try has
  // nothing left to send.
  it.each<[string, [number, Fate][], number]>([
    ['at once', [[5, 'done']], 15],
    ['though the server broke after it', [[5, 'server breaks']], 15],
    ['after a refusal', [[5, 'refused'], [5, 'done']], 15], // prettier-ignore
    ['after it never arrived', [[5, 'away'], [5, 'away'], [5, 'done']], 15], // prettier-ignore
    ['after its answer was lost', [[5, 'answer lost'], [5, 'done']], 15], // prettier-ignore
    ['with more typed since', [[5, 'answer lost'], [7, 'done']], 17], // prettier-ignore
    ['with less typed since', [[5, 'answer lost'], [2, 'done']], 12], // prettier-ignore
    ['with another answer lost over that', [[5, 'answer lost'], [7, 'answer lost'], [7, 'done']], 17], // prettier-ignore
    ['back to what arrived first', [[5, 'answer lost'], [7, 'away'], [5, 'done']], 15], // prettier-ignore
    ['through a refusal between', [[5, 'answer lost'], [7, 'refused'], [7, 'done']], 17], // prettier-ignore
  ])('%s', async (_, tries, total) => {
    let outcome: unknown;
    for (const [units, fate] of tries) outcome = await save(units, fate);
    expect(outcome).toBe(true);
    expect(Number(server.line.unidades)).toBe(total);
    expect(Number(here()?.unidades)).toBe(total);
    // Nobody else counts here, so the line stands either as before the try or as after it, and no
    // person has to tell which.
    expect(overlays.decide).not.toHaveBeenCalled();
    expect(unseen()).toEqual([]);
  });
});

// The dialog still shows 10 while the server has 13. Totals are sent, so they must be built on the
// line read right before: from 10 they would come to 15 and lose the other 3.
it('adds to what others have counted since the dialog was opened', async () => {
  server.countBeside(3);
  await save(5);
  expect([server.line.unidades, here()?.unidades]).toEqual([18, 18]);
});

it('saves nothing without the line as it stands now', async () => {
  server.linea = () => Promise.reject(new ApiError('Sin conexión', 0));
  expect(await save(5)).toBe('Sin conexión');
  expect(server.line.unidades).toBe('10.0000');
});

// The lost 5 made 15 and the other person's 3 make 18, which is neither 10 nor 15. Yes leaves 18,
// no sends the 5 again for 23, and no answer stops the save with false.
describe('an answer was lost, and somebody else has counted since', () => {
  it.each<[string, boolean | undefined, unknown, number]>([
    ['it is among the units', true, true, 18],
    ['it is not', false, true, 23],
    ['nobody answers: it is not sent again', undefined, false, 18],
  ])('%s', async (_, isIncluded, outcome, total) => {
    overlays.decide.mockResolvedValue(isIncluded);
    await save(5, 'answer lost');
    server.countBeside(3);
    expect(await save(5)).toBe(outcome);
    expect(Number(server.line.unidades)).toBe(total);
  });
});

it('asks about a weight by what the article weighs now', async () => {
  const weighed = { line: here()!, added: { ...NOTHING_ADDED, peso: 2.5 }, shelf: 0 };
  // Without units the question has just the weight to name. The 4 kg set below match neither 0 nor
  // 2.5, so the figures alone can't settle it.
  server.line = { ...server.line, unidades: '0' };
  server.next('answer lost');
  await expect(counts.save(weighed, 1, false)).rejects.toThrow('Sin conexión');
  server.line = { ...server.line, kgs: '4.000' };
  server.next('done');
  await counts.save(weighed, 1, false);
  const words = {
    what: expect.stringMatching(/2,500\sKGs/) as string,
    units: expect.stringMatching(/4,000\sKGs/) as string,
  };
  expect(overlays.decide).toHaveBeenCalledExactlyOnceWith({ message: ['A:IS_COUNT_INCLUDED', words] });
});

// Another opening is another count, so nothing is subtracted: 15 and 2 make 17. The record of the
// first is dropped without a question.
it('asks nothing about a count that was left, once its line has been counted anew', async () => {
  await save(5, 'answer lost', 1);
  expect(unseen()).toHaveLength(1);
  await save(2, 'done', 2);
  expect(server.line.unidades).toBe(17);
  expect(unseen()).toEqual([]);
});

it('adds to a lot, which an answer that was lost doesn’t double', async () => {
  const label = { lote: 'L-1', controlar_lotes: 'S' } as const;
  const count = { line: server.line, added: { ...NOTHING_ADDED, unidades: 1, peso: 2.5 }, shelf: 0, label };
  server.next('answer lost');
  await expect(counts.scan(count, false)).rejects.toThrow('Sin conexión');
  server.next('done');
  // The lost try is found in the line, so this one is answered without sending. That closes it,
  // and the same label read once more is a new piece.
  expect(await counts.scan(count, false)).toBe(true);
  expect(server.line).toMatchObject({ unidades: 11, kgs: 2.5 });
  expect(server.sumarALinea.mock.calls.map(([, body]) => body)).toEqual([
    { peso: 2.5, unidades: 1, cajas: 0, lote: 'L-1', controlar_lotes: 'S', codigo_estanteria: 0 },
  ]);
  expect(await counts.scan(count, false)).toBe(true); // the next piece is as heavy
  expect(server.line.unidades).toBe(12);
});

// The fate of the 2.5 kg piece has to be noted when the 1.5 kg one is read, before that changes
// the line. After two more pieces the figures fit neither outcome. Either way the end is 13 units
// and 1.5 + 3 + 2.5 = 7 kg.
it.each(['answer lost', 'away'] as const)(
  'knows a label of which it was %s again, though more pieces were read before',
  async (fate) => {
    const piece = (peso: number) => ({
      ...{ line: server.line, shelf: 0, label: { lote: '', controlar_lotes: false } },
      added: { ...NOTHING_ADDED, unidades: 1, peso },
    });
    server.next(fate);
    await expect(counts.scan(piece(2.5), false)).rejects.toThrow('Sin conexión');
    server.next('done');
    for (const peso of [1.5, 3, 2.5]) expect(await counts.scan(piece(peso), false)).toBe(true);
    expect(server.line).toMatchObject({ unidades: 13, kgs: 7 });
    expect(overlays.decide).not.toHaveBeenCalled();
  },
);

it('counts a label on each shelf for itself, whatever became of it on the other', async () => {
  const elsewhere = server.line;
  // Bound before it is replaced: the new function calls it for the other shelves.
  const linea = server.linea.bind(server);
  server.linea = (_?: unknown, shelf?: unknown) => (shelf === 12 ? Promise.resolve(elsewhere) : linea());
  const read = (shelf: number) => {
    const added = { ...NOTHING_ADDED, unidades: 1 };
    return counts.scan({ line: elsewhere, added, shelf, label: { lote: '', controlar_lotes: false } }, false);
  };
  server.next('answer lost');
  await expect(read(11)).rejects.toThrow('Sin conexión');
  server.next('done');
  // Shelf 12 is counted without touching `server.line`, which plays shelf 11 here and must stay at
  // 11 units.
  server.sumarALinea.mockResolvedValueOnce();
  await read(12);
  await read(11); // it has arrived
  expect(server.sumarALinea.mock.calls.map(([, body]) => body['codigo_estanteria'])).toEqual([11, 12]);
});

it('names no article as counted in an inventory that was opened meanwhile', async () => {
  const added = { ...NOTHING_ADDED, unidades: 1 };
  const label = { lote: '', controlar_lotes: false };
  // Not awaited, so that the other inventory opens while the label is still on its way.
  const reading = counts.scan({ line: server.line, added, shelf: 0, label }, false);
  const other = { ...TestBed.inject(CountedInventory).inventory()!, codigo: '702' };
  TestBed.inject(CountedInventory).show(other, [{ ...server.line, inventario: '702' }]);
  counts.begin();
  expect(await reading).toBe(true);
  expect(counts.latest()).toEqual([]);
});

describe('without a network', () => {
  const count = () => ({ line: here()!, added: { ...NOTHING_ADDED, unidades: 2 }, shelf: 0 });

  it('waits on the device, one record an article', async () => {
    await counts.save(count(), 1, true);
    await counts.save({ ...count(), shelf: 12 }, 2, true);
    // Both counts go into one total by article, whatever their shelf: 10 + 2 + 2.
    expect(here()?.unidades).toBe(14);
    const waiting = TestBed.inject(CountedInventory).waiting();
    expect(waiting.map(waitingFigures)).toEqual([[14, 0]]);
    expect(JSON.parse(waiting[0]!.data)).toMatchObject({ codigo_estanteria: 0 }); // it has all shelves in it
  });

  it('is not counted when the device can’t write it', async () => {
    device.failure = new Error('Disco lleno');
    await expect(counts.save(count(), 1, true)).rejects.toThrow('Disco lleno');
    expect(here()?.unidades).toBe('10.0000');
  });

  it('has settled once no label is on its way any more', async () => {
    let refuse!: (reason: Error) => void;
    // Keeps the server's answer open until the test refuses it by hand.
    server.sumarALinea.mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
    const label = { lote: '', controlar_lotes: false };
    await counts.scan({ ...count(), label }, true);
    const settled = vi.fn();
    const settling = counts.settled().then(settled);
    await new Promise((resolve) => setTimeout(resolve, 5));
    expect(settled).not.toHaveBeenCalled();
    refuse(new ApiError('Lo cuenta otra tablet', 409));
    await settling;
    // Settling includes taking the label back, so 12 is 10 again without further waiting.
    expect(here()?.unidades).toBe(10);
  });

  it('takes a label back that the server refuses, not one that it wasn’t told of', async () => {
    server.next('away');
    await counts.scan(count(), true);
    server.next('refused');
    await counts.scan(count(), true);
    expect(here()?.unidades).toBe(14);
    // The refused label's 2 units go. Those of the one that never arrived stay, since the device's
    // total still has to bring them.
    await vi.waitFor(() => expect(here()?.unidades).toBe(12));
    expect(helper.displayToast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(': 2 UNITS'));
  });
});
