import { DestroyRef, ElementRef, inject } from '@angular/core';

/** The first of them, except on a page that was left, which the kit keeps alive and hidden. */
export const frontmost = (pieces: readonly HTMLElement[]): HTMLElement | undefined =>
  pieces.find((piece) => !piece.closest('.ion-page-hidden'));

/** Joins the pieces of which only one may act at a time, and tells whether this one is it: the newest in front. */
export function inFront(alive: HTMLElement[]): () => boolean {
  const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
  alive.unshift(nativeElement);
  inject(DestroyRef).onDestroy(() => alive.splice(alive.indexOf(nativeElement), 1));
  return () => frontmost(alive) === nativeElement;
}
