import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/server/path';
import { LockedRecord } from '../../models/locked-record';
import { SETTING } from '../../models/settings';
import { Duty } from '../centre/duty';
import { HeldRecords } from '../kept/held-records';
import { RecordLock } from '../kept/record-lock';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { GESTION } from './audit-readings';
import { hasReading, HeldTask } from './held-tasks';

const LOCKS = `${GESTION}/CapituloLectura/offline`;

/** A task that was to be locked for this device: as the server has it since then, or why that failed. */
export interface Asked {
  task: HeldTask;
  /** None where there is no reading yet. */
  lock?: RecordLock;
  failure?: Error;
}

/** The server lets nobody else fill in a reading that this device has locked. */
@Injectable({ providedIn: 'root' })
export class TaskLocks {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldRecords);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** What frees a task later; nothing where there is nothing to free. */
  readonly recordOf = (task: HeldTask): LockedRecord | undefined => {
    if (!hasReading(task)) return undefined;
    const { empresa, restaurante, codigo, fecha, idRepeticion } = task;
    const path = [empresa, restaurante, codigo, fecha, idRepeticion].map(segment).join('/');
    return {
      name: task.nombre || String(codigo),
      free: { method: 'PUT', path: `${LOCKS}/${path}`, body: this.request(task, false) },
    };
  };

  /** All at once, as the server answers each on its own. `tell` hears how many have been answered. */
  lock(tasks: readonly HeldTask[], tell: (answers: number) => void): Promise<Asked[]> {
    let answers = 0;
    return Promise.all(
      tasks.map(async (task) => {
        const asked = await this.ask(task);
        tell(++answers);
        return asked;
      }),
    );
  }

  private async ask(listed: HeldTask): Promise<Asked> {
    // Whoever has it by the list is not to lose it to this device.
    const task = { ...listed, client_id_bloqueo: undefined, app_device_token_bloqueo: undefined };
    const record = this.recordOf(task);
    if (!record) return { task };
    const lock = new RecordLock(this.held, record);
    try {
      const reply = await lock.hold(() =>
        this.api.put<Partial<HeldTask> | null>(record.free.path, this.request(task, true)),
      );
      if (this.held.isBeingFreed(record)) throw new ApiError(this.texts.get('E:NO_ANSWER_IN_TIME'));
      const { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo } = reply ?? {};
      const owner = { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo };
      return { task: { ...task, ...owner }, lock };
    } catch (failure) {
      return { task, lock, failure: failure as Error };
    } finally {
      lock.doubt(); // the device keeps the task, or gives it back without a word
    }
  }

  /** Only the device that has locked a task frees it: as the server knew it then, whatever it is called by now. */
  private request(task: HeldTask, block: boolean) {
    const { client_id_bloqueo, app_device_token_bloqueo, user_task_today } = task;
    const { token_config } = this.duty.inForce().device;
    return {
      block,
      client_id_bloqueo: client_id_bloqueo ?? this.settings.value(SETTING.CLIENT_ID) ?? '',
      app_device_token_bloqueo: app_device_token_bloqueo ?? token_config ?? '',
      ...(user_task_today && { user_task_today }),
    };
  }
}
