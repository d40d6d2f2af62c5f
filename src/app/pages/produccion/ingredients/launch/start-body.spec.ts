/*
 * Pins down what a start tells the server, and when a visit counts as an order instead of a new
 * production. A plain visit serves as the base, and each row lays a few fields over it and looks
 * only at what these change. No mocks are needed, as the functions just turn a visit into data.
 */
import { expect, it } from 'vitest';

import { Produccion } from '../../../../models/produccion';
import { Visit } from '../select-ingredients-production/visit';
import { orderOf, startBody } from './start-body';

const producer = { empresa_empleado: '1', restaurante_empleado: '2', codigo_empleado: '7' };
const visit: Visit = {
  article: { codigo: '21' },
  almacen: '1',
  lines: [
    {
      art_asociado: '55',
      mostrar_articulo: '1',
      cant_neta: '1.600',
      merma: '0.050',
      cant: '1.650',
      tipo_cant: 'P',
    },
    { art_asociado: '56', mostrar_articulo: '0' },
  ],
  ...{
    etiquetarAlFinalizar: false,
    isSeleccion: false,
    permite_pesar_solo_peso: false,
    balanzas_solo_peso: [],
  },
};
const order = { num_prod: '1206', num_lin: '1' } as Produccion;

// The second line is sent although mostrar_articulo hides it. Scale and label fall back to 0,
// while pausada and num_calidad_inicial have no such default and are left out.
it('a start says nothing of what was not chosen', () => {
  const body = startBody(visit, false, producer);
  expect(body).toEqual({
    materia_prima: [
      expect.objectContaining({ art_asociado: '55' }),
      expect.objectContaining({ articulo: '56' }),
    ],
    idBalanza: 0,
    ...producer,
    estado_articulo: 0,
    tipo_etiqueta_produccion: 0,
    etiquetar_al_finalizar: false,
    pendiente_iniciar: 'N',
  });
  expect(body.materia_prima[0]).toMatchObject({
    articulo: '55',
    ...{ cantidad_teorica: '1.600', ptje_merma: 0, cantidad_merma: '0.050', cantidad: '1.650' },
    ...{ cantidad_merma_real: '0.050', tipo_cantidad: 'P' },
  });
});

// A selection is sent as paused although pausada is false, and a quality number of 0 still counts
// as given. For an order the labels at the end become false even when the visit asks for them.
it.each<[string, Partial<Visit>, boolean, object]>([
  ['a paused start', {}, true, { pausada: 'S' }],
  ['a selection', { isSeleccion: true }, false, { pausada: 'S' }],
  [
    'a first quality number',
    { article: { codigo: '21', initialQualityNumber: 0 } },
    false,
    { num_calidad_inicial: 0 },
  ],
  ['labels at the end', { etiquetarAlFinalizar: true }, false, { etiquetar_al_finalizar: true }],
  ['an order', { etiquetarAlFinalizar: true, production: order }, false, { etiquetar_al_finalizar: false }],
  [
    'scale and label',
    { scale: { codigo: '4' }, label: { codigo: '2' } } as Partial<Visit>,
    false,
    { idBalanza: '4', tipo_etiqueta_produccion: '2' },
  ],
])('a start tells of %s', (_, gathered, pausada, said) => {
  expect(startBody({ ...visit, ...gathered }, pausada, producer)).toMatchObject(said);
});

// Both numbers must be given, and a num_lin of 0 is. A production record takes precedence over the
// visit's own fields, so the null beside it does no harm.
it.each<[string, Partial<Visit>, object | undefined]>([
  ['a new production', {}, undefined],
  ['half an order', { num_prod: 1206, num_lin: '' }, undefined],
  ['an order by its numbers', { num_prod: 1206, num_lin: 0 }, { num_prod: 1206, num_lin: 0 }],
  ['an order by its record', { production: order, num_prod: null }, order],
])('%s starts as such', (_, address, expected) => {
  expect(orderOf({ ...visit, ...address })).toEqual(expected);
});
