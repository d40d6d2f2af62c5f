import { Component, input } from '@angular/core';

/** Tiles side by side. On a narrow screen there are fewer columns, so that names stay readable. */
@Component({
  selector: 'app-tile-grid',
  template: '<ng-content />',
  styleUrl: './tile-grid.scss',
  host: { role: 'group', '[style.--columns]': 'columns()' },
})
export class TileGrid {
  readonly columns = input.required<number>();
}
