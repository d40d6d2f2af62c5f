/*
 * Runs the field in a host whose signal both feeds it and takes what it emits, so every keystroke
 * comes back as a new amount.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { Numeric } from '../models/numeric';
import { AmountField } from './amount-field';

@Component({
  imports: [AmountField],
  template: `<input [appAmount]="amount()" (amountTyped)="amount.set($event)" />`,
})
class Host {
  readonly amount = signal<Numeric>('2.50');
}

it('keeps what is being typed, and shows what the amount becomes otherwise', async () => {
  const fixture = TestBed.createComponent(Host);
  const { amount } = fixture.componentInstance;
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const type = async (text: string) => {
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    return [field.value, amount()];
  };
  await fixture.whenStable();
  expect(Number(field.value)).toBe(2.5);
  expect(await type('1.05')).toEqual(['1.05', 1.05]);
  // The signal becomes 1 and the field already reads as 1, so the effect leaves the "1.0" alone.
  expect(await type('1.0')).toEqual(['1.0', 1]);
  expect(await type('')).toEqual(['', null]);
  expect(await type('4')).toEqual(['4', 4]);
  // An empty string counts as no amount: null differs from the 4 in the field, which is therefore
  // overwritten.
  amount.set('');
  await fixture.whenStable();
  expect(field.value).toBe('');
});
