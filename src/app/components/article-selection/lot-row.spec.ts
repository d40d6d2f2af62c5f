/*
 * Submits three lots before any search has answered, then lets the answers come in reverse order.
 * Only the answer to the last submit may reach the output, even though an earlier one was for the
 * same lot.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { LotProductions, ProductionsOfLot } from './lot-productions';
import { LotRow } from './lot-row';

it('gives what was made under the lot that was typed last, and only once', async () => {
  // Each search leaves its resolve here, so the test decides when and in which order the answers
  // come.
  const replies: (() => void)[] = [];
  const production = (lote: string) => ({
    ...{ empresa: '1', restaurante: '1', num_prod: 1, num_lin: 1, lote },
    articulo: { codigo: lote },
  });
  const find = (lote: string) =>
    new Promise<ProductionsOfLot>((resolve) => replies.push(() => resolve([production(lote)])));
  TestBed.configureTestingModule({
    providers: [
      { provide: HelperService, useValue: {} },
      { provide: LotProductions, useValue: { find } },
      { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
      { provide: SettingsService, useValue: {} },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const row = TestBed.createComponent(LotRow);
  const found: string[] = [];
  row.componentInstance.found.subscribe(([{ lote }]) => found.push(lote));
  // The field and the form must have been drawn before the loop below can look them up.
  await row.whenStable();
  const element = row.nativeElement as HTMLElement;
  for (const lot of ['A', 'B', 'B']) {
    element.querySelector('input')!.value = lot;
    element.querySelector('form')!.dispatchEvent(new Event('submit'));
  }
  // The second B answers first and is given out; the first B and then A come after it and are
  // dropped as outdated.
  for (const reply of replies.reverse()) reply();
  // A timer runs after the pending promise callbacks, so a wrong second result would be in the
  // list by now.
  await new Promise((resolve) => setTimeout(resolve));
  expect(found).toEqual(['B']);
});
