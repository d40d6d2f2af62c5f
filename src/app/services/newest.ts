import { DestroyRef, inject } from '@angular/core';

/**
 * For what may be asked again before its answer has come. Each call begins anew and gives a question: is this still
 * the newest? It no longer is once whoever asked has gone.
 */
export function newest(): () => () => boolean {
  let latest: object;
  const begin = () => {
    const own = (latest = {});
    return () => own === latest;
  };
  inject(DestroyRef).onDestroy(begin);
  return begin;
}
