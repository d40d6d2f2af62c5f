import { inject, Injectable } from '@angular/core';

import { today } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Capitulo, CapitulosPorPlan } from '../../models/capitulo';
import { SendOnce } from '../kept/send-once';
import { ApiService, QueryParams } from '../server/api.service';
import { Texts } from '../texts';
import { HeldTask, HeldTasks, isSameReading, keyOf, toSend } from './held-tasks';

/** Where the server has all that belongs to audit tasks. */
export const GESTION = 'api/plugins/tov_audit/Gestion';

/** The readings of the audit tasks on the server. Those that the device holds arrive there once, and go from it then. */
@Injectable({ providedIn: 'root' })
export class AuditReadings {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldTasks);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** The day's tasks by the code of their control plan. */
  async list(query: QueryParams): Promise<CapitulosPorPlan> {
    const path = `${GESTION}/Capitulo/today-summary-recurring-by-user`;
    const reply = await this.api.get<CapitulosPorPlan | []>(path, query);
    return Array.isArray(reply) ? {} : reply;
  }

  /** Gives what the server could not save of it. */
  async save(task: Capitulo): Promise<readonly string[]> {
    const { empresa, restaurante, codigo, fecha, idRepeticion } = task;
    const day = (fecha || today()).replaceAll('-', '');
    const reading = [empresa, restaurante, codigo, day, idRepeticion].map(segment).join('/');
    const path = `${GESTION}/CapituloLectura/save-task/${reading}`;
    const reply = await this.api.post<{ Errores?: unknown } | null>(path, task);
    return listOf<string>(reply?.Errores);
  }

  /**
   * The same for a task that the device holds. After a lost answer, or an end of the app before the task had gone from here,
   * the server's list tells what became of it.
   */
  async saveHeld(task: HeldTask): Promise<readonly string[]> {
    const errors = await this.sendOnce.send<readonly string[], number | undefined>(
      {
        kind: 'task',
        name: Object.values(keyOf(task)).join('/'),
        what: task.nombre,
        mark: () => task._guardado,
        send: () => this.save(toSend(task)),
        settle: async (sent) =>
          sent === task._guardado && (await this.hasArrived(task)) ? { reply: [] } : 'undone',
      },
      () => this.held.remove([task]),
    );
    return errors ?? [];
  }

  describeErrors(errors: readonly string[], gap = '<br>'): string {
    const [start, end] = ['T:SAVE_TASKS_ERROR_START', 'T:SAVE_TASKS_ERROR_END'] as const;
    return [`${this.texts.get(start)}:`, ...errors, this.texts.get(end)].join(gap);
  }

  /**
   * Whoever saves a reading frees it. It may have been freed by hand, though, or the server may not have saved all of it:
   * then something that was completed here isn't complete there.
   */
  private async hasArrived(task: HeldTask): Promise<boolean> {
    const { user_task_today, _consulta } = task;
    const plans = await this.list({ ..._consulta, ...(user_task_today && { user_task_today }) });
    const there = Object.values(plans).flat();
    const reading = there.find((one) => isSameReading(one, task));
    if (!reading || reading.bloqueado === 'S') return false;
    const completed = completedOf(reading);
    return completedOf(toSend(task)).every((codigo) => completed.includes(codigo));
  }
}

/** The codes of the records that lack nothing. */
const completedOf = ({ lectura = [] }: Capitulo): string[] =>
  lectura.filter(({ cumplimentado }) => cumplimentado === 'S').map(({ codigo }) => String(codigo));
