import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';

import { whenFirstPageIsInUse } from './app.offline';
import { Overlays } from './services/overlays';

afterEach(() => vi.useRealTimers());

it('leaves the network to the first page until nobody waits for it any more', () => {
  vi.useFakeTimers();
  const events = new Subject();
  const underWay = signal([{ message: 'Iniciando sesión' }]);
  const begin = vi.fn();
  const wait = (seconds: number) => {
    TestBed.tick();
    vi.advanceTimersByTime(seconds * 1000);
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Overlays, useValue: { underWay } },
      { provide: Router, useValue: { events } },
    ],
  });
  TestBed.runInInjectionContext(whenFirstPageIsInUse).subscribe(begin);

  underWay.set([]);
  wait(60); // no page yet
  events.next(new NavigationEnd(1, '/menu', '/menu'));
  wait(3);
  underWay.set([{ message: 'Cargando datos' }]);
  wait(60);
  underWay.set([]);
  wait(4);
  expect(begin).not.toHaveBeenCalled();
  wait(1);
  expect(begin).toHaveBeenCalledOnce();
});
