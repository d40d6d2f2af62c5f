/*
 * Shows the readings of one task, a single day at a time, in a full-screen dialog. The caller
 * hands over a record keyed by day, and the choices for the select are made from its entries. The
 * select writes the chosen day back, and the heading and the reading below it follow from that
 * day. With a single day there is nothing to choose, so that day stands there as plain text.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { SelectField } from '../../../components/fields/select-field';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { isGiven } from '../../../domain/rounding';
import { Capitulo } from '../../../models/capitulo';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { titleOf } from '../shown-reading/record-texts';
import { PastReading } from './past-reading';

/** What was done of a task on earlier days, one after the other. Nothing can be changed here. */
@Component({
  selector: 'app-show-historic-task',
  imports: [IonContent, PageHeader, PastReading, SelectField, TextPipe],
  template: `
    <app-page-header back="" [title]="title()" [close]="dismiss" />
    <div class="day">
      @if (dates().length > 1) {
        <app-select-field [name]="'DATE' | text" [options]="dates()" [(value)]="date_filter" />
      } @else {
        {{ 'DATE' | text }}: <strong>{{ dates()[0]?.text }}</strong>
      }
    </div>
    <ion-content>
      @if (task(); as task) {
        <app-past-reading [day]="task" />
      }
    </ion-content>
  `,
  styles: `
    .day {
      padding: 8px var(--gap);
      border-block-end: 1px solid var(--line);
      font-size: var(--text);
    }
    app-select-field {
      grid-template-columns: auto minmax(0, 24rem);
      align-items: center;
      justify-content: start;
      gap: var(--gap);
    }
  `,
})
export class ShowHistoricTaskComponent extends Dialog {
  /**
   * Static, so it can be read from the class before there is a dialog.
   */
  static readonly frame: DialogFrame = { label: 'TASK_VALIDATION', cssClass: 'modal-fullscreen' };

  /** Its readings by the day, as the server writes it; never without any. */
  readonly allData = input.required<Record<string, Capitulo>>();

  /** Each with how much of it was filled in. */
  protected readonly dates = computed(() =>
    Object.entries(this.allData()).map(([value, { lectura_ptj_cumplimentados: share }]) => ({
      value,
      text: isGiven(share) ? `${value} (${share}%)` : value,
    })),
  );
  /**
   * The select can write to it, but a new record of readings puts it back to the first day, so it
   * doesn't keep a day that the new record may lack. First means first in the key order of the
   * record; nothing is sorted here.
   */
  protected readonly date_filter = linkedSignal<string | undefined>(() => this.dates()[0]?.value);
  /**
   * An empty record has no day to look up: this is then undefined, and the template leaves the
   * reading out.
   */
  protected readonly task = computed(() => this.allData()[this.date_filter() ?? '']);
  /**
   * The same missing reading gives an empty title, since titleOf needs a task.
   */
  protected readonly title = computed(() => {
    const task = this.task();
    return task ? titleOf(task) : '';
  });
}
