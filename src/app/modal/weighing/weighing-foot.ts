/*
 * Renders one line of text from its two inputs and, beneath it, whatever buttons the parent
 * projects; it holds no state of its own.
 */
import { Component, computed, input } from '@angular/core';

import { WeightPipe } from '../../components/pipes/weight.pipe';
import { TextPipe } from '../../components/text.pipe';
import { Balanza } from '../../models/centro';
import { lastWeighing, Weighed } from './last-weighing';

/** Below a weighing: the scale, what was weighed before, and the buttons that end it. */
@Component({
  selector: 'app-weighing-foot',
  imports: [TextPipe, WeightPipe],
  template: `
    <p>
      {{ balanza()?.nombre }}
      @if (last(); as last) {
        · {{ 'LAST_WEIGHING' | text }}: {{ 'WEIGHT' | text }}: {{ last.peso | weight }} -
        {{ 'LABELS' | text }}: {{ last.etiquetas }}
      }
    </p>
    <div><ng-content /></div>
  `,
  styleUrl: './weighing-foot.scss',
})
export class WeighingFoot {
  /**
   * Must be bound, but undefined is accepted: the name is then blank.
   */
  readonly balanza = input.required<Balanza | undefined>();
  readonly before = input<Weighed | undefined>();

  /**
   * Recomputed when `before` changes; a falsy result hides everything after the name.
   */
  protected readonly last = computed(() => lastWeighing(this.before()));
}
