import { computed, inject, Signal } from '@angular/core';

import { Registro } from '../../../models/registro';
import { SETTING } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { cant_correctos, lecturaOf, Reading } from '../reading/reading';
import { FORMATO } from '../record/rules';

const GROUPINGS: Partial<Record<string, TextKey>> = {
  N: 'GROUPING_NO_USE',
  I: 'GROUPING_ONLY_INCORRECT',
  M: 'GROUPING_CHECK_MASSIVELY_MARK',
};

/** A reading in the words of its task, for whatever shows it: the form that fills it in, or a look back. */
export abstract class ShownReading {
  protected readonly settings = inject(SettingsService);
  protected readonly texts = inject(Texts);

  /** None until it has been opened. */
  abstract readonly reading: Signal<Reading | undefined>;

  readonly lectura = computed<readonly Registro[]>(() => {
    const reading = this.reading();
    return reading ? lecturaOf(reading) : [];
  });
  /** They stay the same while people fill in the records: rows that read them aren't drawn again for others. */
  readonly task = computed(() => this.reading()?.task);
  readonly phase = computed(() => this.reading()?.phase);
  /** For what is shown once there is a reading. */
  readonly rules = computed(() => {
    const reading = this.reading();
    if (!reading) throw new Error('No reading is open');
    return reading.rules;
  });

  /** What a mark is called: the task may have words of its own. */
  readonly CORRECT_VALUE = computed(() => this.ownWord('correcto') ?? this.texts.get('CORRECT'));
  readonly CORRECTS_VALUE = computed(() => this.ownWord('correcto') ?? this.texts.get('CORRECTS'));
  readonly INCORRECT_VALUE = computed(() => this.ownWord('incorrecto') ?? this.texts.get('INCORRECT'));

  readonly desc_progress = computed(() => {
    const reading = this.reading();
    const correct = reading ? cant_correctos(reading) : 0;
    return `${this.CORRECTS_VALUE()} ${correct} ${this.texts.get('OUT_OF')} ${this.lectura().length}`;
  });
  /** Of a task of samples: what the first one is of. */
  readonly article = computed(() => {
    const [first] = this.lectura();
    if (!first || this.rules().formato !== FORMATO.MUESTREO_CON_VALOR) return '';
    const { articulo_seleccionado: article, campo_descripcion_libre: other } = first;
    return (article && (article.desc_corta || other)) || this.texts.get('PRODUCT');
  });
  /** How the records of a group hang together; no name for a way that nobody knows. */
  readonly grouping = computed(() => {
    const type = this.task()?.agrupacion_tipo_funcionamiento;
    const name = GROUPINGS[type ?? ''];
    return type ? { name: name ? this.texts.get(name) : '' } : undefined;
  });
  /** What the task adds to each of its lines. */
  readonly extra = computed(() => {
    const { info_extra_titulo: title, info_extra_texto: text } = this.task() ?? {};
    return title && text ? { title, text } : undefined;
  });
  readonly show_zona_name = computed(() => !!this.settings.value(SETTING.SHOW_ZONA_NAME_IN_RECORDS));

  private ownWord(usual: 'correcto' | 'incorrecto'): string | undefined {
    const own = this.task()?.[`descripcion_${usual}`]?.trim();
    return own && own.toLowerCase() !== usual ? own : undefined;
  }
}
