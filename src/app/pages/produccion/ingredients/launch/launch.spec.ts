/*
 * Checks where a person ends up, and what they are told, after starting a production or saving its
 * raw material. ProductionLaunch runs with the real AfterStart, while the server calls, overlays,
 * settings and navigation are replaced by mocks. Each navigation is recorded in way and each toast
 * in displayToast, so most tests compare these two after a call. The mocks and the injected
 * service are set up anew before each test, which keeps a start under way in one test from being
 * shared by the next.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Balanza } from '../../../../models/centro';
import { Produccion } from '../../../../models/produccion';
import { Duty } from '../../../../services/centre/duty';
import { BalanzasService, WEIGH_ONLY } from '../../../../services/equipment/balanzas.service';
import { HeldScales } from '../../../../services/equipment/held-scales';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ProduccionService } from '../../produccion.service';
import { SetPrecintosSeleccionModal } from '../../seals/precintos/set-precintos-seleccion.modal';
import { LeerPesoBalanzaPage } from '../../weigh/leer-peso-balanza/leer-peso-balanza.page';
import { Visit } from '../select-ingredients-production/visit';
import { ProductionLaunch } from './launch';

const started = {
  num_prod: '1300',
  num_lin: '1',
  lote: '27030100',
  lote_formateado: '270301-00',
} as Produccion;
/**
 * The two scales differ in clase, which decides the way: table opens the weighing dialog, while
 * epelsa leads to the menu.
 */
const table: Balanza = { empresa: '1', restaurante: '1', codigo: '1', nombre: 'Mesa', clase: WEIGH_ONLY };
const epelsa = { ...table, codigo: '3', nombre: 'Envasado', clase: 'TOV_Perifericos_Balanza_Digi' };

describe('ProductionLaunch', () => {
  let launch: ProductionLaunch;
  const producciones = {
    iniciar: vi.fn<() => Promise<Produccion>>(),
    // A plain function instead of a mock, so resetting the mocks before each test leaves its
    // answer alone.
    estado: () => Promise.resolve({}),
    leer: vi.fn<() => Promise<Produccion | undefined>>(),
    lista: vi.fn(() => Promise.resolve([])),
    actualizarMateriaPrima: vi.fn(),
  };
  const overlays = {
    // Runs the work at once and hands back its promise, so a failure of the server reaches the
    // code under test as it would through the real overlay.
    loading: (_: string, work: () => unknown) => work(),
    confirm: vi.fn(),
    open: vi.fn(),
    tell: vi.fn<(message: string) => Promise<void>>(),
  };
  const errors = { handleError: vi.fn() };
  const displayToast = vi.fn<(message: string, options?: object) => Promise<void>>();
  /** Where the way led, page by page. */
  let way: unknown[];
  const go = vi.fn<(address: unknown) => Promise<boolean>>();
  const router = { url: '' };
  const getProducer = vi.fn(() => '7');

  // An article that is weighed, without a scale, is the default. The arguments are spread last, so
  // a test can replace any field by naming it.
  const visit = (article: object = {}, more: Partial<Visit> = {}): Visit => ({
    article: { codigo: '21', lleva_etiqueta_peso: 'S', ...article },
    ...{ almacen: '1', lines: [], etiquetarAlFinalizar: false, isSeleccion: false },
    ...{ permite_pesar_solo_peso: true, balanzas_solo_peso: [table], ...more },
  });
  // The address of the validation page as go receives it: the path, followed by the whole
  // production as JSON text. The order of the fields therefore matters to the comparison.
  const validation = (production: object) => [
    '/end-production/validate-production',
    JSON.stringify(production),
  ];
  const messages = () => displayToast.mock.calls.map(([message]) => message);

  beforeEach(() => {
    vi.resetAllMocks();
    way = [];
    router.url = '/ingredients';
    // push returns the new length of way, which is at least 1, so the navigation is recorded and
    // answers true in one step.
    go.mockImplementation((address) => Promise.resolve(!!way.push(address)));
    producciones.iniciar.mockResolvedValue(started);
    producciones.lista.mockResolvedValue([]);
    getProducer.mockReturnValue('7');
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: BalanzasService, useValue: {} },
        { provide: ErrorHandler, useValue: errors },
        { provide: HeldScales, useValue: {} },
        { provide: HelperService, useValue: { displayToast } },
        { provide: NavController, useValue: { navigateRoot: go, navigateForward: go } },
        { provide: Overlays, useValue: overlays },
        { provide: ProduccionService, useValue: producciones },
        { provide: Router, useValue: router },
        {
          provide: SettingsService,
          useValue: { getProducer, value: vi.fn(), setValue: vi.fn(() => Promise.resolve()) },
        },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: Duty, useValue: { empresa_default: '1', restaurante_default: '1' } },
      ],
    });
    launch = TestBed.inject(ProductionLaunch);
  });

  it('weighs on a scale that only weighs, and validates what was ended there', async () => {
    // The dialog returns the production along with its detalles, but the validation address
    // expected below has only ended, with peso 2.5 and unidades 1: the details must be gone by
    // then.
    const ended = { ...started, peso: 2.5, unidades: 1 };
    const detalles = [{ num_det: '1', peso: '2.500', unidades: '1' }];
    overlays.open.mockResolvedValueOnce({ production: { ...ended, detalles } });
    expect(await launch.startProduction(visit({ lleva_precinto: 'S' }, { scale: table }))).toBe(true);
    const inputs = { production: started, balanza: table, is_clasificacion: true };
    expect(overlays.open).toHaveBeenCalledWith(LeerPesoBalanzaPage, expect.objectContaining(inputs));
    expect(way).toEqual([validation(ended)]);
    expect(messages()).toEqual([
      'LA PRODUCCIÓN HA SIDO INICIADA EN LA BALANZA "Mesa" (Cód.1) CON EL NÚMERO DE LOTE "270301-00"',
    ]);
  });

  // Four reasons for the same end. In the first the weighing dialog opens and closes without a
  // result; in the other three it must not open at all.
  it.each<[string, Visit, boolean]>([
    ['whose weighing was paused', visit({}, { scale: table }), false],
    ['that was saved paused', visit({}, { scale: table }), true],
    ['on a scale that prints', visit({}, { scale: epelsa }), false],
    ['without a scale', visit({ lleva_etiqueta_peso: 'F' }), false],
  ])('leads to the menu from a production %s', async (_, gathered, pausada) => {
    overlays.open.mockResolvedValue(undefined);
    expect(await launch.startProduction(gathered, pausada)).toBe(true);
    // Expects one dialog for the first row alone: the second has the same scale but is paused, the
    // third has another scale and the last has none.
    expect(overlays.open).toHaveBeenCalledTimes(gathered.scale === table && !pausada ? 1 : 0);
    expect(way).toEqual(['/menu']);
  });

  // Marked 'B', the article is read again and validated with the fresh record. The toast would
  // only be in the way of the page that opens.
  it('validates an article without weighing at once, and says nothing', async () => {
    const current = { ...started, peso: '0.000' };
    producciones.leer.mockResolvedValueOnce(current);
    await launch.startProduction(visit({ lleva_etiqueta_peso: 'B' }));
    expect(way).toEqual([validation(current)]);
    expect(displayToast).not.toHaveBeenCalled();
  });

  it('reads the seals of a selection on the scale that is chosen for it', async () => {
    overlays.confirm.mockResolvedValueOnce(true);
    // Two dialogs follow each other: the first returns the scale to weigh on, the second is the
    // one for the seals. The chosen table must reach it, although the visit came with epelsa.
    overlays.open.mockResolvedValueOnce({ balanza: table }).mockResolvedValueOnce(undefined);
    await launch.startProduction(visit({}, { isSeleccion: true, scale: epelsa }));
    expect(overlays.open).toHaveBeenLastCalledWith(SetPrecintosSeleccionModal, {
      ...{ produccion: started, permitir_pesar_con_precinto: true },
      ...{ selected_balanza: table, balanzas_solo_peso: [table] },
    });
  });

  describe('once the server has started it', () => {
    const refusal = new ApiError('Sin memoria', 500);

    it('two taps are one start', async () => {
      // Both calls are made before either promise settles, so the second finds the first one's
      // entry and shares its promise. Both answer true from a single request.
      const taps = [launch.startProduction(visit()), launch.startProduction(visit())];
      expect(await Promise.all(taps)).toEqual([true, true]);
      expect(producciones.iniciar).toHaveBeenCalledOnce();
    });

    it('whoever has left the page meanwhile is told, and starts the next article as well', async () => {
      // Keeps the server's answer back until answer is called, so the test can leave the page
      // while the start is still under way.
      let answer!: (production: Produccion) => void;
      producciones.iniciar.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
      const first = launch.startProduction(visit({}, { scale: table }));
      router.url = '/another';
      await launch.startProduction(visit({ codigo: '22', lleva_etiqueta_peso: 'F' }));
      // This entry comes from article 22, which started and ended on '/another'. Article 21 is
      // still waiting and has led nowhere yet.
      expect(way).toEqual(['/menu']);
      answer(started);
      expect(await first).toBe(true);
      // Articles 21 and 22 have different names in the map of starts, so neither waits for the
      // other and both are sent.
      expect(producciones.iniciar).toHaveBeenCalledTimes(2);
      expect(messages()).toHaveLength(2);
      // Still one entry: the late answer for article 21 gives a second toast, but must not pull
      // the person away from the page they are on now.
      expect(way).toEqual(['/menu']);
    });

    // The last column counts the reported errors: a failed read is reported once, whereas a
    // production that isn't found is no error. The person sees the same in both cases.
    it.each([
      ['can’t be read again', () => producciones.leer.mockRejectedValueOnce(refusal), 1],
      ['is not found again', () => producciones.leer.mockResolvedValueOnce(undefined), 0],
    ])('a production without weighing that %s is told with its lot', async (_, prepare, told) => {
      prepare();
      expect(await launch.startProduction(visit({ lleva_etiqueta_peso: 'B' }))).toBe(true);
      expect(errors.handleError).toHaveBeenCalledTimes(told);
      expect(messages()).toEqual([expect.stringContaining('"270301-00"')]);
      expect(way).toEqual(['/menu']);
    });

    it('a next page that can’t be opened is told, and the menu leads to the production', async () => {
      overlays.open.mockResolvedValueOnce({ production: started });
      // Only the first navigation fails, the one to the validation. The second, to the menu,
      // succeeds and is the only one recorded in way.
      go.mockRejectedValueOnce(refusal);
      expect(await launch.startProduction(visit({}, { scale: table }))).toBe(true);
      expect(errors.handleError).toHaveBeenCalledExactlyOnceWith(refusal);
      expect(way).toEqual(['/menu']);
    });
  });

  // A refused start rejects and is forgotten, so the same article can be tried again. The second
  // try fails while its body is being built, before any request, which is why iniciar stays at one
  // call.
  it('fails when nothing was started, and sends nothing without a producer', async () => {
    producciones.iniciar.mockRejectedValueOnce(new ApiError('Sin stock', 409));
    await expect(launch.startProduction(visit())).rejects.toThrow('Sin stock');
    getProducer.mockImplementationOnce(() => {
      throw new Error('Es necesario definir el preparador');
    });
    await expect(launch.startProduction(visit())).rejects.toThrow('preparador');
    expect(producciones.iniciar).toHaveBeenCalledOnce();
    expect(way).toEqual([]);
  });

  it('sends raw material once that was saved although the answer was lost', async () => {
    const running = visit({}, { production: started });
    // The first call is refused with 409, which reaches the caller. In the second the answer is
    // lost, status 0, and the lines are compared with what the server holds; as the visit has
    // none, they count as saved.
    producciones.actualizarMateriaPrima
      .mockRejectedValueOnce(new ApiError('Sin stock', 409))
      .mockRejectedValueOnce(new ApiError('Sin conexión', 0));
    await expect(launch.saveMateriaPrima(running)).rejects.toThrow();
    await launch.saveMateriaPrima(running); // which has just what the server holds
    expect(producciones.actualizarMateriaPrima).toHaveBeenCalledTimes(2);
    expect(messages()).toEqual([expect.stringContaining('"270301-00" HA SIDO MODIFICADA')]);
    expect(way).toEqual(['/menu']);
  });

  // A complaint about the stock doesn't undo the saving: the person has to answer a dialog first,
  // and then gets the same toast and the same way to the menu as without one.
  it.each([
    ['', []],
    ['Al lote T-1 le faltan 2 kg', [[expect.stringMatching(/problemas con el stock.*T-1 le faltan 2 kg/)]]],
  ])(
    'saves the raw material; what the stock lacks has to be answered: "%s"',
    async (errores_mat_prima, told) => {
      producciones.actualizarMateriaPrima.mockResolvedValueOnce({ ...started, errores_mat_prima });
      await launch.saveMateriaPrima(visit({}, { production: started }));
      expect(overlays.tell.mock.calls).toEqual(told);
      expect(messages()).toEqual([
        'LA MATERIA PRIMA DE LA PRODUCCIÓN CON EL NÚMERO DE LOTE "270301-00" HA SIDO MODIFICADA',
      ]);
      expect(way).toEqual(['/menu']);
    },
  );
});
