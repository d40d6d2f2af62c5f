/*
 * Heads the form with the progress, date, validity, phase, restaurant, article and grouping of the
 * reading, all read from the TaskForm that it shares with the rows. Because these are signals, the
 * progress follows each change to a record without any input here. Parts without a value are left
 * out, but the phase is compared with undefined, so that a phase 0 is still shown.
 */
import { Component, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TextPipe } from '../../../components/text.pipe';
import { TaskForm } from './task-form';

/** Which reading is filled in, until when, and how far it is. */
@Component({
  selector: 'app-task-head',
  imports: [IonButton, TextPipe],
  template: `
    @let task = form.task();
    @let phase = form.phase();
    <div class="progress">
      <strong class="correct" role="status">{{ form.desc_progress() }}</strong>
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
      @if (form.article(); as article) {
        <strong class="article">{{ article }}</strong>
      }
    </p>
    <ion-button fill="outline" (click)="saveTask.emit()">{{ 'SAVE' | text }}</ion-button>
    @if (form.grouping(); as grouping) {
      <p class="grouping">
        <span class="upper">{{ 'GROUPING_TYPE' | text }}</span>: {{ grouping.name }}
      </p>
    }
  `,
  styleUrl: './task-head.component.scss',
})
export class TaskHead {
  protected readonly form = inject(TaskForm);

  /**
   * Carries no data: the head just reports the tap on the button, and whoever listens does the
   * saving.
   */
  readonly saveTask = output();
}
