import { inject, Injectable, signal } from '@angular/core';

import { ServerList } from '../../../components/server-list/server-list';
import { Capitulo } from '../../../models/capitulo';
import { Overlays } from '../../../services/screen/overlays';
import { ListedTask, tasksOf } from '../task-list/listed-task';
import { ALL } from '../task-list/task-groups';
import { WhoseTasks } from '../task-list/whose-tasks';
import { TovAuditService } from '../tov-audit.service';
import { historyQuery, NO_FILTER, withPlan } from './history-filter';

/** What is looked for among the tasks of earlier days, and what was found. */
@Injectable()
export class PastTasks {
  private readonly audit = inject(TovAuditService);
  private readonly overlays = inject(Overlays);
  private readonly whose = inject(WhoseTasks);

  readonly filter = signal(NO_FILTER);
  /** Nothing until somebody searches: what is chosen meanwhile changes no list. */
  private asked: ReturnType<typeof historyQuery>;
  readonly found = new ServerList<ListedTask>(
    async (query) => tasksOf(await this.audit.getHistoricTasks({ ...this.whose.query(), ...query })),
    () => this.asked,
    { keeps: true },
  );

  async getHistoricTasks(): Promise<void> {
    this.asked = historyQuery(this.filter());
    await this.overlays.loading('A:LOADING_TASKS', () => this.found.load());
  }

  /** Those of another restaurant: it has other plans and chapters. */
  async beginAnew(): Promise<void> {
    this.filter.update((filter) => withPlan(filter, ALL));
    this.asked = undefined;
    await this.found.load();
  }

  /** The readings of a chapter on the chosen days. */
  getHistoricTask({ plan_control = '', codigo }: Capitulo): Promise<Record<string, Capitulo>> {
    const { start_date, end_date } = this.filter();
    const one = { start_date, end_date, codigo_plan: plan_control, codigo_capitulo: codigo };
    return this.overlays.loading('A:LOADING', () =>
      this.audit.getHistoricTask({ ...this.whose.query(), ...one }),
    );
  }
}
