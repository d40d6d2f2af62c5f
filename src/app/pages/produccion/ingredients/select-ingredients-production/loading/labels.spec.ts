/*
 * Checks which labels productionLabels offers, in which order, and with which text it fails. A
 * case combines the article's main label, its additional ones as raw text, a scale and a mode, and
 * runs them against four fixed definitions.
 */
import { describe, expect, it } from 'vitest';

import { Etiqueta } from '../../../../../models/articulo';
import { Balanza } from '../../../../../models/centro';
import { productionLabels } from './labels';

/**
 * Every definition starts with default 'S', so the tests also show that the mark is taken off all
 * labels but the first.
 */
const definitions: Etiqueta[] = [
  ['1', 'ZEB'],
  ['2', 'EPE'],
  ['3', 'DIG'],
  ['4', 'ZEB'],
].map(([codigo = '', impresora]) => ({ codigo, impresora, definicion: '', default: 'S' }));

/**
 * The name completes the class, the only field of a scale that productionLabels reads;
 * 'BalanzaBizerba' gives the class that skips the filter by printer.
 */
const scale = (name: string): Balanza => ({
  ...{ empresa: '1', restaurante: '1', codigo: '1', nombre: 'Mesa' },
  clase: `TOV_Perifericos_Balanza_${name}`,
});
const ordinary = { isSeleccion: false, isClasificacion: false };
const selection = { ...ordinary, isSeleccion: true };
const classification = { ...ordinary, isClasificacion: true };

/**
 * The additional labels are passed as the text that the article holds, so a case can also supply
 * text that is no list.
 */
const offered = (main: string | undefined, others: string, on: Balanza | undefined, mode = ordinary) =>
  productionLabels(
    { codigo: '21', tipo_etiqueta_produccion: main, produccion_etiquetas_adicionales: others },
    definitions,
    on,
    mode,
  );

describe('the labels of a production', () => {
  // The last column joins the expected codes in order. In the first row main label 4 and the list
  // 1, 4, 1 give '41': the number 4 and the second 1 are duplicates. For the Epelsa, main label 1
  // belongs to another printer and drops out, so 2 remains.
  it.each([
    ['the main one first, each once', '4', '["1", 4, "1"]', scale('TPV'), ordinary, '41'],
    ['none that nobody has defined', '9', '["1", "8"]', scale('TPV'), ordinary, '1'],
    [
      'records that are in use',
      '1',
      '[{"codigo":"4","situacion":"A"},{"codigo":"1"},null]',
      scale('TPV'),
      ordinary,
      '14',
    ],
    ['none of a list that is no list', '1', 'Bandeja', scale('TPV'), ordinary, '1'],
    ['the main one alone for a classification', '1', '["4"]', scale('TPV'), classification, '1'],
    ['those of a printer for a scale that only weighs', '3', '["2", "1"]', scale('TPV'), ordinary, '1'],
    ['its own for an Epelsa', '1', '["3", "2"]', scale('BalanzaEpelsaEuroscale'), ordinary, '2'],
    ['its own for a Digi', '1', '["2", "3"]', scale('Digi'), ordinary, '3'],
    ['all for a Bizerba', '1', '["2", "3"]', scale('BalanzaBizerba'), ordinary, '123'],
    ['those of a printer for a selection, without a scale', '2', '["1"]', undefined, selection, '1'],
  ])('are %s', (_, main, others, on, mode, codes) => {
    const labels = offered(main, others, on, mode);
    expect(labels.map(({ codigo }) => codigo).join('')).toBe(codes);
    // Codes have one digit here, so the length of the text is the number of labels. The first one
    // left carries the mark, even where the main label was filtered out.
    expect(labels.map((label) => label.default)).toEqual(['S', undefined, undefined].slice(0, codes.length));
  });

  // The texts are fragments, since toThrow with a string looks for a part of the message. Without
  // a scale there is no class to reject, so label 1 fails for want of a matching printer; Romana
  // is rejected as a class before labels are compared.
  it.each([
    ['No está definida la etiqueta por defecto en el artículo', '0', scale('TPV')],
    ['No está definida la etiqueta por defecto en el artículo', undefined, scale('TPV')],
    ['ninguna etiqueta válida en este artículo compatible con la balanza', '1', scale('Digi')],
    ['ninguna etiqueta válida en este artículo compatible con la balanza', '1', undefined],
    ['La balanza seleccionada no tiene un tipo válido', '1', scale('Romana')],
  ])('fail with "%s"', (text, main, on) => {
    expect(() => offered(main, '', on)).toThrow(text);
  });
});
