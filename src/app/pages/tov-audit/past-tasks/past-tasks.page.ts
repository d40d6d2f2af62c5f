/*
 * Lists the past tasks that a search found and opens the readings of the one that is tapped. The
 * page provides PastTasks and WhoseTasks itself, so the filter panel inside it works on the same
 * instances, and what was searched goes when the page does. The panel fills the found list, the
 * groups are computed from it together with the control plans in the settings, and a tap fetches
 * that task's readings before a dialog opens.
 */
import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../components/frame/page-header';
import { ListEnd } from '../../../components/server-list/list-end';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Capitulo } from '../../../models/capitulo';
import { SETTING } from '../../../models/settings';
import { newest } from '../../../services/newest';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { ShowHistoricTaskComponent } from '../past-readings/show-historic-task.component';
import { PlanTasks } from '../task-list/plan-tasks';
import { ServerDates } from '../task-list/server-dates';
import { groupsOf } from '../task-list/task-groups';
import { WhoseTasks } from '../task-list/whose-tasks';
import { HistoricalTasksFilterComponent } from './historical-tasks-filter.component';
import { PastTaskCard } from './past-task-card';
import { PastTasks } from './past-tasks';

/** What was done on earlier days, by control plan. A tap shows the readings of a chapter. */
@Component({
  selector: 'app-past-tasks',
  imports: [
    HistoricalTasksFilterComponent,
    IonContent,
    ListEnd,
    PageHeader,
    PastTaskCard,
    PlanTasks,
    ServerDates,
    TextPipe,
  ],
  providers: [PastTasks, WhoseTasks],
  templateUrl: './past-tasks.page.html',
})
export default class PastTasksPage {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  protected readonly past = inject(PastTasks);
  private readonly settings = inject(SettingsService);

  /**
   * Missing settings or a list that hasn't been loaded count as empty, so grouping works before
   * the first search.
   */
  protected readonly groups = computed(() =>
    groupsOf(this.settings.value(SETTING.TOV_AUDIT_PLANES_CONTROL) ?? [], this.past.found.items() ?? []),
  );
  /** Also those that are folded away. */
  protected readonly shown = computed(() => this.groups().flatMap(({ tasks }) => tasks).length);
  /**
   * Tells "not searched yet" from "searched and found nothing", where items is an empty array. The
   * three are taken off the list object and called on their own, so they must go on working
   * without this.
   */
  protected readonly isUnasked = computed(() => {
    const { items, isLoading, hasFailed } = this.past.found;
    return !items() && !isLoading() && !hasFailed();
  });
  protected readonly holdsTasks = computed(() => !!this.settings.value(SETTING.OFFLINE_DATA_KEY));

  private readonly begin = newest();
  protected readonly showHistoricalTask = oneAtATime(async (task: Capitulo) => {
    // Taken before the wait, so that the check afterwards can tell whether this request is still
    // the one that counts.
    const isStillWanted = this.begin();
    const allData = await this.past.getHistoricTask(task);
    if (!isStillWanted()) return; // somebody went back meanwhile
    // The dialog relies on having at least one day, so an empty answer becomes a message with the
    // task's name.
    if (Object.keys(allData).length) await this.overlays.open(ShowHistoricTaskComponent, { allData });
    else this.helper.displayToast(['NO_READINGS', { nombre: task.nombre }]);
  });
}
