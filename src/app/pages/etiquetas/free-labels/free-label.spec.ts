/*
 * Checks the plain functions behind free labels: what is reported as missing, what the request
 * holds, and how a state gives an expiry day and a name. The cases change a field or two of a
 * complete label or state, so a failure points at that change.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';

import { EstadoArticulo, Etiqueta } from '../../../models/articulo';
import { expiryIn, FreeLabel, missingOf, printRequest, stateName } from './free-label';

const estado: EstadoArticulo = { codigo: '2', nombre: 'Congelado' };
const etiqueta = { codigo: '7', nombre: 'Bandeja' } as Etiqueta;
/**
 * Complete without a lot or an article number, since neither is mandatory.
 */
const LABEL: FreeLabel = {
  nombre: 'Caldo',
  fecha_caducidad: '2024-02-02',
  cantidad_etiquetas: 3,
  estado,
  etiqueta,
};

describe('what a label can’t do without', () => {
  it.each<[string | undefined, Partial<FreeLabel>]>([
    [undefined, {}],
    [undefined, { cantidad_etiquetas: 500 }],
    ['ARTICLE_DESCRIPTION', { nombre: '' }],
    ['ARTICLE_DESCRIPTION', { nombre: '  ' }],
    ['EXPIRATION_DATE', { fecha_caducidad: '' }],
    ['NUM_LABELS_PRINT', { cantidad_etiquetas: null }],
    ['NUM_LABELS_PRINT', { cantidad_etiquetas: 0 }],
    ['NUM_LABELS_PRINT', { cantidad_etiquetas: 1.5 }],
    ['STATES', { estado: undefined }],
    ['LABELS', { etiqueta: undefined }],
  ])('%s is missing with %o', (missing, change) => {
    expect(missingOf({ ...LABEL, ...change })).toBe(missing);
  });
});

describe('the request', () => {
  // Through JSON and back, because that drops keys that are undefined: an untouched lot vanishes,
  // whereas an emptied one stays as "".
  const sent = (label: FreeLabel) => JSON.parse(JSON.stringify(printRequest(label, '4'))) as object;
  const asked = {
    nombre: 'Caldo',
    tipo_etiqueta: '7',
    estado: '2',
    fecha_caducidad: '02/02/2024',
    cantidad_etiquetas: 3,
    idImpresora: '4',
  };

  it('names the lot once somebody has typed there, and the article if there is one', () => {
    expect(sent(LABEL)).toEqual(asked);
    expect(sent({ ...LABEL, lote: '', articulo: 57 })).toEqual({ ...asked, lote: '', articulo: 57 });
  });

  // An empty code counts as none, although the object itself has been chosen.
  it.each<[string, Partial<FreeLabel>]>([
    ['del estado seleccionado', { estado: { codigo: '' } }],
    ['de la etiqueta seleccionada', { etiqueta: { codigo: '', definicion: '' } }],
  ])('isn’t made without the code %s', (whose, change) => {
    expect(() => sent({ ...LABEL, ...change })).toThrow(`No se ha podido recuperar el código ${whose}`);
  });
});

describe('a state', () => {
  afterEach(() => vi.useRealTimers());

  // Covers the turn of a month and of a year, and days given as text or number. 0 means today,
  // whereas "" can't be parsed and gives no day.
  it.each([
    ['2024-01-30', '3', '2024-02-02'],
    ['2023-12-29', 5, '2024-01-03'],
    ['2024-01-30', 0, '2024-01-30'],
    ['2024-01-30', '', undefined],
    ['2024-01-30', undefined, undefined],
  ])('from %s on and good for "%s" days expires on %s', (day, caducidad_estandard_dias, expiry) => {
    // Without a zone this is local time. Shortly before midnight, a day taken from UTC would
    // already be tomorrow west of Greenwich.
    vi.useFakeTimers({ now: new Date(`${day}T23:30`) });
    expect(expiryIn({ ...estado, caducidad_estandard_dias })).toBe(expiry);
  });

  // "0" is a text that is truthy, so the name must be decided by its number, or it would say "(0
  // días)".
  it.each<[string, Partial<EstadoArticulo>]>([
    ['Congelado', { caducidad_estandard_dias: '0' }],
    ['Congelado (90\u00a0días)', { caducidad_estandard_dias: '90' }],
    ['CONGELADO A -18', { descripcion_para_etiquetas: 'CONGELADO A -18' }],
  ])('is called %s', (name, change) => {
    expect(stateName({ ...estado, ...change }, 'días')).toBe(name);
  });
});
