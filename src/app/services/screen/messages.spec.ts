/*
 * Follows messages from being told to going away, with the person played by DOM events and time by
 * fake timers. Events sent to the body reach the listeners that `Messages` puts on the window.
 * Pointer and key presses count as acts, which make earlier messages read, while a click only
 * removes those whose time to be read is over.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { Message, Messages } from './messages';

let messages: Messages;
beforeEach(() => {
  vi.useFakeTimers();
  messages = TestBed.inject(Messages);
});
afterEach(() => void vi.useRealTimers());

const act = (...events: string[]) =>
  events.forEach((name) => document.body.dispatchEvent(new Event(name, { bubbles: true })));
const tap = () => act('pointerdown', 'click');
const tell = (text: string, more: Partial<Message> = {}) =>
  messages.tell({ text, color: 'danger', topic: text, ...more });
const shown = () => messages.shown().map(({ text }) => text);

it('shows what was told since the last tap, whatever begins then, and nothing older', () => {
  tell('Falta el lote');
  // Nobody has acted since it was told, so it stays. The tap then marks it as read, but it goes
  // only when "Guardado" is told.
  messages.clearRead();
  tap();
  expect(shown()).toEqual(['Falta el lote']); // it speaks of what is being mended
  tell('Guardado');
  tell('Etiqueta sin imprimir');
  expect(shown()).toEqual(['Etiqueta sin imprimir', 'Guardado']);
  act('keydown');
  messages.clearRead();
  expect(shown()).toEqual([]);
});

it('tells one cause once, with the latest text', () => {
  tell('Sin red: a', { topic: 'connection' });
  const [first] = messages.shown();
  tell('Sin red: a', { topic: 'connection' });
  expect(messages.shown()).toEqual([first]);
  tell('Sin red: b', { topic: 'connection' });
  expect(shown()).toEqual(['Sin red: b']);
  messages.takeBack(['other']);
  expect(shown()).toEqual(['Sin red: b']);
  messages.takeBack(['connection']);
  expect(shown()).toEqual([]);
});

it('leaves a closed message closed until the person does something else', () => {
  tell('Sin red');
  act('pointerdown');
  messages.close(messages.shown()[0]!);
  // A click is no act of its own, so the text closed after this tap's pointerdown stays barred
  // until the next pointerdown.
  act('click');
  tell('Sin red');
  expect(shown()).toEqual([]);
  tell('Sin stock');
  expect(shown()).toEqual(['Sin stock']);
  tap();
  tell('Sin red');
  expect(shown()).toEqual(['Sin red']);
});

it('takes a message that could be read away once the next tap has landed, but never a lasting one', () => {
  tell('Sin stock');
  tell('Guardado', { duration: 5000 });
  tap();
  expect(shown()).toEqual(['Guardado', 'Sin stock']);
  // Exactly 1000 ms old now, it no longer counts as too recent for the click to take.
  vi.advanceTimersByTime(1000);
  act('pointerdown', 'pointerup');
  expect(shown()).toEqual(['Guardado', 'Sin stock']);
  act('click');
  expect(shown()).toEqual(['Sin stock']);
});

it('keeps the room of a message for a while, so that nothing moves under a finger', () => {
  tell('Guardado', { duration: 5000 });
  // It goes at 5000 + 2000 = 7000 ms, so it still stands at 6500.
  vi.advanceTimersByTime(6500);
  expect(shown()).toEqual(['Guardado']);
  vi.advanceTimersByTime(500);
  expect(shown()).toEqual([]);

  tell('Guardado', { duration: 5000 });
  // One millisecond past its duration its room may be taken by the next message, without waiting
  // for the 7000.
  vi.advanceTimersByTime(5001);
  tell('Sin stock');
  expect(shown()).toEqual(['Sin stock']);
});
