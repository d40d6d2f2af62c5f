/*
 * Checks which labels are offered for printing what was produced, how they are named and when the
 * choice fails. The settings are a stub with four labels, and the toast is a spy, so each case
 * depends only on the article's main code and its list of others. An unusable label setup throws,
 * while an article whose labels merely don't print gives an empty list and a message.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';

import { Etiqueta } from '../../models/articulo';
import { HelperService } from '../screen/helper.service';
import { SettingsService } from '../settings.service';
import { ProductionLabelService } from './production-label.service';

const label = (codigo: string, fields: Partial<Etiqueta> = {}): Etiqueta => ({
  ...{ codigo, nombre: `Etiqueta ${codigo}`, definicion: '', tiene_definicion: true, impresora: 'ZEB' },
  ...fields,
});
const article = (main: string | undefined, others = '') => ({
  codigo: '25',
  tipo_etiqueta_produccion: main,
  produccion_etiquetas_adicionales: others,
});

describe('ProductionLabelService', () => {
  const displayToast = vi.fn(() => Promise.resolve());
  // Labels 1 and 4 are valid through their definition and 2 only through its printer 'LOG'; 3 has
  // neither, so it drops out wherever an article names it.
  const labels = [
    label('1', { nombre: 'Bandeja' }),
    label('2', { tiene_definicion: false, impresora: 'LOG' }),
    label('3', { tiene_definicion: false }),
    label('4'),
  ];
  const service = (stored: Etiqueta[] | undefined = labels) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: HelperService, useValue: { displayToast } },
        { provide: SettingsService, useValue: { value: () => stored } },
      ],
    });
    return TestBed.inject(ProductionLabelService);
  };

  it.each([
    ['the main label before the others', article('1', '["2"]'), ['1', '2']],
    ['the main label once', article('2', '["1", "2"]'), ['2', '1']],
    ['codes that are numbers', article('1', '[2]'), ['1', '2']],
    [
      'records of labels that are in use',
      article('1', '[{"codigo":"2","situacion":"A"},{"codigo":"4","situacion":"B"}]'),
      ['1', '2'],
    ],
    ['the main label when the list of the others is broken', article('1', '["2"'), ['1']],
    ['only those that print something', article('3', '["9", "2"]'), ['2']],
  ])('offers %s', (_, given, codes) => {
    const found = service().filtrarEtiquetasArticulo(given);
    expect(found.map(({ codigo }) => codigo)).toEqual(codes);
    // The mark depends on what is left after filtering: for main label 3 and others 9 and 2, label
    // 2 becomes the default.
    expect(found.map((one) => one.default)).toEqual(codes.map((_, at) => (at ? undefined : 'S')));
  });

  it('names each label, and leaves the stored ones as they are', () => {
    const [first, second] = service().filtrarEtiquetasArticulo(article('1', '["2"]'));
    expect(first?.nombre_formateado).toBe('Bandeja (Cód. 1) ');
    expect(second?.nombre_formateado).toBe(
      'Etiqueta 2 (Es posible que esta etiqueta no se imprima por está marcada que grabe en el Log.) (Cód. 2) ',
    );
    // Name and mark are added to a copy, so the stored label must still equal a newly built one.
    expect(labels[0]).toEqual(label('1', { nombre: 'Bandeja' }));
  });

  it.each([
    ['No hay etiquetas válidas', [label('3', { tiene_definicion: false })], article('1')],
    ['No está definida la etiqueta por defecto en el artículo', labels, article('0', '["1"]')],
  ])('fails with "%s"', (text, stored, given) => {
    // The first row fails before the article is looked at, since its only stored label is invalid;
    // the second has valid labels but the main code '0'.
    expect(() => service(stored).filtrarEtiquetasArticulo(given)).toThrow(text);
  });

  it('tells when none of the article can be printed', () => {
    expect(service().filtrarEtiquetasArticulo(article('3'))).toEqual([]);
    expect(displayToast).toHaveBeenCalledWith('Revise que el artículo tenga al menos una etiqueta válida');
  });
});
