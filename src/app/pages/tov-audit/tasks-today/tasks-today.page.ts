/*
 * Lists the day's tasks by control plan, narrowed by a periodicity and a class of chapter, and
 * handles taps on them. The rows and the clock come from `TodaysTasks`; groups, number shown and
 * periodicities are computed from its list, so any change to that list carries through to them.
 * Entering the page starts the clock and loads the list, and leaving stops the clock. A tap first
 * makes sure that its row is recent, then leads to an order's page, a refusal or the form. What
 * was saved goes into the list at once, and a renewal from the source follows.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { firstProblem } from '../../../components/fields/first-problem';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { ListEnd } from '../../../components/server-list/list-end';
import { PullToRefresh } from '../../../components/server-list/pull-to-refresh';
import { RefreshButton } from '../../../components/server-list/refresh-button';
import { TextPipe } from '../../../components/text.pipe';
import { withCounts } from '../../../domain/audit/audit-record';
import { timeStamp, today } from '../../../domain/formats';
import { oneAtATime, secondTapOver } from '../../../domain/one-at-a-time';
import { Capitulo } from '../../../models/capitulo';
import { SETTING } from '../../../models/settings';
import { isSameReading } from '../../../services/audit/held-tasks';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Connection } from '../../../services/server/connection';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { EditTaskComponent } from '../edit-task/edit-task.component';
import { ListedTask } from '../task-list/listed-task';
import { PlanTasks } from '../task-list/plan-tasks';
import { ServerDates } from '../task-list/server-dates';
import { ALL, groupsOf } from '../task-list/task-groups';
import { WhoseTasks } from '../task-list/whose-tasks';
import { ChapterClass } from './chapter-types/chapter-class';
import { DayFilter } from './day-filter';
import { refusalAt } from './hours';
import { NewReading } from './new-reading';
import { periodicitiesOf } from './periodicities';
import { kindOf } from './row-kind';
import { TaskCard } from './task-card';
import { A_LONG_WHILE, keyOf, TodaysTasks } from './todays-tasks';

/** What has to be done today, by control plan. A tap fills in a task. */
@Component({
  selector: 'app-tasks-today',
  imports: [
    DayFilter,
    Icon,
    IonButton,
    IonContent,
    ListEnd,
    PageHeader,
    PlanTasks,
    PullToRefresh,
    RefreshButton,
    ServerDates,
    TaskCard,
    TextPipe,
  ],
  providers: [ChapterClass, TodaysTasks, WhoseTasks],
  templateUrl: './tasks-today.page.html',
  styleUrl: './tasks-today.page.scss',
})
export default class TasksTodayPage {
  protected readonly chapterClass = inject(ChapterClass);
  protected readonly connection = inject(Connection);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly newReading = inject(NewReading);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly todays = inject(TodaysTasks);
  protected readonly whose = inject(WhoseTasks);

  protected readonly tasks = this.todays.list;
  protected readonly now = this.todays.now;
  /**
   * Taken from the whole list, not from the filtered groups, so that choosing one leaves the
   * others on offer.
   */
  protected readonly periodicities = computed(() => periodicitiesOf(this.tasks.items() ?? []));
  protected readonly chosenPeriodicity = signal(ALL);
  /** When the last task of the chosen one has gone, the others are listed again. */
  protected readonly periodicity = computed(() => {
    const chosen = this.chosenPeriodicity();
    // With 3 chosen and tasks of 1 and 3 listed this gives 3; once only those of 1 are left it
    // gives `ALL`. The signal keeps its 3, so the filter is back as soon as such a task is listed
    // again.
    return this.periodicities().some(({ idPeriodicidad }) => idPeriodicidad === chosen) ? chosen : ALL;
  });

  private readonly plans = computed(() => this.settings.value(SETTING.TOV_AUDIT_PLANES_CONTROL) ?? []);
  protected readonly groups = computed(() =>
    groupsOf(this.plans(), this.tasks.items() ?? [], {
      periodicity: this.periodicity(),
      chapterClass: this.chapterClass.chosen(),
    }),
  );
  /** Also those that are folded away. */
  protected readonly shown = computed(() => this.groups().flatMap(({ tasks }) => tasks).length);
  /**
   * Tells of the periodicity alone: a chosen class of chapter may still narrow the list.
   */
  protected readonly isEverything = computed(() => this.periodicity() === ALL);

  constructor() {
    // After the first list, however it came: at once, or with another try.
    effect(() => {
      const tasks = this.tasks.items();
      // Untracked, because signals that `ask` reads before its first wait would otherwise set off
      // this effect as well. It runs again after later changes of the list, also those made in
      // place.
      if (tasks) untracked(() => void this.chapterClass.ask(tasks));
    });
  }

  ionViewWillEnter(): Promise<void> {
    return this.todays.enter();
  }

  ionViewWillLeave(): void {
    // Without a clock `latest` gives nothing after a load, so a tap whose list arrives too late
    // opens no form.
    this.todays.leave();
  }

  protected readonly returnToMenu = async (): Promise<void> => {
    await this.nav.navigateBack('/menu');
  };

  /** The list of somebody else, or of another place. */
  protected async loadAnew(): Promise<void> {
    await this.overlays.loading('A:LOADING_TASKS', () => this.tasks.loadAnew());
    // `shown` already counts the new list here, still under the old filters. Only the class has to
    // be reset: `periodicity` falls back by itself.
    if (!this.shown()) this.chapterClass.chosen.set(ALL); // there may be no such tasks there, but others
  }

  protected readonly kindOf = kindOf;
  protected readonly keyOf = keyOf;
  /**
   * A row read 30 seconds ago is used as it is; one read 90 seconds ago is looked up by its key in
   * a newly loaded list, and the tap ends here if it has gone. Only then is it judged, since its
   * content may have changed with the load.
   */
  protected readonly validateTask = oneAtATime(async (listed: ListedTask) => {
    const latest = await this.todays.latest(listed);
    if (!latest) return;
    this.made.set(undefined);
    const { plan, task } = latest;
    if (kindOf(task) === 'order') return this.showOrder(task);
    // Judged by the time of the tap: `now` moves only with the clock's 20 seconds or with a read,
    // so it may lag behind.
    const refusal = refusalAt(task, timeStamp());
    if (refusal) return this.helper.displayToast(refusal);
    const saved = await this.overlays.open(EditTaskComponent, {
      task,
      control_plan_id: plan,
      empleado: this.whose.employee()?.codigo || 0,
      // Counts from the last read of the list: after 90 seconds the form gets the row as it was
      // opened, after 150 it waits for a load. Undefined means that the row has gone or the page
      // was left.
      latest: async () => (await this.todays.latest(latest, A_LONG_WHILE))?.task,
    });
    // There is no saved task to put in its row, so the list is loaded instead, and this time
    // people wait for it.
    if (!saved) return this.todays.load();
    // Nobody waits for the server's list to go on with the next one.
    this.tasks.update((one) => (isSameReading(one.task, saved) ? { ...one, task: withCounts(saved) } : one));
    this.helper.displayToast(`Se ha actualizado la tarea ${saved.nombre}`, DONE);
    void this.tasks.renew();
  });

  private async showOrder({ empresa, anyped, numped }: Capitulo): Promise<void> {
    this.whose.workThere();
    await this.nav.navigateForward('/sell-order-validation', {
      queryParams: { empresa, anyped, numped, origin: 'tasks-today' },
    });
  }

  /** The reading that was made last, until a task is opened: people find it among others of the same name. */
  protected readonly made = signal<string | undefined>(undefined);
  private readonly showMade = firstProblem('.made');

  /**
   * The new reading is found by comparison: if the keys of a chapter end in /1 before and in /1
   * and /2 afterwards, the row with /2 is marked.
   */
  protected readonly newDynamicChapter = oneAtATime(async ({ task }: ListedTask) => {
    if (this.whose.areHeld()) return this.helper.displayToast('TASK_NEEDS_CONNECTION');
    const readings = () =>
      (this.tasks.items() ?? []).filter((one) => kindOf(one.task) === 'reading').map(keyOf);
    // Has to be taken before the reading is made; later the new key would be among these and
    // nothing would stand out.
    const earlier = readings();
    const message = `${this.texts.get('GENERATING_CHAPTER')} ${task.codigo} (${today()})`;
    await this.overlays.loading(message, async () => {
      await this.newReading.make(task, this.tasks.items() ?? [], () => this.todays.read());
      // Awaited, unlike the renewal after a save: the comparison below needs the new rows.
      await this.tasks.renew();
    });
    // Undefined if no key is new, which leaves no row marked. Of several new ones the first in the
    // list counts.
    this.made.set(readings().find((key) => !earlier.includes(key)));
    await secondTapOver(); // the list moves after the second tap of wet hands
    this.showMade();
  });
}
