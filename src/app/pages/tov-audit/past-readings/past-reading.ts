/*
 * Turns one past day into a reading that can be looked at but not filled in. It extends
 * ShownReading, as TaskForm does, and provides itself under that name, so that its rows inject
 * this very instance and read rules and task from it. A change of day recomputes the reading and
 * what is derived from it. The provider needs forwardRef because the decorator names the class
 * before it is defined.
 */
import { Component, computed, forwardRef, input } from '@angular/core';

import { DrawnRows } from '../../../components/lists/drawn-rows';
import { NearEnd } from '../../../components/lists/near-end';
import { TextPipe } from '../../../components/text.pipe';
import { Capitulo } from '../../../models/capitulo';
import { SETTING } from '../../../models/settings';
import { formatProblem, lookBack } from '../reading/opening';
import { codeOf } from '../record/record';
import { FORMATO } from '../record/rules';
import { ColumnHeaders } from '../shown-reading/column-headers';
import { ShownReading } from '../shown-reading/shown-reading';
import { PastRecord } from './past-record';

/** What was done on one day. */
@Component({
  selector: 'app-past-reading',
  imports: [ColumnHeaders, NearEnd, PastRecord, TextPipe],
  providers: [{ provide: ShownReading, useExisting: forwardRef(() => PastReading) }],
  templateUrl: './past-reading.html',
  styleUrl: './past-reading.scss',
})
export class PastReading extends ShownReading {
  protected readonly codeOf = codeOf;

  readonly day = input.required<Capitulo>();

  /**
   * Takes the place that the form's editable reading has in TaskForm. It is computed from the day
   * alone and a setting, so there is nothing to open or save.
   */
  readonly reading = computed(() =>
    lookBack(this.day(), !!this.settings.value(SETTING.MUESTREO_VALOR_SHOW_OTHERS)),
  );

  /**
   * Judged on the day as it came, together with the rules of the reading.
   */
  protected readonly problem = computed(() => formatProblem(this.day(), this.rules()));
  /** Marks say what they are. */
  protected readonly hasColumns = computed(() =>
    [FORMATO.TOMA_VALOR, FORMATO.MUESTREO_CON_VALOR].some((formato) => formato === this.rules().formato),
  );
  /** Another day leaves the list where it is: people compare one fridge from day to day. */
  protected readonly rows = new DrawnRows(
    this.lectura,
    computed(() => this.day().codigo),
    20,
  );
}
