/*
 * Ends productions with the real `Closing` and `Validation`, while the server, the dialogs and the
 * toasts are mocks. `end` takes a summary and a weight, and gives true only when the production
 * has ended. The tests look at what was sent by then and what people were told. One `Closing`
 * serves a whole test, so calling `end` again shows what it remembers of the tries before.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, expect, it, vi } from 'vitest';

import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ProduccionService } from '../../produccion.service';
import { Closing } from './closing';
import { LineaEscandallo } from './rules/recipe-lines';
import { Summary, Validation } from './validation';

const producciones = {
  estado: vi.fn(),
  guardarMateriaPrima: vi.fn<(production: unknown, line: LineaEscandallo) => Promise<void>>(),
  modificar: vi.fn(),
  finalizar: vi.fn(),
  finalizarOrdenFabricacion: vi.fn(),
};
/**
 * `loading` is a plain function and not a mock, so the reset before each test leaves it running
 * the work it is given.
 */
const overlays = {
  loading: (_: string, work: () => unknown) => work(),
  confirm: vi.fn(),
  open: vi.fn(),
  tell: vi.fn(),
  leavePage: vi.fn(),
};
const helper = { displayToast: vi.fn() };
const settings = { value: (key: string) => (key === SETTING.PRINTER ? '4' : true) };

/**
 * Two such lines weigh 2 kg together, just enough for the 2.000 kg of the summary; one alone is
 * too little.
 */
const line = (codigo: string) =>
  ({ codigo, sufijo_tipo: 'GR', cantidad_restada_formateada: 1000 }) as LineaEscandallo;
const summary = (article: object = {}, more: Partial<Summary> = {}): Summary => ({
  production: { peso: '2.000', articulo: { codigo: '21', ...article } } as Produccion,
  escandallo: [line('55'), line('28')],
  subproductos: [],
  peso_materia_prima_igual_producido: false,
  ...more,
});
/**
 * The codes of the ingredients in the order they were sent, refused ones included.
 */
const sent = () => producciones.guardarMateriaPrima.mock.calls.map(([, { codigo }]) => codigo);
const messages = () => helper.displayToast.mock.calls.map(([message]) => message as string);

let closing: Closing;

beforeEach(() => {
  // Also wipes the answers set by the test before, so the defaults have to be given after it.
  vi.resetAllMocks();
  overlays.confirm.mockResolvedValue(true);
  // A record without `finalizada` stands for a production that is still open.
  producciones.estado.mockResolvedValue({});
  TestBed.configureTestingModule({
    providers: [
      ...[Closing, Validation, new FakeDevice().providers],
      { provide: ErrorHandler, useValue: { handleError: vi.fn() } },
      { provide: HelperService, useValue: helper },
      { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
      { provide: Overlays, useValue: overlays },
      { provide: ProduccionService, useValue: producciones },
      { provide: SettingsService, useValue: settings },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  TestBed.inject(Validation).open('{"num_prod":"1201","articulo":{"codigo":"21"}}');
  closing = TestBed.inject(Closing);
});

it('writes nothing over the end of somebody else', async () => {
  producciones.estado.mockResolvedValue({ finalizada: 'S' });
  // The state is read before the first write, so neither raw material nor an end is sent.
  expect(await closing.end(summary(), 0)).toBe(false);
  expect(messages()).toEqual(['E:PRODUCTION_ENDED_MEANWHILE']);
  expect(producciones.guardarMateriaPrima).not.toHaveBeenCalled();
  expect(producciones.finalizar).not.toHaveBeenCalled();
});

it('waits for every ingredient, tells all that went wrong, and sends only the rest again', async () => {
  const production = summary({ produccion_pedir_num_calidad: 'S' });
  // Answers a single time. Were the question asked again, it would get undefined, which counts as
  // closed and stops the ending.
  overlays.open.mockResolvedValueOnce({ qualityNumber: 7 });
  // Refuses only the first ingredient, 55; 28 must still be sent in the same try.
  producciones.guardarMateriaPrima.mockRejectedValueOnce(new ApiError('Sin stock', 409));
  expect(await closing.end(production, 0)).toBe(false);
  expect(overlays.tell).toHaveBeenCalledWith(new Error('Sin stock'), 'CLOSE');
  // The quality number waits until all ingredients are in.
  expect(producciones.modificar).not.toHaveBeenCalled();

  // In the second try 55 goes through and the quality number is saved, but the end itself is
  // refused.
  producciones.finalizar.mockRejectedValueOnce(new ApiError('No se puede', 409));
  expect(await closing.end(production, 0)).toBe(false);
  expect(await closing.end(production, 1.9)).toBe(true);
  // The first try sends both, the second only the refused 55, and the third none.
  expect(sent()).toEqual(['55', '28', '55']);
  // Once in three tries: what the server has accepted is not sent again because a later step
  // failed.
  expect(producciones.modificar).toHaveBeenCalledExactlyOnceWith(production.production, {
    num_calidad_final: 7,
    num_calidad_defectuosos: undefined,
  });
  // The real weight is the one given to `end` in the last try; the labelled weight is the '2.000'
  // of the production as a number.
  expect(producciones.finalizar.mock.lastCall?.[1]).toEqual({ peso_real: 1.9, peso_etiquetado: 2 });
  expect(overlays.open).toHaveBeenCalledOnce();
});

// Each row stops at a check: 1 kg of raw material against 2 kg produced, an answer without a
// number, and a dialog closed without an answer. The last one stops silently, since people chose
// it themselves.
it.each([
  [
    'too little raw material',
    {},
    { escandallo: [line('55')] },
    undefined,
    [expect.stringContaining('2,000\u00a0KGs')],
  ],
  ['no quality number', { produccion_pedir_num_calidad: 'S' }, {}, {}, ['QUALITY_NUMBER_REQUIRED']],
  ['a closed question', { produccion_pedir_num_calidad: 'S' }, {}, undefined, []],
])('nothing is sent with %s', async (_, article, more, answer, texts) => {
  overlays.open.mockResolvedValue(answer);
  expect(await closing.end(summary(article, more), 0)).toBe(false);
  expect(messages()).toEqual(texts);
  // The checks come before the final question, so people are not asked to confirm an end that
  // can't go on.
  expect([overlays.confirm.mock.calls, sent()]).toEqual([[], []]);
});

// The same single line that is too little in the rows above passes here, because the flag switches
// the comparison off.
it('raw material that follows from the product is enough, whatever came out besides', async () => {
  const more = { escandallo: [line('55')], peso_materia_prima_igual_producido: true };
  expect(await closing.end(summary({}, more), 0)).toBe(true);
});
