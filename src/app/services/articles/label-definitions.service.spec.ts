/*
 * Checks which label definitions an article gets from its own code and its JSON list of further
 * codes, and in what order. Every row runs against the same four definitions, which a stub hands
 * out in place of the settings.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { Etiqueta } from '../../models/articulo';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { LabelDefinitionsService } from './label-definitions.service';

const label = (codigo: string, impresora: string): Etiqueta => ({ codigo, impresora, definicion: '' });

it.each([
  ['its own and the others', '1', '["2"]', ['1', '2']],
  ['those of a label printer alone', '3', '["2", "4"]', ['2']],
  ['those of scales when there are no others', '3', '["4"]', ['3', '4']],
  ['one without a definition', '9', '', ['9']],
  ['the others where it has none of its own', '0', '["2"]', ['2']],
  ['none', '0', '', []],
])('an article has %s', (_, own, others, codes) => {
  const definitions = [label('1', 'ZEB'), label('2', 'LOG'), label('3', 'EPE'), label('4', 'DIG')];
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: {} },
      { provide: SettingsService, useValue: { value: () => definitions } },
    ],
  });
  const labels = TestBed.inject(LabelDefinitionsService).getEtiquetasFromArticle({
    codigo: '25',
    tipo_etiqueta_produccion: own,
    produccion_etiquetas_adicionales: others,
  });
  expect(labels.map(({ codigo }) => codigo)).toEqual(codes);
  // The first label carries 'S' and the rest have no mark: codes ['1', '2'] give ['S', undefined].
  expect(labels.map((one) => one.default)).toEqual(codes.map((_, at) => (at ? undefined : 'S')));
  // The mark has to go on a copy, because the settings hand the same definition objects to the
  // next article as well.
  expect(definitions[0]).not.toHaveProperty('default');
});
