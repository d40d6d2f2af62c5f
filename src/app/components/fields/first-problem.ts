import { afterNextRender, ElementRef, inject, Injector } from '@angular/core';

/** Brings what has to be mended first into sight, once the page says so. Whoever finds a field there can type at once. */
export function firstProblem(problem = '[aria-invalid=true], .invalid'): () => void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const show = () => {
    const first = page.querySelector<HTMLElement>(problem);
    first?.focus();
    if (first instanceof HTMLInputElement) first.select();
    // What is high begins in sight: on a phone on its side its middle would be all there is to see.
    first?.scrollIntoView({ block: first.offsetHeight > innerHeight / 4 ? 'start' : 'center' });
  };
  return () => void afterNextRender(show, { injector });
}
