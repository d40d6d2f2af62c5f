import { afterEach, beforeEach, expect, it } from 'vitest';

import { keepScansTogether } from './stray-scans';

let heard: string[];

beforeEach(() => {
  heard = [];
  document.body.innerHTML = '<input id="weight"><input id="lot"><button id="ok"></button>';
  document.body.onkeydown = ({ key, target }) => heard.push(`${(target as Element).id || 'page'} ${key}`);
  keepScansTogether();
});
afterEach(() => {
  document.body.onkeydown = null;
  document.body.innerHTML = '';
});

function type(place: string, ...keys: string[]): void {
  const element = document.getElementById(place) ?? document.body;
  for (const key of keys) element.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
}

it('keeps a scan where it began while the focus moves; after Enter, a tap or a pause keys go to the focus', async () => {
  type('page', '8', 'Shift');
  type('weight', '4', 'Enter', '1');
  type('ok', '2');
  window.dispatchEvent(new Event('pointerdown'));
  type('lot', 'A');
  await new Promise((resolve) => setTimeout(resolve, 150));
  type('weight', '3');
  expect(heard).toEqual([
    ...['page 8', 'page Shift', 'page 4', 'page Enter'],
    ...['weight 1', 'weight 2', 'lot A', 'weight 3'],
  ]);
});

it('lets pass what a browser tells of when it fills in a field, which names no key', () => {
  document.getElementById('lot')!.dispatchEvent(new Event('keydown', { bubbles: true }));
  expect(heard).toEqual(['lot undefined']);
});
