import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { Registro } from '../../../../models/registro';
import { asksForArticle } from '../../record/articles';
import { isJudged } from '../../record/record';
import { isMarked } from '../../record/rules';
import { asksForTime } from '../../record/times';
import { RecordHelp } from '../../shown-reading/record-help';
import { RecordName } from '../../shown-reading/record-name';
import { nameOf } from '../../shown-reading/record-texts';
import { TaskForm } from '../task-form';
import { RecordMarks } from './record-marks';
import { RecordRemedy } from './record-remedy';
import { RecordTime } from './record-time';
import { RecordValue } from './record-value';
import { SampledArticle } from './sampled-article';

/** One line of a task, in whatever format: what is to be checked or measured, what was found, and what that asks for. */
@Component({
  selector: 'app-registro',
  imports: [
    Icon,
    RecordHelp,
    RecordMarks,
    RecordName,
    RecordRemedy,
    RecordTime,
    RecordValue,
    SampledArticle,
    TextPipe,
  ],
  templateUrl: './registro.component.html',
  styleUrls: [
    '../../shown-reading/columns.scss',
    '../../shown-reading/record-row.scss',
    './registro.component.scss',
  ],
  host: {
    role: 'group',
    '[attr.aria-label]': 'name()',
    '[class]': 'registro().clases_agrupacion ?? ""',
    '[class.correct]': '!!registro().okChecked',
    '[class.incorrect]': '!!registro().koChecked',
  },
})
export class RegistroComponent {
  protected readonly form = inject(TaskForm);

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  /** Nothing of it can be changed, by tap or by key: only its help opens. */
  protected readonly isLocked = computed(() =>
    ['locked', 'waiting'].includes(this.form.stateOf(this.registro())),
  );
  protected readonly isJudged = computed(() => isJudged(this.registro()));
  protected readonly isMarked = computed(() => isMarked(this.form.rules(), this.registro()));
  protected readonly asksForArticle = computed(() => asksForArticle(this.form.rules(), this.registro()));
  /** Why a time didn't hold is always told. */
  protected readonly showsTime = computed(
    () => asksForTime(this.form.rules(), this.registro()) || !!this.registro().error_msg_hora,
  );
}
