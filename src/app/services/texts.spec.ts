/*
 * Checks how Texts turns keys, keys with parameters, plain sentences and errors into what a person
 * reads, using the real Spanish texts. Each row loads the language first and then compares the
 * result of `say`.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, it } from 'vitest';

import es from '../../assets/i18n/es.json';
import { Words } from '../models/texts';
import { Texts } from './texts';

// A sentence that is no key comes back before any placeholder is replaced, so its {{x}} survives.
// An error given as a parameter is put into words itself before it is inserted.
it.each<[Words, string]>([
  ['TRY_AGAIN', 'Reintentar'],
  [
    ['NO_LOTS_FOUND', { article: 'Sal' }],
    'El artículo Sal no tiene ningún lote en stock con cantidad mayor que 0',
  ],
  ['El lote 27.01 no existe. {{x}}', 'El lote 27.01 no existe. {{x}}'],
  ['', ''],
  [new Error('Falta el lote'), 'Falta el lote'],
  [new TypeError("Cannot read properties of undefined (reading 'lote')"), es['E:UNEXPECTED']],
  [
    ['E:CODE_NOT_RECORDED', { code: '74', error: new TypeError('x is null') }],
    `La etiqueta 74 no se ha anotado. Léala otra vez.\n\n${es['E:UNEXPECTED']}`,
  ],
  [Object.assign(new Error('Full'), { name: 'QuotaExceededError' }), es['E:DEVICE_FULL']],
])('%o reads "%s"', async (words, text) => {
  TestBed.configureTestingModule({
    providers: [{ provide: HttpClient, useValue: { get: () => of(es) } }],
  });
  const texts = TestBed.inject(Texts);
  // Must be awaited: until the texts are loaded, `say` would return the bare keys.
  await texts.use('es');
  expect(texts.say(words)).toBe(text);
});
