import { DestroyRef, ElementRef, inject } from '@angular/core';

/**
 * Joins the pieces of which only one may act at a time, and tells whether this one is it: the newest that is
 * alive, except on a page that was left, which the kit keeps alive and hidden.
 */
export function inFront(alive: HTMLElement[]): () => boolean {
  const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
  alive.unshift(nativeElement);
  inject(DestroyRef).onDestroy(() => alive.splice(alive.indexOf(nativeElement), 1));
  return () => alive.find((piece) => !piece.closest('.ion-page-hidden')) === nativeElement;
}
