/*
 * Holds the controls for a search among past tasks: the days, a plan and one of its chapters. The
 * choices live in the filter of PastTasks, which this panel changes and the page shares; only the
 * offered plans and chapters and the folding are kept here. A change alone asks the server
 * nothing: the list is loaded when getHistoricTasks runs. After a search that found something, a
 * panel that takes up much of the screen folds itself away.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SelectField, SelectOption } from '../../../components/fields/select-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { formatDay } from '../../../domain/formats';
import { oneAtATime, secondTapOver } from '../../../domain/one-at-a-time';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { ALL } from '../task-list/task-groups';
import { nameOf, TasksFilter } from '../task-list/tasks-filter';
import { WhoseTasks } from '../task-list/whose-tasks';
import { HistoricalElements, TovAuditService } from '../tov-audit.service';
import { DatesFilterComponent } from './dates-filter.component';
import { chaptersOf, HistoryFilter, historyQuery, withPlan } from './history-filter';
import { PastTasks } from './past-tasks';

/** Which tasks of earlier days are listed. It folds where the list has no room beside it. */
@Component({
  selector: 'app-historical-tasks-filter',
  imports: [DatesFilterComponent, Icon, IonButton, SelectField, TasksFilter, TextPipe],
  templateUrl: './historical-tasks-filter.component.html',
  styleUrl: './historical-tasks-filter.component.scss',
})
export class HistoricalTasksFilterComponent {
  private readonly audit = inject(TovAuditService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly past = inject(PastTasks);
  private readonly texts = inject(Texts);
  private readonly whose = inject(WhoseTasks);

  protected readonly showFilters = signal(true);
  /** The plans and chapters that there are. Dates alone are enough for a search. */
  private readonly elements = signal<HistoricalElements | undefined>(undefined);

  /**
   * Until the elements have come, the entry for all plans is the only one.
   */
  protected readonly planes_control = computed(() =>
    this.withAll(
      'ALL_PLANS',
      (this.elements()?.planes ?? []).map(({ codigo_plan, nombre_plan }) => [codigo_plan, nombre_plan]),
    ),
  );
  /**
   * Follows the restaurant and the chosen plan. While all plans are chosen no chapters are found,
   * so only the entry for all chapters is offered.
   */
  protected readonly chapters_selected_plan = computed(() =>
    this.withAll(
      'ALL_CHAPTERS',
      chaptersOf(this.elements(), this.whose.centre().restaurante, this.past.filter().plan).map(
        ({ codigo_capitulo, desc_capitulo }) => [codigo_capitulo, desc_capitulo],
      ),
    ),
  );
  /**
   * Only a missing day makes this false; "all" for plan and chapter still gives a query.
   */
  protected readonly isComplete = computed(() => !!historyQuery(this.past.filter()));
  /** What stands in the closed panel. */
  protected readonly chosen = computed(() => {
    const { start_date, end_date, plan, chapter } = this.past.filter();
    // The set drops a repeated day: 2027-01-02 to 2027-01-02 is shown as one date, without a dash.
    return [
      [...new Set([start_date, end_date])].map((day) => formatDay(day)).join(' – '),
      nameOf(this.planes_control(), plan),
      nameOf(this.chapters_selected_plan(), chapter),
    ];
  });

  /**
   * Field initialisers run before this body, so readElements exists here although it is declared
   * further down. Nobody waits for it, and the dates can be used meanwhile.
   */
  constructor() {
    void this.readElements();
  }

  protected change(change: Partial<HistoryFilter>): void {
    this.past.filter.update((filter) => ({ ...filter, ...change }));
  }

  /**
   * Choosing the same plan again must change nothing, because withPlan puts the chapter back to
   * all. An empty choice is passed over too.
   */
  protected setCapitulosPlan(plan: string | undefined): void {
    if (plan && plan !== this.past.filter().plan) this.past.filter.update((filter) => withPlan(filter, plan));
  }

  protected readonly getHistoricTasks = oneAtATime(async () => {
    if (!this.elements()) void this.readElements(); // they didn't come before
    await this.past.getHistoricTasks();
    // Without a result the panel stays open, so that the search can be changed at once. Items and
    // failure are both looked at, as having items doesn't by itself say that this search
    // succeeded.
    const hasFound = !!this.past.found.items()?.length && !this.past.found.hasFailed();
    // A panel lower than half the window leaves room for the list and needn't fold.
    if (!hasFound || this.element.offsetHeight < innerHeight / 2) return;
    await secondTapOver(); // a second tap of wet hands would open what has moved there
    this.showFilters.set(false);
    // The scroll position belonged to the taller page, so the list is shown from its top.
    void this.element.closest('ion-content')?.scrollToTop();
  });

  private readonly readElements = oneAtATime(async () => {
    this.elements.set(await this.audit.getHistoricalElements());
  });

  /**
   * Codes become strings because the filter holds strings: the code 101 must match the chosen
   * "101". The entry for all comes first.
   */
  private withAll(all: TextKey, options: [unknown, string][]): SelectOption<string>[] {
    return [
      { value: ALL, text: `*${this.texts.get(all)}*` },
      ...options.map(([code, text]) => ({ value: String(code), text })),
    ];
  }
}
