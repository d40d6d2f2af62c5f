/*
 * Draws a past task inside a native button, which keeps its own click and keyboard behaviour. The
 * parent puts the name between the tags; the rest is read from the task.
 */
import { Component, computed, input } from '@angular/core';

import { Capitulo } from '../../../models/capitulo';
import { formatName, isSporadic } from '../task-list/listed-task';

/** A task that was done on earlier days. */
@Component({
  selector: 'button[appPastTaskCard]',
  template: `
    <span class="name"><ng-content /></span>
    <span class="about">
      <span>{{ task().codigo }}</span>
      <span>{{ formatName() }}</span>
      <span class="periodicity">{{ task().periodicidad_tipo_desc }}</span>
    </span>
  `,
  styleUrls: ['../../../components/lists/order-card.scss', '../task-list/task-card.scss'],
  host: { type: 'button', '[class.esporadico]': 'isSporadic()' },
})
export class PastTaskCard {
  readonly task = input.required<Capitulo>();

  /**
   * The bare name inside the arrow is the imported function; the field is reached only through
   * this. The same holds below.
   */
  protected readonly formatName = computed(() => formatName(this.task()));
  protected readonly isSporadic = computed(() => isSporadic(this.task()));
}
