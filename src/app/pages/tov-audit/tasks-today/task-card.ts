/*
 * Works out from one task and a given time what its card shows: code, counts, a line about the
 * deadline, and a state with edge, icon and text. All of it is computed from the two inputs, so
 * the card follows when either changes. It has no clock of its own: the parent has to hand in a
 * new `now` for the hours to move on. `isDone` and `urgency` build on the kind of row, and `state`
 * and `deadline` combine them with the hours of the task.
 */
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { numberOrZero } from '../../../domain/rounding';
import { Capitulo } from '../../../models/capitulo';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { formatName, isSporadic } from '../task-list/listed-task';
import { refusalAt, timeliness } from './hours';
import { isRepetition, kindOf, shownCode, wantedOn } from './row-kind';

/**
 * `edge` is set as a CSS class on the host element, '' for none. `text` is a key with the time
 * that goes into it, if there is one.
 */
interface State {
  readonly edge: string;
  readonly icon?: string;
  readonly text?: readonly [TextKey, { time?: string }];
}

/** A task of the day with what there is left to do. A button where a tap opens it; else what can be done stands inside. */
@Component({
  selector: 'button[appTaskCard], div[appTaskCard]',
  imports: [DayPipe, Icon, TextPipe],
  templateUrl: './task-card.html',
  styleUrls: ['../../../components/lists/order-card.scss', '../task-list/task-card.scss'],
  host: {
    '[attr.type]': "isReading() || isOrder() ? 'button' : null",
    '[class]': 'state().edge',
    '[class.esporadico]': 'isSporadic()',
  },
})
export class TaskCard {
  private readonly texts = inject(Texts);

  readonly task = input.required<Capitulo>();
  /** The time by which it is judged. */
  readonly now = input.required<string>();

  private readonly kind = computed(() => kindOf(this.task()));
  protected readonly isOrder = computed(() => this.kind() === 'order');
  protected readonly isReading = computed(() => this.kind() === 'reading');
  protected readonly isRepetition = computed(() => isRepetition(this.task()));
  protected readonly code = computed(() => shownCode(this.task()));
  protected readonly formatName = computed(() => formatName(this.task()));
  protected readonly wantedOn = computed(() => wantedOn(this.task()));

  protected readonly left = computed(() => numberOrZero(this.task().cant_tareas));
  protected readonly incidents = computed(() => numberOrZero(this.task().cant_incidencias));
  protected readonly total = computed(() => numberOrZero(this.task().cantidad_total));

  /**
   * The total has to be above 0: a task without any counts also has nothing left, and would pass
   * for done.
   */
  private readonly isDone = computed(() => this.isReading() && this.total() > 0 && !this.left());
  /**
   * What is done is never urgent. The last day goes before a mere warning when both flags are set.
   */
  protected readonly urgency = computed<TextKey | undefined>(() => {
    if (this.isDone()) return undefined;
    if (isSet(this.task().is_last_day_to_fill_out)) return 'TASK_LAST_DAY';
    return isSet(this.task().avisar) ? 'TASK_URGENT' : undefined;
  });
  /** Until when it has to be done, and that it is high time: nobody is hurried to what is closed at this hour. */
  protected readonly deadline = computed(() => {
    const urgency = refusalAt(this.task(), this.now()) ? undefined : this.urgency();
    const until = this.task().desc_fecha_validez_cumplimentado;
    // Either part may be missing; the filter keeps the separator from standing at an end.
    return [urgency && this.texts.get(urgency), until && `${this.texts.get('VALID_UNTIL')}: ${until}`]
      .filter(Boolean)
      .join(' · ');
  });
  protected readonly isSporadic = computed(() => isSporadic(this.task()));

  /**
   * The order of the cases decides: a done task shows as done even after its hours, and closed
   * hours set the edge whatever the urgency. A reading with 3 left and an incident, open until
   * 10:00, gets 'warning' with the clock and 10:00; if it is urgent too, the edge is 'danger'.
   */
  protected readonly state = computed<State>(() => {
    if (this.isOrder()) return { edge: '' };
    const found = this.incidents() ? 'warning' : '';
    // Incidents outlast the work: a done task that has some keeps the 'warning' edge beside its
    // check mark.
    if (this.isDone()) return { edge: found || 'success', icon: 'check-circle', text: ['TASK_DONE', {}] };
    const hours = timeliness(this.task(), this.now());
    const edge = this.urgency() ? 'danger' : found;
    // Without hours there is only the edge, with no icon or text.
    if (!hours) return { edge };
    const { time } = hours;
    if (hours.state === 'missed') return { edge: 'danger', icon: 'lock', text: ['TASK_MISSED', { time }] };
    if (hours.state === 'early') return { edge: 'early', icon: 'lock', text: ['TASK_FROM', { time }] };
    return { edge, icon: 'clock', text: ['TASK_UNTIL', { time }] };
  });
}

/** The server says no in several ways. */
const isSet = (flag: unknown): boolean => !!flag && flag !== 'N' && flag !== '0';
