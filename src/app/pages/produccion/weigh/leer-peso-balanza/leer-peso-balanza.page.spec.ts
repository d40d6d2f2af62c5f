/*
 * Runs the weighing page on a fake clock against a faked scale, server and overlays, while the
 * services between them are the real ones. A test opens the page, puts weights into `onScale` with
 * weigh() and presses buttons by their text. It then looks at what reached the server, what was
 * told and with what the dialog closed. The mocks are shared by the tests, so their calls are
 * cleared after each one. Since the page works in loops and timers, nothing moves on until the
 * clock is advanced.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { ScaleTakeover } from '../../../../modal/select-balanza/scale-takeover';
import { BalanzasService, WeightError } from '../../../../services/equipment/balanzas.service';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ProduccionService } from '../../produccion.service';
import { LeerPesoBalanzaPage } from './leer-peso-balanza.page';

const key = { empresa: '1', restaurante: '2', num_prod: 7, num_lin: 1, lote: 'L7' };
const production = { ...key, articulo: '21' };
const weighsProduction = { production, article: { codi: 21, desc_corta: 'Albóndigas' }, estado: '0' };

describe('LeerPesoBalanzaPage', () => {
  /** What the scale gives next, in kilograms; then it is empty. */
  let onScale: (number | Promise<number>)[];
  // An entry may be a promise, which keeps a reading under way until the test settles it. An empty
  // list fails as an empty scale does, and the page goes on reading.
  const balanzas = {
    readWeight: vi.fn(async () => {
      if (!onScale.length) throw new WeightError('Ponga producto en la balanza.');
      return { peso: await onScale.shift()! };
    }),
    closeDirectScale: vi.fn(() => Promise.resolve()),
  };
  const server = {
    anotarDetalle: vi.fn<(...sent: unknown[]) => Promise<unknown>>(() => Promise.resolve()),
    anotarDetalleSubproducto: vi.fn<(...sent: unknown[]) => Promise<unknown>>(() => Promise.resolve()),
    pausar: vi.fn(() => Promise.resolve()),
    leer: vi.fn((): Promise<unknown> => Promise.resolve({ num_prod: 7 })),
    estado: vi.fn((): Promise<unknown> => Promise.resolve({})),
    detallesSubproducto: () => Promise.resolve([]),
  };
  // Questions are answered with yes unless a test says otherwise, and work under a loading message
  // starts at once.
  const overlays = {
    loading: (_: string, work: () => Promise<unknown>) => work(),
    confirm: vi.fn(() => Promise.resolve(true)),
    tell: vi.fn(() => Promise.resolve()),
    leavePage: vi.fn(),
  };
  const dismiss = vi.fn();
  const displayToast = vi.fn(() => Promise.resolve());

  let screen: HTMLElement;
  // Long enough for pending promises and short timers, without giving the page much time to look
  // at the server again.
  const next = () => vi.advanceTimersByTimeAsync(100);
  // One second leaves room for several readings, such as the three weights of the first test.
  const weigh = async (...weights: typeof onScale) => {
    onScale = weights;
    await vi.advanceTimersByTimeAsync(1000);
  };
  // The inputs have to be set before the first detectChanges(), which runs ngOnInit and with it
  // the weighing. A test may replace the scale, since its inputs are spread last.
  const open = (inputs: object) => {
    const fixture = TestBed.createComponent(LeerPesoBalanzaPage);
    const balanza = { codigo: '4', clase: 'X', nombre: 'Mesa' };
    for (const [name, value] of Object.entries({ balanza, ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    fixture.detectChanges();
    screen = fixture.nativeElement as HTMLElement;
    return fixture;
  };
  // Buttons are found by their text key, because the faked Texts returns the key itself. Advancing
  // by 0 ms lets the click take effect without another reading coming due.
  const press = async (text: string) => {
    [...screen.querySelectorAll('ion-button')].find((one) => one.textContent.trim() === text)!.click();
    await vi.advanceTimersByTimeAsync(0);
  };
  const counted = () => screen.querySelector('dl output')?.textContent;

  beforeEach(() => {
    // Month 0 is January; the time expected in `hora_impresion` and `observaciones` is this one.
    vi.useFakeTimers({ now: new Date(2027, 0, 2, 3, 4, 5) });
    onScale = [];
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: BalanzasService, useValue: balanzas },
        { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
        { provide: ProduccionService, useValue: server },
        { provide: Overlays, useValue: overlays },
        { provide: HelperService, useValue: { displayToast, closeMessages: vi.fn() } },
        { provide: IonModalToken, useValue: { dismiss } },
        { provide: ScaleTakeover, useValue: { othersOn: () => Promise.resolve([]) } },
        { provide: SettingsService, useValue: { value: (key: string) => key } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
  });
  afterEach(() => {
    vi.clearAllMocks();
    // Clearing the mocks forgets their calls but not what they return, so a production paused in
    // one test would still be paused in the next.
    server.estado.mockResolvedValue({});
    vi.useRealTimers();
  });

  // 0.0005 kg is dropped as crumbs and 0.0006 kg is recorded, hence two pieces from three weights.
  // 1.23456 is sent with four decimals, as 1.2346.
  it('records each piece that is more than crumbs', async () => {
    open({ ...weighsProduction, detalles_fake: true });
    await weigh(0.0005, 0.0006, 1.23456);
    expect(server.anotarDetalle.mock.calls).toEqual([
      [key, '21', expect.objectContaining({ peso: 0.0006 }), undefined],
      [
        key,
        '21',
        {
          ...{ cajas: 0, unidades: 1, peso: 1.2346, estado_articulo: null, idImpresora: 'printer' },
          ...{ idBalanza: '4', detalle_fake: 'S' },
        },
        undefined,
      ],
    ]);
    expect(counted()).toBe('2');
  });

  // The piece goes under the code in `art_asociado`, while the name on the screen comes from the
  // nested `articulo`.
  it('records what a production gives besides', async () => {
    const article = { art_asociado: '33', articulo: { codigo: '33', desc_corta: 'Recortes' } };
    open({ production, article, pesar_subproducto: true, estado: 5 });
    await weigh(0.8);
    expect(server.anotarDetalleSubproducto).toHaveBeenCalledWith(key, '33', {
      ...{ cajas: 0, unidades: 1, peso: 0.8, estado_articulo: 5, idImpresora: 'printer' },
      hora_impresion: '2027-01-02 03:04:05',
      observaciones: 'Creado desde balanza con id 4 a las 2027-01-02 03:04:05',
    });
    expect(screen.textContent).toContain('Recortes');
  });

  // A refusal has a status, so the server's own words are shown. Status 0 gives no reason, so the
  // weight is named instead, to be weighed again. Neither counts, and the next piece is still
  // sent.
  it.each([
    ['refused', new ApiError('No', 409), 'No', '0'],
    ['lost on its way', new ApiError('Sin conexión', 0), ['E:PIECE_NOT_RECORDED', { peso: '1,000' }], '0'],
  ])('a piece that was %s', async (_, failure, message, count) => {
    server.anotarDetalle.mockRejectedValueOnce(failure);
    open(weighsProduction);
    await weigh(1);
    expect(displayToast).toHaveBeenCalledExactlyOnceWith(message, expect.anything());
    expect(counted()).toBe(count);
    await weigh(1);
    expect(server.anotarDetalle).toHaveBeenCalledTimes(2);
  });

  // In the last weighing before the final closing the page does not hold the scale, so a pause is
  // no reason to stop and the piece is recorded. Otherwise the dialog closes once and tells of the
  // pause first, then of the piece left out.
  it.each([
    [weighsProduction, 0],
    [{ ...weighsProduction, pesar_actualizar_produccion: true }, 1],
  ])('a production that others have paused takes no further piece: %o', async (inputs, recorded) => {
    open(inputs);
    // The page gets through its opening while the production still runs, so that it is the pause
    // which stops the piece.
    await next();
    server.estado.mockResolvedValue({ pausada: 'S' });
    await weigh(1.5);
    expect(server.anotarDetalle).toHaveBeenCalledTimes(recorded);
    expect(dismiss).toHaveBeenCalledTimes(1 - recorded);
    const told = ['E:PRODUCTION_PAUSED_MEANWHILE', ['E:PIECE_LEFT_OUT', { peso: '1,500\u00a0KGs' }]];
    expect((displayToast.mock.calls as unknown[][]).map(([message]) => message)).toEqual(
      recorded ? [] : told,
    );
  });

  // The question stays open for 10 seconds and is then answered with no. At 9 seconds the pause is
  // already on the server, but the page must not close under the question; by 14 seconds it has
  // closed, and the readings have stopped.
  it('gives the scale up soon after others have paused the production, but not while it asks', async () => {
    open(weighsProduction);
    overlays.confirm.mockReturnValueOnce(new Promise((resolve) => setTimeout(resolve, 10_000, false)));
    await press('PAUSE_PRODUCTION');
    server.estado.mockResolvedValue({ pausada: 'S' });
    await vi.advanceTimersByTimeAsync(9000);
    expect(dismiss).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(5000);
    expect(dismiss).toHaveBeenCalledOnce();
    const readings = balanzas.readWeight.mock.calls.length;
    await vi.advanceTimersByTimeAsync(5000);
    expect(balanzas.readWeight).toHaveBeenCalledTimes(readings);
  });

  // After the lost answer the page stays open until the server reports the pause. Had the person
  // wanted to end, it closes with the production read again and tells nothing; otherwise the pause
  // is reported like one made by others. No second pause is sent in either case.
  it.each([
    ['pausar', undefined, ['E:PRODUCTION_PAUSED_MEANWHILE']],
    ['finalizar', { production: { num_prod: 7 } }, []],
  ] as const)(
    '“%s” whose answer got lost has been done once the record says so',
    async (leave, result, told) => {
      const { componentInstance: page } = open(weighsProduction);
      server.pausar.mockRejectedValueOnce(new ApiError('Sin conexión', 0));
      // The expectation is attached before the clock moves, or the rejection would come up with
      // nobody handling it.
      const leaving = expect(page[leave]()).rejects.toThrow('Sin conexión');
      await next();
      await leaving;
      await vi.advanceTimersByTimeAsync(5000);
      expect(dismiss).not.toHaveBeenCalled();
      server.estado.mockResolvedValue({ pausada: 'S' });
      await vi.advanceTimersByTimeAsync(2000);
      expect(dismiss).toHaveBeenCalledExactlyOnceWith(result);
      expect((displayToast.mock.calls as unknown[][]).map(([message]) => message)).toEqual(told);
      expect(server.pausar).toHaveBeenCalledOnce();
    },
  );

  // The reading is already under way when the question opens, so its 1 kg arrives while the page
  // is paused and must be dropped. After the no, the same weight is read afresh and recorded once.
  it('weighs nothing behind a question; what still lies on the scale counts after it', async () => {
    let weight!: (kilos: number) => void;
    let answer!: (yes: boolean) => void;
    overlays.confirm.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    open(weighsProduction);
    await weigh(new Promise((resolve) => (weight = resolve)));
    await press('PAUSE_PRODUCTION');
    weight(1);
    await next();
    const readings = balanzas.readWeight.mock.calls.length;
    await next();
    expect(balanzas.readWeight).toHaveBeenCalledTimes(readings);
    expect(balanzas.closeDirectScale).toHaveBeenCalledOnce(); // which makes it ready for the same piece
    answer(false);
    await next();
    expect(server.anotarDetalle).not.toHaveBeenCalled();
    await weigh(1);
    expect(server.anotarDetalle).toHaveBeenCalledOnce();
    expect(dismiss).not.toHaveBeenCalled();
  });

  // Going back may close the dialog by itself only if no scale is held. For the production it is
  // held back and the question about pausing is asked instead.
  it.each([
    ['a production, which holds the scale', weighsProduction, [], true],
    ['what a production gives besides', { ...weighsProduction, pesar_subproducto: true }, [1], false],
  ])('back while it weighs %s', async (_, inputs, weights, asks) => {
    const { componentInstance: page } = open(inputs);
    await weigh(...weights);
    expect(page['closesByBack']()).toBe(!asks);
    expect(overlays.confirm).toHaveBeenCalledTimes(asks ? 1 : 0);
  });

  // Ending waits for the piece under way. When that fails, `recording` turns out false and the
  // production is not paused, so the piece can be weighed again; the second attempt goes through.
  it('does not end without the piece that is on its way', async () => {
    let fail!: (failure: Error) => void;
    server.anotarDetalle.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
    open(weighsProduction);
    await weigh(1);
    await press('END_PRODUCTION');
    expect(server.pausar).not.toHaveBeenCalled();
    fail(new ApiError('No'));
    await next();
    expect(server.pausar).not.toHaveBeenCalled();

    await weigh(1);
    await press('END_PRODUCTION');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ production: { num_prod: 7 } });
  });

  // The pause succeeds and the reading after it fails, which leaves the page in the state
  // `isOver`. The second press therefore skips both the question and the pause and just reads the
  // production again.
  it('pauses the production once, also when it can’t be read again at first', async () => {
    const { componentInstance: page } = open(weighsProduction);
    // Opening makes its own calls first, so that the one rejection is left for the reading at the
    // end.
    await next();
    server.leer.mockRejectedValueOnce(new ApiError('No'));
    const ending = expect(page['finalizar']()).rejects.toThrow('No');
    await next();
    await ending;
    await weigh(1);
    expect(server.anotarDetalle).not.toHaveBeenCalled(); // nothing goes into a paused production
    await press('END_PRODUCTION');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ production: { num_prod: 7 } });
    expect(server.pausar).toHaveBeenCalledOnce();
    expect(overlays.confirm).toHaveBeenCalledOnce();
  });

  it('lets go of the scale and of an article whose pieces have no classes', async () => {
    // The article has no limits, so weighing does not begin. The component is destroyed at once,
    // yet the production must still be paused, or its scale would stay taken.
    open({ ...weighsProduction, is_clasificacion: true }).destroy();
    await weigh(1);
    expect(overlays.tell).toHaveBeenCalledWith(expect.stringMatching('No está indicado'), 'SALIR');
    expect(balanzas.readWeight).not.toHaveBeenCalled();
    expect(balanzas.closeDirectScale).toHaveBeenCalledOnce();
    expect(server.pausar).toHaveBeenCalledOnce();
  });
});
