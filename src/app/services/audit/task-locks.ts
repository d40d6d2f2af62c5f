import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/server/path';
import { Capitulo } from '../../models/capitulo';
import { SETTING } from '../../models/settings';
import { LATER, Note, SendOnce } from '../kept/send-once';
import { ApiError, isNoLongerOurs, isOutage } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { GESTION } from './audit-readings';
import { hasSame, keyOf, ReadingKey } from './held-tasks';

const LOCKS = `${GESTION}/CapituloLectura/offline`;

/** So many are named, or nobody would read why. */
const MOST_NAMES = 5;

/** A row from which readings are made, or that nobody has begun, has none of its own: there is nothing to lock. */
export const hasReading = ({ idRepeticion, isMock }: ReadingKey & Pick<Capitulo, 'isMock'>): boolean =>
  !isMock && String(idRepeticion ?? '') !== '';

/** A task that this device has locked, or may have. */
export interface Lock extends ReadingKey {
  /** The task, for people. */
  nombre?: string;
  /** The task is still here, but for others to do. */
  isGivenBack?: boolean;
}

/** What became of many locks at once. */
interface Outcome<T> {
  done: T[];
  failed: T[];
  /** Those that failed though the server may have done what it was asked. */
  doubtful: T[];
  /** Which tasks failed and why, in the words for people. */
  reasons: string[];
}

/**
 * The server lets nobody else fill in a reading that this device has locked. Until it has freed them all, the locks stand
 * written down on the device.
 */
@Injectable({ providedIn: 'root' })
export class TaskLocks {
  private readonly api = inject(ApiService);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /**
   * Writes the locks down before `change` asks the server for something. That is given those left over from earlier, and
   * gives the ones that are still to be freed.
   */
  async writeDown(
    locks: readonly Lock[],
    change: (earlier: readonly Lock[]) => Promise<readonly Lock[]>,
  ): Promise<void> {
    let earlier: readonly Lock[] = [];
    await this.sendOnce.send<void, readonly Lock[]>({
      kind: 'task-locks',
      name: '',
      what: this.describe(locks),
      mark: () => [...earlier, ...locks].map(noteOf),
      send: async (_, note) => this.leave(await change(earlier), note),
      settle: (lost) => {
        earlier = lost.filter((one) => !hasSame(locks, one));
        return Promise.resolve('undone');
      },
    });
  }

  /** What can't be freed now is freed later; the menu names it meanwhile. */
  async leave(locks: readonly Lock[], note: Note<readonly Lock[]>): Promise<void> {
    if (!locks.length) return;
    await note(locks.map(noteOf), this.describe(locks));
    throw LATER;
  }

  private describe(locks: readonly Lock[]): string {
    return this.texts.get('TASKS_TO_FREE', { names: namesOf(locks) });
  }

  /** Gives them with their locks. `tell` hears how many have been answered. */
  lock<T extends Lock>(tasks: readonly T[], tell?: (answers: number) => void): Promise<Outcome<T>> {
    return this.each(tasks, tell, async (task) => ({
      ...task,
      ...(await this.toggleChapterBlockStatus(task, true)),
    }));
  }

  /** Lets others do them. */
  free<T extends Lock>(tasks: readonly T[], tell?: (answers: number) => void): Promise<Outcome<T>> {
    return this.each(tasks, tell, async (task) => {
      await this.toggleChapterBlockStatus(task, false).catch((failure: unknown) => {
        if (!isNoLongerOurs(failure)) throw failure;
      });
      return task;
    });
  }

  /** All at once, as the server answers each on its own. */
  private async each<T extends Lock>(
    tasks: readonly T[],
    tell: (answers: number) => void = () => undefined,
    change: (task: T) => Promise<T>,
  ): Promise<Outcome<T>> {
    const failed: T[] = [];
    const doubtful: T[] = [];
    const reasons = new Map<string, T[]>();
    let answers = 0;
    const changed = await Promise.all(
      tasks.map(async (task) => {
        try {
          return hasReading(task) ? await change(task) : task;
        } catch (failure) {
          const reason = this.texts.say(failure as Error);
          reasons.set(reason, [...(reasons.get(reason) ?? []), task]);
          failed.push(task);
          if (mayBeDone(failure)) doubtful.push(task);
          return [];
        } finally {
          tell(++answers);
        }
      }),
    );
    return {
      done: changed.flat() as T[],
      failed,
      doubtful,
      reasons: [...reasons].map(([reason, those]) => `${namesOf(those)}: ${reason}`),
    };
  }

  private async toggleChapterBlockStatus(task: ReadingKey, block: boolean): Promise<Partial<Capitulo>> {
    const { empresa, restaurante, codigo, fecha, idRepeticion, user_task_today } = task;
    const path = [empresa, restaurante, codigo, fecha, idRepeticion].map(segment).join('/');
    const reply = await this.api.put<Capitulo | null>(`${LOCKS}/${path}`, {
      block,
      client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID),
      app_device_token_bloqueo: this.settings.value(SETTING.DEVICE_CONFIG)?.token_config,
      ...(user_task_today && { user_task_today }),
    });
    const { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo } = reply ?? {};
    return { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo };
  }
}

/** Only a refusal in the server's own words says that it did nothing: without memory, it may have run out of it later. */
const mayBeDone = (failure: unknown): boolean => !(failure instanceof ApiError) || isOutage(failure);

const noteOf = ({ nombre, isGivenBack, ...task }: Lock): Lock => ({ ...keyOf(task), nombre, isGivenBack });

/** Each once, as one task may be done several times a day; of many the first ones. */
function namesOf(tasks: readonly Lock[]): string {
  const names = [...new Set(tasks.map(({ nombre, codigo }) => nombre || codigo))];
  const others = names.splice(MOST_NAMES).length;
  return [...names, ...(others ? [`+${others}`] : [])].join(', ');
}
