/*
 * Runs the amount directive on a real input inside a small host, whose signals feed its settings
 * and take back what it emits. Typing goes through one helper that lets the page settle after each
 * key, so the directive's effect gets its chance to overwrite a half-typed number as it would in
 * use. A new host for each test keeps the settings of one out of the next.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';

import { Numeric } from '../../models/numeric';
import { AmountField } from './amount-field';

@Component({
  imports: [AmountField],
  template: `<input
    [appAmount]="amount()"
    [belowZero]="belowZero()"
    [decimals]="decimals()"
    [largest]="largest()"
    (amountTyped)="amount.set($event ?? none())"
  />`,
})
class Host {
  /**
   * Text with a point: the field shows it as "2,50".
   */
  readonly amount = signal<Numeric>('2.50');
  readonly belowZero = signal<boolean | 'always'>(false);
  readonly decimals = signal(0);
  readonly largest = signal(Infinity);
  /** What the host makes of an empty field. */
  readonly none = signal<0 | null>(null);
}

let fixture: ComponentFixture<Host>;
let host: Host;
let field: HTMLInputElement;

beforeEach(async () => {
  fixture = TestBed.createComponent(Host);
  host = fixture.componentInstance;
  field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  await fixture.whenStable();
});

/** Key by key, over what stands there. */
async function type(text: string): Promise<[shown: string, amount: Numeric]> {
  field.value = '';
  // An empty text has no characters to loop over; the list with one empty string still raises a
  // single input event, as emptying by hand does.
  for (const key of text || ['']) {
    field.value += key;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }
  return [field.value, host.amount()];
}

// In "1,2.3" the second separator is dropped as it comes: "1,2." goes back to "1,2", and the 3
// then makes "1,23".
it.each([
  ['1.05', '1,05', 1.05],
  ['1,0', '1,0', 1],
  ['', '', null],
  [',', ',', null],
  [',5', ',5', 0.5],
  ['1,2.3', '1,23', 1.23],
  ['-5', '5', 5],
  ['4e5 kg', '45', 45],
])('“%s” is written as “%s” and stands for %s', async (typed, shown, amount) => {
  expect(await type(typed)).toEqual([shown, amount]);
});

it('takes a minus only where there may be one', async () => {
  host.belowZero.set(true);
  await fixture.whenStable();
  expect(await type('-18,5-')).toEqual(['-18,5', -18.5]);
});

// A lone 0 gets no minus; the comma after it brings one, so "0,5" passes through "0" and "-0,".
it.each([
  ['2,05', '-2,05', -2.05],
  ['-2', '-2', -2],
  ['0,5', '-0,5', -0.5],
  ['0', '0', 0],
  ['', '', null],
])('writes the minus itself where there always is one: “%s”', async (typed, shown, amount) => {
  host.belowZero.set('always');
  await fixture.whenStable();
  expect(await type(typed)).toEqual([shown, amount]);
});

it('goes no further than the largest, however long somebody types', async () => {
  host.largest.set(1000);
  await fixture.whenStable();
  expect(await type('1000,5')).toEqual(['1000', 1000]);
  // The fourth 9 makes 9999, which is cut to 1000; the fifth makes 10009, which is cut again.
  expect(await type('99999')).toEqual(['1000', 1000]);
});

it('shows what the amount becomes, with its decimals while nobody types', async () => {
  expect(field.value).toBe('2,50');
  host.decimals.set(3);
  host.amount.set(0.4);
  await fixture.whenStable();
  expect(field.value).toBe('0,400');
  expect(await type('2')).toEqual(['2', 2]);
  field.dispatchEvent(new Event('blur'));
  expect(field.value).toBe('2,000');
  host.amount.set('');
  await fixture.whenStable();
  expect(field.value).toBe('');
});

it('lets somebody empty it and type anew where nothing counts as 0', async () => {
  // Only an element in the document can be its activeElement, and the effect spares an emptied
  // field only while it has the focus.
  document.body.append(fixture.nativeElement as HTMLElement);
  host.none.set(0);
  host.belowZero.set(true);
  field.focus();
  expect(await type('')).toEqual(['', 0]);
  expect(await type('-2')).toEqual(['-2', -2]);
  await type('');
  field.blur();
  expect(field.value).toBe('0');
});
