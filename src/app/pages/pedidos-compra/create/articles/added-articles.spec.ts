/*
 * Runs AddedArticles against stubs while a quantity is being typed. Two codes are asked for at
 * once, and the quantity field of the first is changed several times before either may settle.
 * Real timers are used, since the pause between keys is measured with performance.now().
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { HelperService } from '../../../../services/helper.service';
import { LogService } from '../../../../services/log.service';
import { Overlays } from '../../../../services/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { PedidosCompraService } from '../../pedidos-compra.service';
import { AskedArticle } from '../order/new-order';
import { NewOrderWork } from '../order/new-order-work';
import { AddedArticle, AddedArticles } from './added-articles';

it('lets a code end that is read into the quantity of what has just come', async () => {
  // One answer for each code, in order. The second has no articulo, so nobody supplies it and it
  // ends up refused.
  const answers = [{ articulo: '55', proveedor: '12', num_linea: '1' }, {}];
  const order = signal<{ lines: object[]; asked: readonly AskedArticle[] }>({ lines: [], asked: [] });
  const provide = [
    { provide: HelperService, useValue: { playBeep: () => undefined } },
    { provide: LogService, useValue: { logError: () => undefined } },
    { provide: Overlays, useValue: { depth: () => 0 } },
    { provide: SettingsService, useValue: { value: () => '1' } },
    { provide: Texts, useValue: { get: String, say: ({ message }: Error) => message } },
    { provide: PedidosCompraService, useValue: { buscarSurtido: () => Promise.resolve(answers.shift()) } },
    {
      provide: NewOrderWork,
      useValue: {
        order,
        // Applies the change to the list of asked articles and leaves the lines alone.
        ask: (change: (asked: readonly AskedArticle[]) => readonly AskedArticle[]) =>
          order.update(({ lines, asked }) => ({ lines, asked: change(asked) })),
        // One line in the reply is enough for the article to count as found.
        propose: () => Promise.resolve({ lineas: [{}] }),
        add: () => undefined,
      },
    },
  ];
  TestBed.configureTestingModule({ providers: [AddedArticles, provide] });
  const articles = TestBed.inject(AddedArticles);
  const added: AddedArticle[] = [];
  articles.added.subscribe((article) => added.push(article));
  // Neither is awaited yet: both have to be on their way while the typing goes on.
  const codes = ['1', '2'].map((code) => articles.checkBarCode(code));
  const [quantity] = articles.awaited();
  // The quantity is 3; the digits 841 run in behind it like a code being read, and are gone again
  // at the end.
  for (const typed of ['38', '384', '3841', '3']) {
    quantity?.typed.set(typed);
    // Each key starts the pause anew. After 60 ms both articles must still be awaited: the first
    // until the keys rest, the second until its turn comes.
    articles.lastKey = performance.now();
    await new Promise((resolve) => setTimeout(resolve, 60));
    expect(articles.awaited()).toHaveLength(2);
  }
  // No more keys follow, so the pause runs out and both can settle. The quantity is taken only
  // then, which is why it is 3 and not 3841.
  await Promise.all(codes);
  expect(added).toEqual([{ id: 0, typed: '3' }]);
  expect(articles.refused()).toMatchObject([{ name: '2' }]);
});
