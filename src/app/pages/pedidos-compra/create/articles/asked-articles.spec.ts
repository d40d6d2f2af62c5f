/*
 * Checks how codes that are read become articles of an order, or refusals, with the services
 * around AskedArticles mocked. Each test fills `answers`, and the mocked buscarSurtido takes one
 * off the front per request, so what is left over shows how many requests were made. The order
 * signal is made anew for each test, whereas isLost and playBeep are shared and keep their state
 * from one test to the next.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { LogService } from '../../../../services/log.service';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { Connection } from '../../../../services/server/connection';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { PedidosCompraService, SurtidoProveedor } from '../../pedidos-compra.service';
import { AskedArticle } from '../order/new-order';
import { NewOrderWork } from '../order/new-order-work';
import { AddedArticle, AskedArticles } from './asked-articles';

let articles: AskedArticles;
let added: AddedArticle[];
let answers: (SurtidoProveedor | Error)[];
const isLost = signal(false);
const playBeep = vi.fn();

beforeEach(() => {
  const order = signal<{ lines: object[]; asked: readonly AskedArticle[] }>({ lines: [], asked: [] });
  // An Error in the list becomes a rejection. A request beyond the end of the list is rejected
  // too, and so turns up among the refused.
  const buscarSurtido = () => {
    const answer = answers.shift() ?? new Error('One request too many');
    return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer);
  };
  const provide = [
    { provide: Connection, useValue: { isLost } },
    { provide: HelperService, useValue: { playBeep } },
    { provide: LogService, useValue: { logError: () => undefined } },
    { provide: Overlays, useValue: { depth: () => 0 } },
    { provide: SettingsService, useValue: { value: () => '1' } },
    { provide: Texts, useValue: { get: String, say: ({ message }: Error) => message } },
    { provide: PedidosCompraService, useValue: { buscarSurtido } },
    {
      provide: NewOrderWork,
      useValue: {
        order,
        ask: (change: (asked: readonly AskedArticle[]) => readonly AskedArticle[]) =>
          order.update(({ lines, asked }) => ({ lines, asked: change(asked) })),
        propose: () => Promise.resolve({ lineas: [{}] }),
        // Leaves `lines` empty, so an article that comes gets place 0, and enter() finds no line
        // to write a quantity to.
        add: () => undefined,
      },
    },
  ];
  TestBed.configureTestingModule({ providers: [AskedArticles, provide] });
  articles = TestBed.inject(AskedArticles);
  added = [];
  articles.added.subscribe((article) => added.push(article));
});

it('lets a code end that is read into the quantity of what has just come', async () => {
  answers = [{ articulo: '55', proveedor: '12', num_linea: '1' }, {}];
  const codes = ['1', '2'].map((code) => articles.checkBarCode(code));
  const [quantity] = articles.awaited();
  // The first round runs before any promise goes on, so lastKey is set before take() looks at it.
  // Each wait of 60 ms has to be shorter than SCANNER: codeEnds() then keeps both articles
  // awaited, and the quantity is read only afterwards, as '3' and not as '3841'.
  for (const typed of ['38', '384', '3841', '3']) {
    quantity?.typed.set(typed);
    articles.lastKey = performance.now();
    await new Promise((resolve) => setTimeout(resolve, 60));
    expect(articles.awaited()).toHaveLength(2);
  }
  await Promise.all(codes);
  expect(added).toEqual([{ id: 0, typed: '3' }]);
  expect(articles.refused()).toMatchObject([{ name: '2' }]);
});

it('asks again once the network is back, and only for what it has cut off', async () => {
  const cutOff = () => new ApiError('Sin conexión', 0);
  answers = [cutOff(), {}, cutOff(), { articulo: '55' }];
  isLost.set(true);
  TestBed.tick();
  for (const code of ['1', '2']) await articles.checkBarCode(code);
  const settle = async (lost: boolean) => {
    isLost.set(lost);
    for (let round = 0; round < 3; round++) {
      // Runs the effect that watches isLost; the timeout after it lets the promises of a request
      // settle before anything is counted.
      TestBed.tick();
      await new Promise((resolve) => setTimeout(resolve));
    }
    return [answers.length, added.length, articles.refused().length];
  };
  expect(await settle(true)).toEqual([2, 0, 2]);
  // Only '1' is asked for again, and its second cut-off leaves one answer. '2' was answered
  // without an article: asking for it too would use up that last answer.
  expect(await settle(false)).toEqual([1, 0, 2]);
  expect(await settle(true)).toEqual([1, 0, 2]);
  expect(await settle(false)).toEqual([0, 1, 1]);
});

it('adds nothing to an order that is on its way: it would go with the order', async () => {
  answers = [{ articulo: '55' }];
  TestBed.inject(NewOrderWork).isBeingSent = true;
  await articles.checkBarCode('1');
  expect(added).toEqual([]);
  expect(articles.refused()).toMatchObject([{ name: '1' }]);
});

it('is silent once the order was left: what is missing is asked for when people go on with it', async () => {
  playBeep.mockClear();
  const work = TestBed.inject(NewOrderWork);
  // The order is left while the first answer is being read. That failure ends without a beep, and
  // take() for '2' returns before it sends a request, so one answer stays.
  const comesLate = {
    get articulo() {
      work.isOver = true;
      return undefined;
    },
  };
  answers = [comesLate, {}];
  await Promise.all(['1', '2'].map((code) => articles.checkBarCode(code)));
  expect([answers.length, playBeep.mock.calls.length]).toEqual([1, 0]);
});
