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
import { ServerList } from '../../../components/server-list/server-list';
import { TextPipe } from '../../../components/text.pipe';
import { withCounts } from '../../../domain/audit/audit-record';
import { timeStamp, today } from '../../../domain/formats';
import { oneAtATime, settled } from '../../../domain/one-at-a-time';
import { Capitulo } from '../../../models/capitulo';
import { SETTING } from '../../../models/settings';
import { AuditReadings } from '../../../services/audit/audit-readings';
import { HeldTasks, isSameReading } from '../../../services/audit/held-tasks';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Connection } from '../../../services/server/connection';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { EditTaskComponent } from '../edit-task/edit-task.component';
import { ListedTask, tasksOf } from '../task-list/listed-task';
import { PlanTasks } from '../task-list/plan-tasks';
import { ServerDates } from '../task-list/server-dates';
import { ALL, groupsOf } from '../task-list/task-groups';
import { WhoseTasks } from '../task-list/whose-tasks';
import { ChapterClass } from './chapter-types/chapter-class';
import { DayFilter } from './day-filter';
import { refusalAt } from './hours';
import { NewReading } from './new-reading';
import { periodicitiesOf } from './periodicities';
import { TaskCard } from './task-card';
import { kindOf } from './todays-task';

/** Milliseconds after which the rows look at the clock again. */
const A_MOMENT = 20_000;
/** Milliseconds after which another device may have filled in what is listed here. */
const A_WHILE = 60_000;
/** The same while somebody fills in a task, and would have to wait for the list before it is saved. */
const A_LONG_WHILE = 2 * A_WHILE;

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
  providers: [ChapterClass, WhoseTasks],
  templateUrl: './tasks-today.page.html',
  styleUrl: './tasks-today.page.scss',
})
export default class TasksTodayPage {
  protected readonly chapterClass = inject(ChapterClass);
  protected readonly connection = inject(Connection);
  private readonly held = inject(HeldTasks);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly newReading = inject(NewReading);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  protected readonly whose = inject(WhoseTasks);

  protected readonly tasks = new ServerList<ListedTask>(
    () => this.read(),
    () => ({}),
  );

  protected readonly periodicities = computed(() => periodicitiesOf(this.tasks.items() ?? []));
  protected readonly chosenPeriodicity = signal(ALL);
  /** When the last task of the chosen one has gone, the others are listed again. */
  protected readonly periodicity = computed(() => {
    const chosen = this.chosenPeriodicity();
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
  protected readonly isEverything = computed(() => this.periodicity() === ALL);

  protected readonly now = signal(timeStamp());
  private clock?: ReturnType<typeof setInterval>;
  private readAt = 0;

  constructor() {
    // After the first list, however it came: at once, or with another try.
    effect(() => {
      const tasks = this.tasks.items();
      if (tasks) untracked(() => void this.chapterClass.ask(tasks));
    });
  }

  async ionViewWillEnter(): Promise<void> {
    this.clock = setInterval(() => this.lookAtClock(), A_MOMENT);
    await this.load();
  }

  ionViewWillLeave(): void {
    clearInterval(this.clock);
    this.clock = undefined;
  }

  /** A tablet at the wall shows the list all night: in the morning it is that of the new day. */
  private lookAtClock(): void {
    const isNewDay = !this.now().startsWith(today());
    this.now.set(timeStamp());
    if (isNewDay) void this.tasks.renew();
  }

  protected readonly returnToMenu = async (): Promise<void> => {
    await this.nav.navigateBack('/menu');
  };

  /** The list of somebody else, or of another place. */
  protected async loadAnew(): Promise<void> {
    await this.overlays.loading('A:LOADING_TASKS', () => this.tasks.loadAnew());
    if (!this.shown()) this.chapterClass.chosen.set(ALL); // there may be no such tasks there, but others
  }

  private async load(): Promise<void> {
    await this.overlays.loading('A:LOADING_TASKS', () => this.tasks.renew());
  }

  private async read(): Promise<ListedTask[]> {
    this.now.set(timeStamp());
    const tasks = await (this.whose.areHeld() ? this.held.read() : this.readings.list(this.whose.query()));
    this.readAt = Date.now();
    return tasksOf(tasks);
  }

  /**
   * A task is saved whole: what others have measured since it was listed would be lost. Nothing when it isn't there any
   * more, as one of yesterday, or when people have left the page meanwhile.
   */
  private async latest(listed: ListedTask, age = A_WHILE): Promise<ListedTask | undefined> {
    if (Date.now() - this.readAt < age) return listed;
    await this.load();
    if (!this.clock) return undefined;
    return this.tasks.items()?.find((one) => this.keyOf(one) === this.keyOf(listed));
  }

  protected readonly kindOf = kindOf;
  protected readonly keyOf = ({ plan, task }: ListedTask): string =>
    [plan, task.codigo, task.fecha, task.idRepeticion].join('/');

  protected readonly validateTask = oneAtATime(async (listed: ListedTask) => {
    const latest = await this.latest(listed);
    if (!latest) return;
    this.made.set(undefined);
    const { plan, task } = latest;
    if (kindOf(task) === 'order') return this.showOrder(task);
    const refusal = refusalAt(task, timeStamp());
    if (refusal) return this.helper.displayToast(refusal);
    const saved = await this.overlays.open(EditTaskComponent, {
      task,
      control_plan_id: plan,
      empleado: this.whose.employee()?.codigo || 0,
      latest: async () => (await this.latest(latest, A_LONG_WHILE))?.task,
    });
    if (!saved) return this.load();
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

  protected readonly newDynamicChapter = oneAtATime(async ({ task }: ListedTask) => {
    if (this.whose.areHeld()) return this.helper.displayToast('TASK_NEEDS_CONNECTION');
    const readings = () =>
      (this.tasks.items() ?? []).filter((one) => kindOf(one.task) === 'reading').map(this.keyOf);
    const earlier = readings();
    const message = `${this.texts.get('GENERATING_CHAPTER')} ${task.codigo} (${today()})`;
    await this.overlays.loading(message, async () => {
      await this.newReading.make(task, this.tasks.items() ?? [], () => this.read());
      await this.tasks.renew();
    });
    this.made.set(readings().find((key) => !earlier.includes(key)));
    await settled(); // the list moves after the second tap of wet hands
    this.showMade();
  });
}
