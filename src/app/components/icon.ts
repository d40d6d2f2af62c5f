import { Component, computed, input } from '@angular/core';

/** An icon of the app's sprite, in the colour of the text around it. Its meaning is said by the text beside it. */
@Component({
  selector: 'app-icon',
  template: `<svg aria-hidden="true"><use [attr.href]="href()"></use></svg>`,
  styles: `
    :host {
      display: inline-flex;
      inline-size: 1.5em;
      block-size: 1.5em;
      flex: none;
    }
    svg {
      inline-size: 100%;
      block-size: 100%;
      fill: currentColor;
    }
  `,
})
export class Icon {
  readonly name = input.required<string>();
  protected readonly href = computed(() => `assets/icons.svg#${this.name().replace(/\.svg$/, '')}`);
}
