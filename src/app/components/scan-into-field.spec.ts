/*
 * Types a barcode into a number field, key by key, and checks what arrives as keypress events at
 * the body: the whole code and then Enter, without digits that were there before it.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { AmountField } from './amount-field';
import { Typing } from './typing';

@Component({
  imports: [AmountField, Typing],
  template: `<input appTyping="numeric" [appAmount]="0" />`,
})
class Quantity {}

it.each([
  ['the next label takes no number along that was typed just before', '12', '8412345000553', '8412345000553'],
  ['a label stays whole in which a slow scanner pauses', '0108412345', '00055310L7', '010841234500055310L7'],
])('%s', async (_, before, after, code) => {
  const fixture = TestBed.createComponent(Quantity);
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  const field = document.querySelector('input')!;
  let read = '';
  const hear = ({ key }: KeyboardEvent) => (read += key);
  document.body.addEventListener('keypress', hear);
  // A dispatched keydown writes nothing, so the character is added by hand; `Enter` is longer than
  // one letter and stays out.
  const press = (key: string) => {
    field.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    if (key.length === 1) field.value += key;
  };
  [...before].forEach(press);
  // In the first case this parts the typed 12 from the scan, in the second it falls within one
  // code.
  await new Promise((resolve) => setTimeout(resolve, 150));
  [...after, 'Enter'].forEach(press);
  document.body.removeEventListener('keypress', hear);
  expect(read).toBe(`${code}Enter`);
});
