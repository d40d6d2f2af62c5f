/*
 * Shows the limits of a record's value, then the verdict in the task's own words, then any
 * explanation of the value. The verdict is read from the record's correcto and isn't worked out
 * here: while that is neither "S" nor "N", none is shown. The limits depend on the rules of the
 * open reading, so one must be open before this is drawn.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { formatTyped } from '../../../domain/formats';
import { isGiven } from '../../../domain/rounding';
import { Registro } from '../../../models/registro';
import { isMarked } from '../record/rules';
import { isTyped } from '../record/values';
import { ShownReading } from './shown-reading';

/** How a record was found, and the limits by which a value is judged. */
@Component({
  selector: 'app-record-verdict',
  imports: [Icon, TextPipe, TitleCasePipe],
  template: `
    @if (limits(); as limits) {
      <span>{{ 'LIMITS_OF_VALUE' | text: limits }}</span>
    }
    @if (registro().correcto === 'S') {
      <strong class="correct"><app-icon name="check-circle" />{{ shown.CORRECT_VALUE() | titlecase }}</strong>
    } @else if (registro().correcto === 'N') {
      <strong class="incorrect"><app-icon name="warning" />{{ shown.INCORRECT_VALUE() | titlecase }}</strong>
    }
    @if (registro().desc_valor; as explained) {
      <strong class="explained">{{ explained }}</strong>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 12px;
    }
    strong {
      display: flex;
      align-items: center;
      gap: 4px;
    }
    .correct {
      color: var(--ion-color-success);
    }
    .incorrect {
      color: var(--ion-color-danger);
    }
    .explained {
      flex-basis: 100%;
      white-space: pre-line;
    }
  `,
})
export class RecordVerdict {
  protected readonly shown = inject(ShownReading);

  readonly registro = input.required<Registro>();

  /**
   * Undefined hides the limits in the template. Both have to be given, since the text names the
   * two ends of the range.
   */
  protected readonly limits = computed(() => {
    const rules = this.shown.rules();
    const record = this.registro();
    const { valor_minimo: from, valor_maximo: to } = record;
    // Limits mean something only for a number that people write down. Values chosen from a list,
    // lines that are marked and free text drop out. In a task of format 17, a record with "0.00"
    // for both limits is a line to check, so isMarked holds and no range of 0 to 0 appears.
    const isMeasured = isTyped(record) && !isMarked(rules, record) && !rules.toma_valor_alfanumerico;
    return isMeasured && isGiven(from) && isGiven(to)
      ? { from: formatTyped(from), to: formatTyped(to) }
      : undefined;
  });
}
