import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';

import { whenFirstPageIsInUse } from './app.offline';
import { Overlays } from './services/screen/overlays';
import { StartUp } from './services/start/start-up';

afterEach(() => vi.useRealTimers());

it('leaves the network to the first page until nobody waits for it any more', () => {
  vi.useFakeTimers();
  const stage = signal<string | undefined>('starting');
  const underWay = signal<object[]>([]);
  const begin = vi.fn();
  const wait = (seconds: number) => {
    TestBed.tick();
    vi.advanceTimersByTime(seconds * 1000);
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Overlays, useValue: { underWay } },
      { provide: StartUp, useValue: { stage } },
    ],
  });
  TestBed.runInInjectionContext(whenFirstPageIsInUse).subscribe(begin);

  wait(60);
  stage.set(undefined);
  wait(3);
  underWay.set([{ message: 'Cargando datos' }]);
  wait(60);
  underWay.set([]);
  wait(4);
  expect(begin).not.toHaveBeenCalled();
  wait(1);
  expect(begin).toHaveBeenCalledOnce();
});
