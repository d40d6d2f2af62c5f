/*
 * Runs Validation against a mocked service, with answers for one production that has one
 * ingredient and one subproduct. The tests open it, load it once or twice and look at the summary
 * and at the requests sent. Most of them are about the second load: what it must repeat and what
 * it must not.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { HelperService } from '../../../../services/screen/helper.service';
import { ApiError } from '../../../../services/server/api-error';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProduccionService } from '../../produccion.service';
import { Validation } from './validation';

/**
 * The mocks are shared by the tests, and the reset before each one also removes their answers, so
 * these are given again there. Those without an answer return undefined, which counts as success
 * for the saving calls.
 */
const producciones = {
  pausar: vi.fn(),
  guardarSubproducto: vi.fn(),
  escandallo: vi.fn(),
  subproductosArticulo: vi.fn(),
  subproductos: vi.fn(),
  leerResumen: vi.fn(),
  actualizarLotes: vi.fn(),
};
/**
 * Never throws here, so the production counts as still open in these tests.
 */
const compare = vi.fn();
const errors = { handleError: vi.fn() };
const helper = { displayToast: vi.fn() };
/**
 * The two failures that saving typed units tells apart: with 409 the server has answered no, with
 * 0 no answer came.
 */
const refusal = new ApiError('La producción está cerrada', 409);
const lost = new ApiError('Sin conexión', 0, null, 'URL');

let validation: Validation;
/**
 * `article` adds to the article and `fields` to the production itself. Both are spread last, so
 * they can also replace the defaults.
 */
const open = (article: object = {}, fields: object = {}) =>
  validation.open(JSON.stringify({ num_prod: '1201', articulo: { codigo: '21', ...article }, ...fields }));
const units = () => validation.summary()?.subproductos[0]?.cantidad;

beforeEach(() => {
  vi.resetAllMocks();
  producciones.pausar.mockResolvedValue({ lote: '27010101', lote_formateado: '270101-01' });
  producciones.escandallo.mockResolvedValue([{ codigo: '85', nombre: 'Queso', tipo_cantidad: 'P' }]);
  producciones.subproductosArticulo.mockResolvedValue([{ art_asociado: '33' }]);
  producciones.subproductos.mockResolvedValue([
    { art_asociado: '33', unidRestadas: '2', pesoVolRestado: '1' },
  ]);
  producciones.leerResumen.mockResolvedValue({ peso: '9.600', unidades: '6', detalle: [] });
  TestBed.configureTestingModule({
    providers: [
      Validation,
      { provide: EndedElsewhere, useValue: { compare } },
      { provide: ErrorHandler, useValue: errors },
      { provide: HelperService, useValue: helper },
      { provide: ProduccionService, useValue: producciones },
    ],
  });
  validation = TestBed.inject(Validation);
});

// The first load pauses the production and then fails at the recipe. The pause is already noted in
// the data, so the second load goes straight to the reading.
it('frees the scale once, also when the reading after it fails', async () => {
  open({}, { idBalanza: '2', nombre_balanza: 'Mesa' });
  producciones.escandallo.mockRejectedValueOnce(lost);
  await expect(validation.load()).rejects.toBe(lost);
  // A load that fails halfway publishes nothing.
  expect(validation.summary()).toBeUndefined();
  await validation.load();
  expect(validation.summary()).toMatchObject({ production: { peso: '9.600' } });
  expect(producciones.pausar).toHaveBeenCalledOnce();
  expect(helper.displayToast.mock.calls[0]?.[0]).toBe(
    'LA PRODUCCIÓN CON EL NÚMERO DE LOTE "270101-01" HA SIDO PAUSADA Y SE HA LIBERADO LA BALANZA ' +
      '"Mesa" (Cód. TOV: 2)',
  );
});

// The server holds 2 units and somebody types 5. After a lost answer the 5 stays and the second
// load sends it again: two requests. After a refusal it is dropped, and the same load reads the 2
// back: one request.
it.each([
  ['are sent again when the answer was lost', lost, 2, 5],
  ['give way to the number of a server that refuses them', refusal, 1, 2],
])('typed units %s', async (_, failure, requests, shown) => {
  open();
  await validation.load();
  const [row] = validation.summary()!.subproductos;
  validation.setUnits({ ...row!, cantidad: 5 });
  producciones.guardarSubproducto.mockRejectedValueOnce(failure);
  // Only the lost answer makes this load fail. A refusal is reported and the load goes on.
  await validation.load().catch(() => undefined);
  expect(units()).toBe(shown);
  await validation.load();
  expect(producciones.guardarSubproducto).toHaveBeenCalledTimes(requests);
  // The first argument, the production, is cut off. The weight stays the recorded 1, since only
  // units were typed.
  expect(producciones.guardarSubproducto.mock.calls[0]?.slice(1)).toMatchObject([
    '33',
    { cantidad_restada: 5, pesoVolRestado: 1 },
  ]);
});

it('holds the end back until a raw material that follows the product has a lot', async () => {
  open({ finalizar_produccion_peso_materia_prima_igual_produccion: 'S' });
  await validation.load();
  expect(validation.withoutLots()).toHaveLength(1);
  expect(helper.displayToast.mock.calls[0]?.[0]).toContain('No hay ningún lote del artículo Queso');

  // The record belongs to ingredient 85 of article 21, so its lot ends up on the recipe line that
  // had none.
  const record = { articulo: '85', articulo_produccion: '21', lotes: [{ lote: 'QM-118' }] };
  producciones.leerResumen.mockResolvedValue({ peso: '9.600', unidades: '6', materia_prima: [record] });
  await validation.load();
  expect(validation.withoutLots()).toEqual([]);
  // The only lot takes all that was produced: '9.600' becomes 9.6 and '6' becomes 6.
  const lots = [{ lote: 'QM-118', pesoVolRestado: 9.6, unidRestadas: 6 }];
  // Once in two loads, because the first had no lot to save.
  expect(producciones.actualizarLotes).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ articulo: '85' }),
    lots,
  );
});

it('an article without subproducts asks for none', async () => {
  open({ produccion_pedir_subproductos: 'N' });
  await validation.load();
  // The mocks would give a row for '33' if they were asked.
  expect(validation.summary()?.subproductos).toEqual([]);
  expect(producciones.subproductosArticulo).not.toHaveBeenCalled();
});
