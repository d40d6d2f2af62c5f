/*
 * Plays keys into a number field at a set pace and listens on the body for the keypresses that a
 * recognised code is passed on as. What a hand types must cause none.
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

// Pace is the milliseconds between keys; each part starts after 150 more. At a pace of 5 the gap
// between two parts is 155, at 60 it is 210.
it.each([
  [
    'the next label takes no number along that was typed just before',
    ['12', '8412345000553'],
    5,
    '8412345000553',
  ],
  [
    'a label stays whole in which a slow scanner pauses',
    ['0108412345', '00055310L7'],
    5,
    '010841234500055310L7',
  ],
  ['a code is known from a scanner that waits after each key', ['12', '8412345000553'], 60, '8412345000553'],
  ['a long number that a hand types stays in the field', ['12345678'], 120, ''],
])('%s', async (_, parts, pace, code) => {
  const fixture = TestBed.createComponent(Quantity);
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const read: string[] = [];
  const hear = ({ key }: KeyboardEvent) => read.push(key);
  document.body.addEventListener('keypress', hear);
  let now = 1000;
  const press = (key: string) => {
    const event = new KeyboardEvent('keydown', { key, cancelable: true });
    // The browser sets the time stamp and it can't be assigned, so a property of the event's own
    // covers it with the made-up clock.
    Object.defineProperty(event, 'timeStamp', { value: (now += pace) });
    field.dispatchEvent(event);
    // A keydown sent by a script types nothing, so the character is added by hand; "Enter" is
    // longer than one and adds none.
    if (key.length === 1) field.value += key;
  };
  for (const part of parts) {
    now += 150;
    [...part].forEach(press);
  }
  press('Enter');
  document.body.removeEventListener('keypress', hear);
  expect(read).toEqual(code ? [...code, 'Enter'] : []);
});
