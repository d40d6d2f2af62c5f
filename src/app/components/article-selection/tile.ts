import { Component, computed, input, output } from '@angular/core';

import { Icon } from '../icon';

/** Where and when a tile was tapped last. */
let last = { x: 0, y: 0, time: 0 };

/** A picture with a name, to be tapped; a `.cost` stands below the name, a `badge` in the corner. */
@Component({
  selector: 'button[appTile]',
  imports: [Icon],
  template: `
    <span class="picture" [style.background-image]="pictures()"></span>
    <span class="name">
      <span class="text"><ng-content /></span>
      <ng-content select=".cost" />
    </span>
    @if (chosen()) {
      <app-icon name="check-circle" />
    }
    <span class="badge"><ng-content select="[badge]" /></span>
  `,
  styleUrl: './tile.scss',
  host: {
    type: 'button',
    '[attr.aria-pressed]': 'chosen()',
    '[class.plain]': '!image()',
    '(click)': 'tap($event)',
  },
})
export class Tile {
  /** The address of its picture. */
  readonly image = input<string>();
  /** What shows where there is no picture, or while it is on its way. */
  readonly ground = input<string>();
  /** Only for tiles of which one is the chosen one. */
  readonly chosen = input<boolean>();
  /** Only the first of a double tap: the second would choose what has just come under the finger. */
  readonly choose = output();

  // The upper one that can be loaded covers the other; without either the tile keeps its colour.
  protected readonly pictures = computed(() =>
    [this.image(), this.ground()].flatMap((address) => (address ? `url("${address}")` : [])).join(', '),
  );

  protected tap({ clientX: x, clientY: y, timeStamp: time, detail: isByFinger }: MouseEvent): void {
    const isSecond = isByFinger && time - last.time < 350 && Math.hypot(x - last.x, y - last.y) < 40;
    last = { x, y, time };
    if (!isSecond) this.choose.emit();
  }
}
