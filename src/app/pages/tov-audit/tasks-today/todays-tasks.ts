import { inject, Injectable, signal } from '@angular/core';

import { ServerList } from '../../../components/server-list/server-list';
import { timeStamp, today } from '../../../domain/formats';
import { AuditReadings } from '../../../services/audit/audit-readings';
import { HeldTasks } from '../../../services/audit/held-tasks';
import { Overlays } from '../../../services/screen/overlays';
import { ListedTask, tasksOf } from '../task-list/listed-task';
import { WhoseTasks } from '../task-list/whose-tasks';

/** Milliseconds after which the rows look at the clock again. */
const A_MOMENT = 20_000;
/** Milliseconds after which another device may have filled in what is listed here. */
const A_WHILE = 60_000;
/** The same while somebody fills in a task, and would have to wait for the list before it is saved. */
export const A_LONG_WHILE = 2 * A_WHILE;

/** What tells one row from the others. */
export const keyOf = ({ plan, task }: ListedTask): string =>
  [plan, task.codigo, task.fecha, task.idRepeticion].join('/');

/** The tasks of the day, from the server or from the device, and the time by which they are judged. */
@Injectable()
export class TodaysTasks {
  private readonly held = inject(HeldTasks);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly whose = inject(WhoseTasks);

  readonly list = new ServerList<ListedTask>(() => this.read());
  readonly now = signal(timeStamp());
  /** None while the page isn't in front. */
  private clock?: ReturnType<typeof setInterval>;
  private readAt = 0;

  async enter(): Promise<void> {
    this.clock = setInterval(() => this.lookAtClock(), A_MOMENT);
    await this.load();
  }

  leave(): void {
    clearInterval(this.clock);
    this.clock = undefined;
  }

  /** A tablet at the wall shows the list all night: in the morning it is that of the new day. */
  private lookAtClock(): void {
    const isNewDay = !this.now().startsWith(today());
    this.now.set(timeStamp());
    if (isNewDay) void this.list.renew();
  }

  async load(): Promise<void> {
    await this.overlays.loading('A:LOADING_TASKS', () => this.list.renew());
  }

  /** As they are by now, whatever is listed. */
  async read(): Promise<ListedTask[]> {
    this.now.set(timeStamp());
    const tasks = await (this.whose.areHeld() ? this.held.read() : this.readings.list(this.whose.query()));
    this.readAt = Date.now();
    return tasksOf(tasks);
  }

  /**
   * A task is saved whole: what others have measured since it was listed would be lost. Nothing when it isn't there any
   * more, as one of yesterday, or when people have left the page meanwhile.
   */
  async latest(listed: ListedTask, age = A_WHILE): Promise<ListedTask | undefined> {
    if (Date.now() - this.readAt < age) return listed;
    await this.load();
    if (!this.clock) return undefined;
    return this.list.items()?.find((one) => keyOf(one) === keyOf(listed));
  }
}
