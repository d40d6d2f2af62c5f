import {
  afterNextRender,
  afterRenderEffect,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  signal,
} from '@angular/core';

/** So much of a step is seen once it has come to rest, whatever the browser rounds. */
const WHOLE = 0.95;

/** Steps side by side, of which one is in view: a swipe changes it, or `goTo`. A hidden one is out of reach. */
@Directive({ selector: '[appSteps]', exportAs: 'steps' })
export class Steps {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly inView = signal(0);
  readonly current = this.inView.asReadonly();
  private readonly wanted = signal({ step: 0 });

  constructor() {
    const steps = this.element.children;
    const observer = new IntersectionObserver(
      (changes) => {
        const seen = changes.find(({ intersectionRatio }) => intersectionRatio >= WHOLE);
        if (seen) this.inView.set([...steps].indexOf(seen.target));
      },
      { root: this.element, threshold: WHOLE },
    );
    afterNextRender(() => [...steps].forEach((step) => observer.observe(step)));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    // After the rendering: it may just be coming within reach.
    afterRenderEffect(() => this.element.scrollTo({ left: this.wanted().step * this.element.clientWidth }));
    // The focus that a closed dialog gives back would bring its step with it.
    afterRenderEffect(() =>
      [...steps].forEach((step, index) => step.toggleAttribute('inert', index !== this.inView())),
    );
  }

  goTo(step: number): void {
    this.inView.set(step);
    this.wanted.set({ step });
  }
}
