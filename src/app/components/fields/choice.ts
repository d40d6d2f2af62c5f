import { Component, input } from '@angular/core';

/** One of several large things to choose from with a tap: an employee, a user, a warehouse. */
@Component({
  selector: 'button[appChoice]',
  template: `
    <span class="name"><ng-content /></span>
    @if (count() !== undefined) {
      <span class="count">{{ count() }}</span>
    }
  `,
  styleUrl: './choice.scss',
  host: { type: 'button', '[attr.aria-pressed]': 'chosen()' },
})
export class Choice {
  readonly chosen = input(false);
  readonly count = input<number>();
}
