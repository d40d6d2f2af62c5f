/*
 * Shows one line as a button whose icon, name and amounts are all computed from the line input.
 * They follow when the parent passes a new line object; changing the old one in place wouldn't
 * redraw them. Projected content lies outside the button, so a tap on it doesn't emit count.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { isCounted } from '../counts/amounts';
import { nameOf, ValidacionInventario } from '../inventario';
import { LineWords } from './line-words';

/** An article of an inventory, with what has been counted of it. A tap counts more; what is put inside stands beside it. */
@Component({
  selector: 'li[appInventoryRow]',
  imports: [Icon],
  template: `
    <button type="button" [class.done]="isCounted()" (click)="count.emit()">
      <app-icon [name]="isCounted() ? 'check-circle' : 'circle'" />
      <span class="about">
        <strong>{{ name() }}</strong>
        <span>{{ line().articulo }}</span>
      </span>
      <span class="counted">
        @for (text of texts(); track $index) {
          <span>{{ text }}</span>
        }
      </span>
    </button>
    <ng-content />
  `,
  styleUrl: './inventory-row.scss',
})
export class InventoryRow {
  private readonly words = inject(LineWords);

  readonly line = input.required<ValidacionInventario>();
  /**
   * Carries no value: whoever listens has to know which line the row was given.
   */
  readonly count = output();

  protected readonly name = computed(() => nameOf(this.line()));
  protected readonly isCounted = computed(() => isCounted(this.line()));
  /**
   * One text for each kind of amount, so boxes, loose units and a weight can stand in separate
   * spans.
   */
  protected readonly texts = computed(() => this.words.counted(this.line()));
}
