import { inject, Injectable } from '@angular/core';

import { today } from '../../../domain/formats';
import { Capitulo } from '../../../models/capitulo';
import { SendOnce } from '../../../services/kept/send-once';
import { ListedTask } from '../task-list/listed-task';
import { TovAuditService } from '../tov-audit.service';
import { kindOf } from './row-kind';

/** Makes a reading of a task that has none yet, or is done as often as it is needed. Once, also when the answer gets lost. */
@Injectable({ providedIn: 'root' })
export class NewReading {
  private readonly audit = inject(TovAuditService);
  private readonly sendOnce = inject(SendOnce);

  /** `listed`: the tasks on the screen; `read` asks the server for them again. */
  async make(
    task: Capitulo,
    listed: readonly ListedTask[],
    read: () => Promise<readonly ListedTask[]>,
  ): Promise<void> {
    const day = today();
    const readingsIn = (tasks: readonly ListedTask[]) =>
      tasks.filter(({ task: other }) => kindOf(other) === 'reading' && keyOf(other) === keyOf(task)).length;
    await this.sendOnce.send<void, number>({
      kind: 'task-reading',
      name: `${keyOf(task)}/${day}`,
      what: task.nombre,
      mark: () => readingsIn(listed),
      send: () => this.audit.createDynamicChapter(task, day),
      settle: async (before) => (readingsIn(await read()) > before ? { reply: undefined } : 'nothing'),
    });
  }
}

const keyOf = ({ empresa, restaurante, codigo }: Capitulo): string =>
  [empresa, restaurante, codigo].join('/');
