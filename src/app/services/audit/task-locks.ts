import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/server/path';
import { Capitulo } from '../../models/capitulo';
import { SETTING } from '../../models/settings';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { GESTION } from './audit-readings';
import { ReadingKey } from './held-tasks';

const LOCKS = `${GESTION}/CapituloLectura/offline`;

/** It is gone, or another device has it by now. */
const NO_LONGER_OURS = [404, 409];

/** A row from which readings are made, or that nobody has begun, has none of its own: there is nothing to lock. */
export const hasReading = ({ idRepeticion, isMock }: ReadingKey & Pick<Capitulo, 'isMock'>): boolean =>
  !isMock && String(idRepeticion ?? '') !== '';

/** What became of many locks at once. */
interface Outcome<T> {
  done: T[];
  /** The server said no. */
  refused: T[];
  /** Nobody knows: no answer came. */
  doubtful: T[];
  /** Why, in the words for people. */
  reasons: string[];
}

/** The server lets nobody else fill in a reading that this device has locked. */
@Injectable({ providedIn: 'root' })
export class TaskLocks {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Gives them with their locks. `tell` hears how many have been answered. */
  lock<T extends ReadingKey>(tasks: readonly T[], tell?: (answers: number) => void): Promise<Outcome<T>> {
    return this.each(tasks, tell, async (task) => ({
      ...task,
      ...(await this.toggleChapterBlockStatus(task, true)),
    }));
  }

  /** Lets others do them. */
  free<T extends ReadingKey>(tasks: readonly T[], tell?: (answers: number) => void): Promise<Outcome<T>> {
    return this.each(tasks, tell, async (task) => {
      await this.toggleChapterBlockStatus(task, false).catch((failure: unknown) => {
        if (!(failure instanceof ApiError && NO_LONGER_OURS.includes(failure.status ?? 0))) throw failure;
      });
      return task;
    });
  }

  /** All at once, as the server answers each on its own. */
  private async each<T extends ReadingKey>(
    tasks: readonly T[],
    tell: (answers: number) => void = () => undefined,
    change: (task: T) => Promise<T>,
  ): Promise<Outcome<T>> {
    const outcome: Outcome<T> = { done: [], refused: [], doubtful: [], reasons: [] };
    const reasons = new Set<string>();
    let answers = 0;
    const changed = await Promise.all(
      tasks.map(async (task) => {
        try {
          return hasReading(task) ? await change(task) : task;
        } catch (failure) {
          reasons.add(this.texts.say(failure as Error));
          const isRefused = failure instanceof ApiError && failure.refused;
          outcome[isRefused ? 'refused' : 'doubtful'].push(task);
          return [];
        } finally {
          tell(++answers);
        }
      }),
    );
    return { ...outcome, done: changed.flat() as T[], reasons: [...reasons] };
  }

  private async toggleChapterBlockStatus(task: ReadingKey, block: boolean): Promise<Partial<Capitulo>> {
    const { empresa, restaurante, codigo, fecha, idRepeticion, user_task_today } = task;
    const path = [empresa, restaurante, codigo, fecha, idRepeticion].map(segment).join('/');
    const { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo } =
      await this.api.put<Capitulo>(`${LOCKS}/${path}`, {
        block,
        client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID),
        app_device_token_bloqueo: this.settings.value(SETTING.DEVICE_CONFIG)?.token_config,
        ...(user_task_today && { user_task_today }),
      });
    return { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo };
  }
}
