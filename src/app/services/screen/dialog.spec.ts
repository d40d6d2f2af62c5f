/*
 * Checks, mostly through the type checker, which inputs `Overlays.open` takes for a dialog and
 * which result it gives; a stub answers, so nothing is put on screen.
 */
import { Directive, input } from '@angular/core';
import { expect, expectTypeOf, it } from 'vitest';

import { Dialog, DialogFrame } from './dialog';
import { Overlays } from './overlays';

@Directive()
class AskUnits extends Dialog<{ units: number }> {
  static readonly frame: DialogFrame = { label: 'INSERT_QUANTITY' };
  readonly article = input.required<string>();
  readonly note = input<string>();
}

it('a dialog is opened with what it takes, and gives what it closes with', () => {
  const open = (() => Promise.resolve(undefined)) as Overlays['open'];
  expectTypeOf(open(AskUnits, { article: '1' })).resolves.toEqualTypeOf<{ units: number } | undefined>();
  // Made beforehand, so the check on fresh object literals doesn't apply: `notes` is refused
  // because `ExactInputs` demands `never` for it.
  const mistyped = { article: '1', notes: 'x' };
  const refused = [
    // @ts-expect-error: an article is missing
    open(AskUnits, { note: 'x' }),
    // @ts-expect-error: it takes notes under another name
    open(AskUnits, mistyped),
    // @ts-expect-error: an article has a code
    open(AskUnits, { article: 1 }),
  ];
  expect(refused).toHaveLength(3);
});
