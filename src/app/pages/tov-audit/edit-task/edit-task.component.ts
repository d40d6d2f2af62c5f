import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../components/page-header';
import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Dialog, DialogFrame } from '../../../services/dialog';
import { TaskForm } from './task-form';

/** Fills in one reading of a task. Closes with the task once that is saved. */
@Component({
  selector: 'app-edit-task',
  imports: [IonContent, PageHeader],
  providers: [TaskForm],
  template: `
    <app-page-header back="" [title]="task().nombre ?? ''" [close]="dismiss" />
    <ion-content />
  `,
})
export class EditTaskComponent extends Dialog<Capitulo> {
  static readonly frame: DialogFrame = { label: 'TASK_VALIDATION', cssClass: 'modal-fullscreen' };

  readonly task = input.required<Capitulo>();
  /** Under which it is kept without a connection. */
  readonly control_plan_id = input<Numeric>(0);
}
