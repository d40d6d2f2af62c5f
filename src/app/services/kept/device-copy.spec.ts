/*
 * Drives `DeviceCopy` with a `keep` whose promises stay open until the test calls `answer`, so
 * that changes can arrive in the middle of a write.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';

import { HelperService } from '../screen/helper.service';
import { Texts } from '../texts';
import { DeviceCopy } from './device-copy';
import { KeptWork } from './kept-work';

it('writes one version at a time and the newest last, and says whether the device has it', async () => {
  const written: unknown[] = [];
  let answer!: (failure?: Error) => Promise<unknown>;
  const keep = (_: string, work: object) => {
    written.push(work);
    return new Promise<void>((resolve, reject) => {
      answer = (failure) => {
        if (failure) reject(failure);
        else resolve();
        // The timer fires after the pending promise callbacks: by then the loop has dealt with the
        // outcome and begun any next write.
        return new Promise((settled) => setTimeout(settled));
      };
    });
  };
  const displayToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: KeptWork, useValue: { keep } },
      { provide: HelperService, useValue: { displayToast } },
      { provide: Texts, useValue: { say: String } },
    ],
  });
  const copy = TestBed.runInInjectionContext(() => new DeviceCopy());
  const state = () => [written.length, copy.isCurrent(), copy.isLacking];

  for (const version of [1, 2, 3]) void copy.write('order', { version });
  expect(state()).toEqual([1, false, false]);
  // Version 1 fails while 3 is the newest: 2 is skipped, 3 begins at once, and `isLacking` holds
  // until 3 is written.
  await answer(new Error('full'));
  expect(state()).toEqual([2, false, true]);
  await answer();
  expect(written).toEqual([{ version: 1 }, { version: 3 }]);
  expect(state()).toEqual([2, true, false]);

  void copy.write('order', { version: 4 });
  void copy.write('order', { version: 5 });
  copy.end(); // the server has it
  // Version 4 gets written, but `end` has emptied `newest`: 5 never begins, and nothing counts as
  // current.
  await answer();
  expect(state()).toEqual([3, false, false]);
  expect(await copy.leave()).toBe(false);
  expect(displayToast).toHaveBeenCalledTimes(1);
});
