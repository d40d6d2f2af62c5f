import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { calendar, Month, monthOf } from '../../domain/calendar';
import { today } from '../../domain/formats';
import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { PageHeader } from '../frame/page-header';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';

/** Years side by side. */
const YEARS = 4;

/**
 * A calendar with years, months and days in sight together: a date that lies years away is three taps away. Closes with
 * the day that is tapped, as YYYY-MM-DD; with "" for none.
 */
@Component({
  selector: 'app-date-picker',
  imports: [Icon, IonButton, IonContent, IonFooter, PageHeader, TextPipe],
  templateUrl: './date-picker.html',
  styleUrl: './date-picker.scss',
})
export class DatePicker extends Dialog<string> {
  static readonly frame: DialogFrame = { label: 'DATE', cssClass: 'modal-fullscreen80' };

  readonly name = input.required<string>();
  readonly day = input('');
  readonly isNeeded = input(false);
  /** The days that can be chosen, as YYYY-MM-DD; without a limit "". */
  readonly earliest = input('');
  readonly latest = input('');

  protected readonly today = today();
  protected readonly shown = linkedSignal<Month>(() => monthOf(this.day() || this.today));
  protected readonly calendar = computed(() => calendar(this.shown()));
  private readonly firstYear = linkedSignal(() => monthOf(this.day() || this.today).year - 1);
  protected readonly years = computed(() =>
    Array.from({ length: YEARS }, (_, index) => this.firstYear() + index),
  );

  private readonly language = document.documentElement.lang || 'es';
  protected readonly months = Array.from({ length: 12 }, (_, index) => {
    const month = new Date(2024, index);
    return { number: index + 1, short: this.say(month, 'short'), long: this.say(month, 'long') };
  });
  /** From Monday on: the first of January 2024 was one. */
  protected readonly weekdays = Array.from({ length: 7 }, (_, index) =>
    new Date(2024, 0, 1 + index).toLocaleDateString(this.language, { weekday: 'narrow' }),
  );

  protected show(change: Partial<Month>): void {
    this.shown.update((shown) => ({ ...shown, ...change }));
  }

  protected isOffered(day: string): boolean {
    return day >= this.earliest() && (!this.latest() || day <= this.latest());
  }

  protected moveYears(direction: 1 | -1): void {
    this.firstYear.update((first) => first + direction * YEARS);
  }

  private say(date: Date, month: 'short' | 'long'): string {
    return date.toLocaleDateString(this.language, { month }).replace('.', '');
  }
}
