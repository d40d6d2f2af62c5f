/*
 * Presents one record of an earlier day without any way to change it. The record comes in as an
 * input, while rules, task and extra note come from the ShownReading that surrounds it. From these
 * it derives the value as text, what is still lacking, whether the record was left open, and a
 * list of notes. Each of them is computed, so another day or record updates the row by itself.
 */
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { formatDayAndTime, formatTyped } from '../../../domain/formats';
import { isGiven } from '../../../domain/rounding';
import { Registro } from '../../../models/registro';
import { Texts } from '../../../services/texts';
import { recordProblem } from '../reading/opening';
import { asksForArticle, isArticleOthers, isNoArticle } from '../record/articles';
import { lacksOf } from '../record/incidents';
import { isMarked } from '../record/rules';
import { isChosen, isTyped } from '../record/values';
import { RecordHelp } from '../shown-reading/record-help';
import { RecordName } from '../shown-reading/record-name';
import { LACKS, nameOf } from '../shown-reading/record-texts';
import { RecordVerdict } from '../shown-reading/record-verdict';
import { ShownReading } from '../shown-reading/shown-reading';

/**
 * The shape that action, article, time and extra are all brought into, so that they can be listed
 * alike. The notes on articles have no icon.
 */
interface Note {
  icon?: string;
  title: string;
  text: string;
}

/** One line of an earlier day: what was found, how that was judged, and what was done about it. Only its help opens. */
@Component({
  selector: 'app-past-record',
  imports: [Icon, RecordHelp, RecordName, RecordVerdict, TextPipe],
  templateUrl: './past-record.html',
  styleUrls: ['../shown-reading/columns.scss', '../shown-reading/record-row.scss', './past-record.scss'],
  host: {
    role: 'group',
    '[attr.aria-label]': 'name()',
    '[class.correct]': '!!registro().okChecked',
    '[class.incorrect]': '!!registro().koChecked',
  },
})
export class PastRecord {
  private readonly texts = inject(Texts);
  protected readonly shown = inject(ShownReading);
  protected readonly LACKS = LACKS;

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  protected readonly problem = computed(() => {
    const task = this.shown.task();
    // Without a task there is nothing to judge against, and the result is undefined.
    return task && recordProblem(task, this.shown.rules(), this.registro());
  });
  /** What was measured, written or chosen. */
  protected readonly value = computed(() => {
    const [rules, record] = [this.shown.rules(), this.registro()];
    const { valor, valores_registros, color } = record;
    // Records with marks have no value to show here, even if valor is filled; correct or incorrect
    // is told by the classes on the host.
    if (!isGiven(valor) || isMarked(rules, record)) return undefined;
    // Typed records skip the search, so that a number which happens to equal an offered value
    // isn't shown as that choice.
    const chosen = isTyped(record)
      ? undefined
      : valores_registros?.datos_array?.find((offered) => isChosen(record, offered));
    // The record's own color goes first; an empty one falls back on that of the offered value.
    if (chosen) return { text: chosen.descripcion, color: color || chosen.color };
    // Under alphanumeric rules even digits stay text: "007" is shown as "007". Elsewhere "abc"
    // gives NaN and is shown as it stands, as is a choice no longer offered whose value isn't a
    // number.
    const isNumber = !rules.toma_valor_alfanumerico && !Number.isNaN(Number(valor));
    return { text: isNumber ? formatTyped(valor) : String(valor), isNumber };
  });
  /**
   * Since marked records give no value, correcto has to be looked at too, or they would all count
   * as open.
   */
  protected readonly isOpen = computed(() => !this.value() && !this.registro().correcto);
  protected readonly lacks = computed(() => lacksOf(this.shown.rules(), this.registro()));
  /** What was done about it, and what else it came with. */
  protected readonly notes = computed<readonly Note[]>(() => {
    const record = this.registro();
    const { accion_correctora_aplicar: action, articulo_seleccionado: article } = record;
    // Holds the article's note back unless one was really chosen and the rules ask for it. The
    // name in other depends on this as well.
    const isSampled = article && !isNoArticle(article) && asksForArticle(this.shown.rules(), record);
    const other = isSampled && isArticleOthers(article) && record.campo_descripcion_libre;
    const time = formatDayAndTime(record.hora_especifica_registro);
    const extra = this.shown.extra();
    // Parts that don't apply turn into false, undefined or an empty string, and the filter at the
    // end drops them. A record with an action but no article, time or extra gives a single note.
    // The order here is the order of the list.
    return [
      action && {
        icon: 'wrench',
        title: this.texts.get('CORRECTIVE_ACTION_TO_APPLY'),
        text: action.accion_desc,
      },
      isSampled && { title: this.texts.get('ARTICLE_MUESTREO'), text: article.desc_corta },
      other && { title: this.texts.get('ARTICLE_NAME'), text: other },
      time && {
        icon: 'clock',
        title: this.shown.task()?.titulo_hora || this.texts.get('PRINT_TIME'),
        text: time,
      },
      extra,
    ].filter((note) => !!note);
  });
}
