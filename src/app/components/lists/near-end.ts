import { Component, effect, ElementRef, input, output, viewChild } from '@angular/core';

/** Stands below the rows of a long list and says when its end comes near. */
@Component({
  selector: 'app-near-end',
  template: '<div #end></div>',
  styles: `
    :host {
      display: block;
      position: relative;
    }
    /* Reaches up over the last rows: more are there before a finger that flicks the list has come so far. */
    div {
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

  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');

  constructor() {
    effect((onCleanup) => {
      this.rows();
      // A busy device tells several changes at once: the last one holds.
      const seen = new IntersectionObserver((changes) => {
        if (changes.at(-1)?.isIntersecting) this.near.emit();
      });
      seen.observe(this.end().nativeElement);
      onCleanup(() => seen.disconnect());
    });
  }
}
