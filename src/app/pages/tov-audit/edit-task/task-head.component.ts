import { Component, computed, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TextPipe } from '../../../components/text.pipe';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { cant_correctos } from '../reading/reading';
import { FORMATO } from '../reading/rules';
import { TaskForm } from './task-form';

const GROUPINGS: Partial<Record<string, TextKey>> = {
  N: 'GROUPING_NO_USE',
  I: 'GROUPING_ONLY_INCORRECT',
  M: 'GROUPING_CHECK_MASSIVELY_MARK',
};

/** Which reading is filled in, until when, and how far it is. */
@Component({
  selector: 'app-task-head',
  imports: [IonButton, TextPipe],
  template: `
    @let task = form.task();
    @let phase = form.phase();
    <div class="progress">
      <strong class="correct" role="status">{{ desc_progress() }}</strong>
      <p class="when">
        <strong class="date">
          {{ 'DATE' | text }} {{ task?.date }}
          @if (task?.desc_fecha_validez_cumplimentado; as end) {
            <span>{{ 'VALID_UNTIL' | text }}: {{ end }}</span>
          }
        </strong>
        @if (phase !== undefined) {
          <strong class="phase">{{ 'PHASE' | text }} {{ phase }}</strong>
        }
      </p>
    </div>
    <p class="where">
      {{ 'TASK_VALIDATION' | text }} ({{ task?.restaurante_desc }})
      @if (article(); as article) {
        <strong class="article">{{ article }}</strong>
      }
    </p>
    <ion-button fill="outline" (click)="saveTask.emit()">{{ 'SAVE' | text }}</ion-button>
    @if (task?.agrupacion_tipo_funcionamiento; as grouping) {
      <p class="grouping">
        <span class="upper">{{ 'GROUPING_TYPE' | text }}</span>:
        @if (GROUPINGS[grouping]; as name) {
          {{ name | text }}
        }
      </p>
    }
  `,
  styleUrl: './task-head.component.scss',
})
export class TaskHead {
  private readonly texts = inject(Texts);
  protected readonly form = inject(TaskForm);
  protected readonly GROUPINGS = GROUPINGS;

  readonly saveTask = output();

  protected readonly desc_progress = computed(() => {
    const reading = this.form.reading();
    const correct = reading ? cant_correctos(reading) : 0;
    const all = this.form.lectura().length;
    return `${this.form.CORRECTS_VALUE()} ${correct} ${this.texts.get('OF')} ${all}`;
  });
  /** Of a task of samples: what the first one is of. */
  protected readonly article = computed(() => {
    const [first] = this.form.lectura();
    if (!first || this.form.rules().formato !== FORMATO.MUESTREO_CON_VALOR) return '';
    const { articulo_seleccionado: article, campo_descripcion_libre: other } = first;
    return (article && (article.desc_corta || other)) || this.texts.get('PRODUCT');
  });
}
