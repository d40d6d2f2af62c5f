/*
 * Checks which side wins when an article's state and its definition differ, with server and
 * settings stubbed to give one each.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { Duty } from '../centre/duty';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { ArticleService } from './article.service';

it('takes a state of an article as its definition has it, or as the article does', async () => {
  // Joined to the definition because `estado` equals its `codigo` and `empresa` is the same.
  const own = { estado: '2', empresa: '1', valor_maximo_medicion_1: '-22' };
  const definition = { codigo: '2', empresa: '1', valor_maximo_medicion_1: '-18', nombre: 'Congelado' };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { get: () => Promise.resolve([own]) } },
      { provide: SettingsService, useValue: { value: () => [definition] } },
      { provide: Duty, useValue: { empresa_default: '1' } },
    ],
  });
  const articles = TestBed.inject(ArticleService);
  expect(await articles.getEstados('39', '')).toMatchObject([definition]);
  // Here -22 replaces the definition's -18, while `nombre`, which only the definition has, stays.
  expect(await articles.getEstadosPropios('39', '')).toMatchObject([{ ...definition, ...own }]);
});
