/*
 * Lets somebody pick the first and the last day of a search in two date fields that edit one
 * shared value. Whichever field is used, the pick is merged into that value and put in order
 * before the parent gets it.
 */
import { Component, model } from '@angular/core';

import { DateField } from '../../../components/date-field/date-field';
import { TextPipe } from '../../../components/text.pipe';
import { today } from '../../../domain/formats';
import { Days, inOrder } from './history-filter';

/** From which day to which, until today. */
@Component({
  selector: 'app-dates-filter',
  imports: [DateField, TextPipe],
  template: `
    <app-date-field
      [name]="'START_DATE_L' | text"
      [day]="days().start_date"
      [isNeeded]="true"
      [latest]="today()"
      (picked)="choose({ start_date: $event })"
    />
    <app-date-field
      [name]="'END_DATE_L' | text"
      [day]="days().end_date"
      [isNeeded]="true"
      [earliest]="days().start_date"
      [latest]="today()"
      (picked)="choose({ end_date: $event })"
    />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 9.5rem), 1fr));
      gap: var(--gap);
    }
  `,
})
export class DatesFilterComponent {
  readonly days = model.required<Days>();

  /**
   * The callable itself is kept, not a day, so the template asks for today anew whenever it is
   * checked.
   */
  protected readonly today = today;

  /**
   * With 2026-12-30 to 2027-01-02, picking 2027-01-05 as the start moves the end to 2027-01-05
   * too. An end that is still empty stays empty.
   */
  protected choose(change: Partial<Days>): void {
    this.days.set(inOrder({ ...this.days(), ...change }));
  }
}
