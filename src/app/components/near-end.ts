import { Component, effect, ElementRef, inject, input, output } from '@angular/core';

/** Stands below the rows of a long list and says when its end comes near. */
@Component({
  selector: 'app-near-end',
  template: '',
  styles: `
    /* Reaches up over the last rows: more are there before a finger that flicks the list has come so far. */
    :host {
      position: absolute;
      inset: -1500px 0 0;
      pointer-events: none;
    }
  `,
})
export class NearEnd {
  /** How many rows there are: with more of them the end has moved. */
  readonly rows = input<number>();
  readonly near = output();

  constructor() {
    const end = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      this.rows();
      const seen = new IntersectionObserver(([entry]) => {
        if (entry?.isIntersecting) this.near.emit();
      });
      seen.observe(end);
      onCleanup(() => seen.disconnect());
    });
  }
}
