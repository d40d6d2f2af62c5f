/*
 * Runs the two dialogs that read sealed pieces, one for an ingredient and one for a selection
 * production, as rendered components with their services replaced by mocks. Seals come in as key
 * presses on the document body, and what follows is read back from the rendered rows, the totals,
 * the toasts and the calls that the mocks received. The tests share one `dialog` fixture and the
 * mocks, which are reset before each test. A test has to open a dialog before it scans or presses,
 * because the helpers work on the fixture opened last.
 */
import { ErrorHandler, Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { ScaleTakeover } from '../../../../modal/select-balanza/scale-takeover';
import { DesgloseLote, Escandallo } from '../../../../models/escandallo';
import { Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { CodeScanner } from '../../../../platform/camera/code-scanner';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ProduccionService } from '../../produccion.service';
import { SetPrecintosMateriaPrimaModal } from './set-precintos-materia-prima.modal';
import { SetPrecintosSeleccionModal } from './set-precintos-seleccion.modal';

/**
 * Has to equal the toast of `readSeal` letter for letter, since `told()` is compared by whole
 * messages.
 */
const REPEATED = 'Ya se ha leído el mismo precinto anteriormente';

/**
 * Typed by the real service, so a changed signature shows up when the spec is type-checked. A
 * dialog that calls a method not listed here fails, as the object has no other.
 */
const productions = {
  buscarPrecinto: vi.fn<ProduccionService['buscarPrecinto']>(),
  estado: vi.fn<ProduccionService['estado']>(),
  detallesSeleccion: vi.fn<ProduccionService['detallesSeleccion']>(),
  leerPrecinto: vi.fn<ProduccionService['leerPrecinto']>(),
  pausar: vi.fn<ProduccionService['pausar']>(),
  totalMateriaPrima: vi.fn<ProduccionService['totalMateriaPrima']>(),
};
const dismiss = vi.fn();
const displayToast = vi.fn<(message: string) => void>();
/**
 * The toasts in the order they were shown, since the start of the test.
 */
const told = () => displayToast.mock.calls.map(([message]) => message);
const handleError = vi.fn();
const navigateForward = vi.fn();
/** The weigh-article page; it closes with {`peso`} or with false. */
const weigh = vi.fn();

let dialog: ComponentFixture<unknown>;

beforeEach(() => {
  // Also drops the implementations and the answers still queued by `mockResolvedValueOnce`, so
  // none leaks into the next test. This hook runs before those inside the `describe` blocks, so
  // what they set up stays.
  vi.resetAllMocks();
  productions.estado.mockResolvedValue({} as Produccion);
  Element.prototype.scrollIntoView = vi.fn(); // the test's browser lacks it
  // `loading` runs its work at once and passes the result on. `open` is the `weigh` mock whatever
  // page is asked for, so a scale dialog opened by mistake would count as a weighing too.
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: CodeScanner, useValue: {} },
      { provide: ErrorHandler, useValue: { handleError } },
      { provide: HelperService, useValue: { displayToast } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: NavController, useValue: { navigateForward } },
      { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work(), open: weigh } },
      { provide: ProduccionService, useValue: productions },
      { provide: ScaleTakeover, useValue: {} },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
});

async function open(component: Type<unknown>, inputs: Record<string, unknown>): Promise<void> {
  dialog = TestBed.createComponent(component);
  // The inputs are set before the first settling, so the required ones have a value when the
  // template first reads them.
  for (const [name, value] of Object.entries(inputs)) dialog.componentRef.setInput(name, value);
  await settle();
}

async function settle(): Promise<void> {
  // A timer fires only after the pending promise callbacks have run, so chains of resolved mocks
  // get to their end before the rendering is awaited.
  await new Promise((resolve) => setTimeout(resolve));
  await dialog.whenStable();
}

async function scan(...seals: string[]): Promise<void> {
  // 'A1' becomes the keys 'A', '1' and 'Enter'. Nothing is awaited between seals, so those of one
  // call all arrive before the first lookup is answered; use separate calls to have the earlier
  // ones listed first.
  for (const key of seals.flatMap((seal) => [...seal, 'Enter'])) {
    document.body.dispatchEvent(new KeyboardEvent('keypress', { key, bubbles: true }));
  }
  await settle();
}

const texts = (selector: string) =>
  [...(dialog.nativeElement as HTMLElement).querySelectorAll(selector)].map((one) => one.textContent.trim());
const seals = () => texts('.seal strong');
const weights = () => texts('.weight strong');
/**
 * Weight first, then units, as `SealReading` places its two outputs.
 */
const totals = () => texts('output');

async function press(selector: string): Promise<void> {
  // Clicks the first match only, so with several rows it is the top one that is weighed or
  // removed. A missing element throws and fails the test.
  (dialog.nativeElement as HTMLElement).querySelector<HTMLElement>(selector)!.click();
  await settle();
}
const pressWeigh = () => press('.weigh');
const pressRemove = () => press('.actions button:last-child');

describe('the sealed pieces of an ingredient', () => {
  // Stands for a piece the line had before the dialog opened. Tests take a copy, because the
  // dialog may change it.
  const OWN: DesgloseLote = { precinto: 'A0', peso: 5, units: 1, editable: true };
  let line: Escandallo;

  beforeEach(() => {
    line = { art_asociado: '43', empresa: '1', tipo_cant: 'P' };
    // The seal decides the answer: 'A1' weighs '1.5' and 'A2' weighs '2.5', given as text, while a
    // seal without the leading 'A', such as 'B9', finds nothing.
    productions.buscarPrecinto.mockImplementation((_, __, ___, seal) =>
      Promise.resolve(
        seal.startsWith('A')
          ? [
              {
                peso: `${seal.slice(1)}.5`,
                produccion_clave: '1196_1',
                produccion_idRegistroLote: 7,
                produccion_lote: 'L',
              },
            ]
          : [],
      ),
    );
  });
  const openFor = (inputs: Record<string, unknown> = {}) =>
    open(SetPrecintosMateriaPrimaModal, {
      escandallo: line,
      lote_desglose: line.desglose_lotes ?? [],
      cod_restaurante: '2',
      selected_balanza: { codigo: '1' },
      ...inputs,
    });

  it('are read once each, newest first, and go to the line with their totals', async () => {
    await openFor();
    // The second 'A1' is refused because the first is still being looked for; in the next scan
    // 'A2' is refused because it is listed by then. These are two separate conditions in
    // `readSeal`.
    await scan('A1', 'A2', 'A1'); // the lookups run side by side
    await scan('A2', 'B9');
    expect(seals()).toEqual(['A2', 'A1']);
    expect(totals()).toEqual(['4,000', '2']);
    const missing = 'No se ha encontrado ningún artículo con el precinto leído  (B9)';
    expect(told()).toEqual([REPEATED, REPEATED, missing]);

    // The newest piece is on top, so this removes 'A2' and leaves the 1.5 kg of 'A1'.
    await pressRemove();
    expect(totals()).toEqual(['1,500', '1']);
    await scan('A2'); // a deleted one may be read again
    await press('ion-footer ion-button');
    expect(line).toMatchObject({ isValidated: true, cantidad_restada: 4, unidades_en_articulos_peso: 2 });
    // The removed 'A2' stays in the line, marked `borrado`, beside its new reading. The totals
    // pass over it: 1.5 + 2.5 = 4 kg in 2 units, not 6.5 in 3.
    expect(line.desglose_lotes).toEqual([
      expect.objectContaining({ precinto: 'A1', peso: 1.5, units: 1, produccion_lote: 'L', editable: false }),
      expect.objectContaining({ precinto: 'A2', borrado: true }),
      expect.objectContaining({ precinto: 'A2', peso: 2.5 }),
    ]);
    expect(dismiss).toHaveBeenCalledWith({ desglose: line.desglose_lotes, isValidated: true });
  });

  it('begin without a weight when each is weighed, and keep it when a weighing gives none', async () => {
    await openFor({ permitir_pesar_con_precinto: true });
    await scan('A1');
    expect(weights()).toEqual(['0,000']);
    // The three answers are a weight, a zero and a page closed without one. `weigh` turns the last
    // two into 0, which must not overwrite the 1.234 kg.
    weigh.mockResolvedValueOnce({ peso: 1.234 }).mockResolvedValueOnce({ peso: 0 }).mockResolvedValue(false);
    for (let times = 0; times < 3; times++) await pressWeigh();
    expect(weigh).toHaveBeenCalledTimes(3);
    expect(weights()).toEqual(['1,234']);
    expect(totals()).toEqual(['1,234', '1']);
  });

  // Each row holds a name, the button to press and the totals the line must then have. The piece
  // starts at 5 kg, so 3 and 0 can only come from the change.
  it.each([
    ['weighed', pressWeigh, { cantidad_restada: 3, unidades_en_articulos_peso: 1 }],
    ['deleted', pressRemove, { cantidad_restada: 0, unidades_en_articulos_peso: 0 }],
  ])(
    'one that the line has already changes it at once when %s, however the dialog is closed',
    async (_, change, result) => {
      line.desglose_lotes = [{ ...OWN }];
      weigh.mockResolvedValue({ peso: 3 });
      await openFor();
      await change();
      // The footer button isn't pressed, so the newly read 'A1' must not reach the line, whereas
      // the change to its own piece already has.
      await scan('A1');
      expect(line).toMatchObject(result);
      expect(line.desglose_lotes).toHaveLength(1);
    },
  );

  it('leave the line as it was when none was read', async () => {
    await openFor();
    await press('ion-footer ion-button');
    expect(dismiss).toHaveBeenCalledWith({ desglose: [], isValidated: false });
    expect(line).toEqual({ art_asociado: '43', empresa: '1', tipo_cant: 'P' });
  });
});

describe('the pieces of a selection production', () => {
  const KEY = { empresa: '1', restaurante: '1', num_prod: '1204', num_lin: '1' };
  const PRODUCTION = { ...KEY, lote: 'L', articulo: '32', articulo_data: { codigo: '32' }, idBalanza: '0' };
  // The piece number is the seal without its first letter, so 'A2' becomes '2'. `withPieces`
  // merges by that number: seals that differ only in the letter would replace each other.
  const piece = (seal: string, peso: number): ProduccionDetalle => ({
    ...KEY,
    num_det: seal.slice(1),
    articulo: '32',
    codigo_precinto_seleccion: seal,
    peso,
    unidades: '1',
    objMateriaPrimaLote: { articulo: '43', articulo_produccion: '32' },
  });
  /** What the server holds. */
  let taken: ProduccionDetalle[];

  beforeEach(() => {
    taken = [piece('A1', 1)];
    // Hands out a copy, so a later `push` to `taken` can't alter a list the dialog already holds.
    productions.detallesSeleccion.mockImplementation(() => Promise.resolve([...taken]));
    productions.leerPrecinto.mockImplementation((_, __, seal) => {
      taken.push(piece(seal, 2));
      return Promise.resolve(taken.slice(-1));
    });
    productions.pausar.mockResolvedValue(PRODUCTION as unknown as Produccion);
  });
  const openWith = (produccion: unknown = PRODUCTION, permitir_pesar_con_precinto = false) =>
    open(SetPrecintosSeleccionModal, {
      produccion,
      permitir_pesar_con_precinto,
      selected_balanza: { codigo: '1' },
    });

  it('a seal that is listed or on its way is not sent again', async () => {
    await openWith();
    await scan('A1', 'A2', 'A2', 'A3');
    // A single settling may end before the readings are all done, so this settles again until the
    // three rows are there.
    await vi.waitFor(async () => {
      await settle();
      expect(seals()).toEqual(['A1', 'A2', 'A3']);
    });
    // 'A1' was listed from the start and the second 'A2' was on its way, hence two sendings and
    // two toasts. The total is 1 + 2 + 2 = 5 kg.
    expect(productions.leerPrecinto.mock.calls.map(([, , seal]) => seal)).toEqual(['A2', 'A3']);
    expect(told()).toEqual([REPEATED, REPEATED]);
    expect(totals()).toEqual(['5,000', '3']);
  });

  it('the pause states what the server has taken, and is not repeated when the next page fails', async () => {
    navigateForward.mockRejectedValueOnce(new Error('Sin conexión'));
    await openWith();
    // The dialog still lists 'A1' with 1 kg, so 3.5 kg in 2 units can only come from asking the
    // server again.
    taken = [piece('A2', 2), piece('A3', 1.5)]; // the replies to two readings and a removal were lost
    const modal = dialog.componentInstance as { finalizar(): Promise<void> };
    // Called directly, because a click gives no promise whose rejection could be checked. The
    // button below then makes the second attempt.
    await expect(modal.finalizar()).rejects.toThrow('Sin conexión');
    expect(dismiss).not.toHaveBeenCalled();
    await press('ion-button[color=danger]');
    expect(dismiss).toHaveBeenCalledOnce();
    expect(productions.pausar).toHaveBeenCalledOnce();
    const totals = { cantidad_restada: 3.5, unidades_en_articulos_peso: 2 };
    expect(productions.totalMateriaPrima).toHaveBeenCalledExactlyOnceWith(
      taken.at(-1),
      taken.at(-1)?.objMateriaPrimaLote,
      totals,
    );
    // The first argument is the route followed by the production as JSON, in which `articulo` is
    // the article object and no longer its code.
    const [, data] = navigateForward.mock.lastCall![0] as [string, string];
    expect(JSON.parse(data)).toMatchObject({ articulo: { codigo: '32' }, peso: 3.5, unidades: 2 });
  });
});
