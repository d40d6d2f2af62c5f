/*
 * Runs `KeptWork` on a `FakeDevice` whose entries the tests fill and read directly, with `decide`
 * giving the person's answer.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { FakeDevice } from '../../testing/fakes';
import { Overlays } from '../screen/overlays';
import { ENTRY } from './device-store';
import { KeptWork } from './kept-work';

const QUESTION = 'A:ORDER_PARTIAL_VALIDATE';

describe('work kept on the device', () => {
  const decide = vi.fn<() => Promise<boolean | undefined>>();
  let device: FakeDevice;
  let kept: KeptWork;

  beforeEach(() => {
    device = new FakeDevice();
    TestBed.configureTestingModule({
      providers: [device.providers, { provide: Overlays, useValue: { decide } }],
    });
    kept = TestBed.inject(KeptWork);
  });
  const stored = () => device.entries.get(ENTRY.DATA_KEY);

  it('is one member beside the others, also of what was stored as a text', async () => {
    device.entries.set(ENTRY.DATA_KEY, '{"other":1}');
    // All three begin before any has ended. Each change starts from what the one before it stored,
    // so `other` survives and the second `a` replaces the first.
    await Promise.all([kept.keep('a', { lines: 1 }), kept.keep('b', {}), kept.keep('a', { lines: 2 })]);
    await kept.forget('b');
    expect(stored()).toEqual({ other: 1, a: { lines: 2 } });
  });

  it('stands last when it was changed last', async () => {
    for (const name of ['a', 'b', 'a']) await kept.keep(name, {});
    // Compares the keys as a list, since `toEqual` on objects ignores their order. The second `a`
    // leaves its old place and is appended: a, then a b, then b a.
    expect(Object.keys(stored() as object)).toEqual(['b', 'a']);
  });

  // Only "no" removes the work. A closed question gives undefined rather than {}, which would mean
  // beginning anew.
  it.each([
    ['yes', true, { work: { lines: 1 } }, true],
    ['no', false, {}, false],
    ['no answer', undefined, undefined, true],
  ])('offered and answered with %s', async (_, answer, given, isKept) => {
    await kept.keep('a', { lines: 1 });
    decide.mockResolvedValue(answer);
    expect(await kept.offer('a', QUESTION)).toEqual(given);
    expect(stored()).toEqual(isKept ? { a: { lines: 1 } } : {});
  });

  it('asks nothing when there is none', async () => {
    // The mock is shared by all tests, so calls from the cases above mustn't count here.
    decide.mockClear();
    expect(await kept.offer('a', QUESTION)).toEqual({});
    expect(decide).not.toHaveBeenCalled();
  });
});
