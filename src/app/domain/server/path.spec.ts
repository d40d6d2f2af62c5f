/*
 * Pins how codes and texts are written into request paths and filters.
 */
import { expect, it } from 'vitest';

import { containing, filterValue, quoted, segment } from './path';

it('keeps a code within its segment of the path', () => {
  expect(segment('a/../b?c#d e')).toBe('a%2F..%2Fb%3Fc%23d%20e');
  expect(segment(0)).toBe('0');
  for (const code of ['', '.', '..', undefined, null]) expect(() => segment(code)).toThrow();
});

it('keeps a quoted text from ending early', () => {
  expect(quoted('a" OR "b\\')).toBe('"a\\" OR \\"b\\\\"');
});

// The typed backslash is doubled for the pattern and again for the quotes, which makes four.
it('looks for a text as it was typed, though a filter knows signs for any characters', () => {
  expect(containing('50%_a\\')).toBe(String.raw`"%50\\%\\_a\\\\%"`);
});

it('lets only numbers into a filter as they are', () => {
  // 2.5 as a number stays bare, while the text "1.5" is quoted: texts pass with digits alone.
  expect(['7', 12, 2.5, NaN, '007', '1) OR (1=1', '1.5', '', '3\n'].map(filterValue)).toEqual([
    '7',
    '12',
    '2.5',
    '"NaN"',
    '007',
    '"1) OR (1=1"',
    '"1.5"',
    '""',
    '"3\n"',
  ]);
});
