/*
 * Turns the day's periodicities and the classes kept by `ChapterClass` into lists of options, each
 * with an entry for all. The picked periodicity is bound both ways to the parent, while the picked
 * class is state shared through `ChapterClass`. The lists are computed, so they follow when the
 * parent hands in other periodicities or the dialog brings classes. Listing other tasks and
 * opening the dialog are left to the parent, by way of the two outputs.
 */
import { Component, computed, inject, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SelectField, SelectOption } from '../../../components/fields/select-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Texts } from '../../../services/texts';
import { ALL } from '../task-list/task-groups';
import { nameOf, TasksFilter } from '../task-list/tasks-filter';
import { ChapterClass } from './chapter-types/chapter-class';
import { Periodicity } from './periodicities';

/** Which of the day's tasks are listed. */
@Component({
  selector: 'app-day-filter',
  imports: [Icon, IonButton, SelectField, TasksFilter, TextPipe],
  templateUrl: './day-filter.html',
  styleUrl: './day-filter.scss',
})
export class DayFilter {
  protected readonly chapterClass = inject(ChapterClass);
  private readonly texts = inject(Texts);

  readonly periodicities = input.required<readonly Periodicity[]>();
  readonly periodicity = model.required<string>();
  /** The classes are to be shown with their pictures. */
  readonly showClasses = output();
  /** Those of somebody else, or of another place, are to be listed. */
  readonly moved = output();

  protected readonly periodicityOptions = computed(() =>
    this.withAll(
      this.periodicities().map(({ idPeriodicidad: value, namePeriodicidad: text }) => ({ value, text })),
    ),
  );
  /**
   * Codes become text because `chosen` holds text: a class 3 is offered as '3' and would otherwise
   * not match.
   */
  protected readonly classOptions = computed(() =>
    this.withAll(
      this.chapterClass
        .classes()
        .map(({ codigo, nombre }) => ({ value: String(codigo), text: nombre.toUpperCase() })),
    ),
  );
  protected readonly chosen = computed(() => [
    nameOf(this.periodicityOptions(), this.periodicity()),
    nameOf(this.classOptions(), this.chapterClass.chosen()),
  ]);

  /**
   * Puts the entry for all in front, unless an option with that value is there already; two
   * options with the same value couldn't be told apart.
   */
  private withAll(options: readonly SelectOption<string>[]): readonly SelectOption<string>[] {
    const all = { value: ALL, text: `- ${this.texts.get('ALL_F')} -`.toUpperCase() };
    return options.some(({ value }) => value === ALL) ? options : [all, ...options];
  }
}
