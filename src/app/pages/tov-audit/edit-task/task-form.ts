import { computed, DestroyRef, inject, Injectable, linkedSignal, signal } from '@angular/core';

import { timeStamp } from '../../../domain/formats';
import { isSame } from '../../../domain/json';
import { Numeric } from '../../../models/numeric';
import { AccionOfrecida, ArticuloMuestreo, Registro, ValorOfrecido } from '../../../models/registro';
import { SETTING } from '../../../models/settings';
import { Words } from '../../../models/texts';
import { CurrentUser } from '../../../services/centre/current-user';
import { changesOf } from '../reading/changes';
import {
  chooseArticle,
  chooseValue,
  judgeTyped,
  mark,
  setTime,
  settle,
  showAccionesCorrectoras,
  takeValue,
  typeValue,
} from '../reading/filling-in';
import { copiedValuesOf } from '../reading/groups';
import { Reading, withRecord } from '../reading/reading';
import { judgeTimes } from '../reading/time-limits';
import { isArticleOthers } from '../record/articles';
import { codeOf } from '../record/record';
import { ShownReading } from '../shown-reading/shown-reading';
import { RecordDialogs } from './dialogs/record-dialogs';
import { KeptReading } from './kept-reading';
import { RecordState, stateOf } from './record-state';

/** The reading that a form fills in, and all that people do to its records. The form provides it to its rows. */
@Injectable()
export class TaskForm extends ShownReading {
  private readonly destroyed = inject(DestroyRef);
  private readonly dialogs = inject(RecordDialogs);
  private readonly user = inject(CurrentUser).user;
  /** What people have filled in, on the device. */
  readonly kept = new KeptReading();

  private readonly opened = signal<Reading | undefined>(undefined);
  private readonly current = linkedSignal(this.opened);
  readonly reading = this.current.asReadonly();
  /** The last save has failed; what was sent may have arrived all the same. */
  readonly error_grabar = signal(false);
  readonly changes = computed(() => {
    const [opened, reading] = [this.opened(), this.reading()];
    const changes = opened && reading ? changesOf(opened, reading) : [];
    // What the server has complete by then was completed here, and may have been corrected since.
    return this.error_grabar() ? changes.map((change) => ({ ...change, cumplimentado: 'S' })) : changes;
  });

  /** It is filled in on the device, which sends it later. */
  readonly isOffline = !!this.settings.value(SETTING.OFFLINE_DATA_KEY);
  /** Completed records may be changed. */
  private readonly permitir_modificar_check_list = computed(
    () => this.user().data.tov_zantivo_permitir_modificar_checklist === 'S',
  );
  /** "E": people say when a sample was taken; else they tap as they take it. */
  readonly tipo_hora_registro = this.settings.value(SETTING.TIPO_HORA_REGISTRO) || 'A';

  private readonly copied = computed(
    () => {
      const reading = this.reading();
      return reading ? [...copiedValuesOf(reading)] : [];
    },
    { equal: isSame },
  );

  open(reading: Reading): void {
    this.opened.set(reading);
  }

  /** The same reading, with what was filled in earlier. */
  goOn(reading: Reading): void {
    this.current.set(judgeTimes(this.opened() ?? reading, reading, this.say));
  }

  stateOf(record: Registro): RecordState {
    return stateOf(record, this.permitir_modificar_check_list());
  }

  /** Its value comes from the first record of its group. */
  isCopied(record: Registro): boolean {
    return this.copied().includes(codeOf(record));
  }

  okChecked({ codigo }: Registro, isOn: boolean): void {
    this.change((reading) => mark(reading, codigo, 'okChecked', isOn));
  }

  koChecked({ codigo }: Registro, isOn: boolean): void {
    this.change((reading) => mark(reading, codigo, 'koChecked', isOn));
  }

  typeValue({ codigo }: Registro, valor: Numeric): void {
    this.change((reading) => typeValue(reading, codigo, valor));
  }

  /** The field in which somebody typed was left. */
  checkValor(): void {
    this.change(judgeTyped);
  }

  multiplyByMinusOne({ codigo, valor }: Registro): void {
    this.change((reading) => takeValue(reading, codigo, -Number(valor ?? 0) + 0));
  }

  saveValorRegistroSelected({ codigo }: Registro, value: ValorOfrecido): void {
    this.change((reading) => chooseValue(reading, codigo, value));
  }

  /** Now, unless somebody says when. */
  saveHoraEspecifica({ codigo }: Registro, time = timeStamp().replace(' ', 'T')): void {
    this.change((reading) => setTime(reading, codigo, time));
  }

  showAccionesCorrectoras({ codigo }: Registro): void {
    this.change((reading) => showAccionesCorrectoras(reading, codigo));
  }

  saveAccion({ codigo }: Registro, accion_correctora_aplicar: AccionOfrecida): void {
    this.change((reading) => settle(reading, codigo, { accion_correctora_aplicar }));
  }

  async saveArticleSelected(record: Registro, article: ArticuloMuestreo): Promise<void> {
    const name = isArticleOthers(article) ? await this.dialogs.askForArticleName(record) : undefined;
    this.change((reading) => chooseArticle(reading, record.codigo, article, name));
  }

  async showComments(record: Registro): Promise<void> {
    const observaciones = await this.dialogs.showComments(record);
    if (observaciones !== undefined)
      this.change((reading) => settle(reading, record.codigo, { observaciones }));
  }

  async showImagesTask(record: Registro): Promise<void> {
    const imagenes = await this.dialogs.showImagesTask(record);
    if (imagenes !== undefined) this.change((reading) => settle(reading, record.codigo, { imagenes }));
  }

  async forzarLectura(record: Registro): Promise<void> {
    const { codigo } = record;
    try {
      const valor = await this.dialogs.forzarLectura(record);
      this.change((reading) => takeValue(reading, codigo, valor));
    } catch (failure) {
      // It can be typed now.
      this.change((reading) =>
        withRecord(reading, codigo, (latest) => ({ ...latest, elemento_forzar_lectura: 'N' })),
      );
      throw failure;
    }
  }

  private readonly say = (words: Words) => this.texts.say(words);

  private change(alter: (reading: Reading) => Reading): void {
    const reading = this.reading();
    const altered = reading && judgeTimes(reading, alter(reading), this.say);
    if (altered === reading || this.destroyed.destroyed) return;
    this.current.set(altered);
    this.kept.keep(this.changes());
  }
}
