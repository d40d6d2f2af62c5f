import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { checkedUserType, taskQuery } from '../../domain/audit/task-query';
import { today } from '../../domain/formats';
import { inTurn } from '../../domain/in-turn';
import { withoutSecrets } from '../../domain/server/server-address';
import { Capitulo, CapitulosPorPlan } from '../../models/capitulo';
import { Restaurante } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { Words } from '../../models/texts';
import { LATER, Recall, SendOnce } from '../kept/send-once';
import { LogService } from '../log.service';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService, QueryParams } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { AuditReadings } from './audit-readings';
import { HeldTask, HeldTasks, inEachPlan, isSameReading, keyOf, ReadingKey } from './held-tasks';
import { hasReading, TaskLocks } from './task-locks';

const NOT_ALL_LOCKED = 'No se ha podido bloquear todos los capítulos.<br>';
const NOT_ALL_FREED = 'No se ha podido desbloquear todos los capítulos.<br>';
const NOT_ALL_SENT = 'No se ha podido enviar todos los capítulos. Inténtelo de nuevo.<br>';

type Tell = (message: Words) => void;

/**
 * Takes the day's audit tasks along, to be done without a connection, and sends them back. One thing at a time: nothing is
 * taken along while something else is here.
 */
@Injectable({ providedIn: 'root' })
export class AuditService implements Recall<readonly ReadingKey[]> {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldTasks);
  private readonly helper = inject(HelperService);
  private readonly locks = inject(TaskLocks);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly router = inject(Router);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  private readonly inTurn = inTurn();

  /** By the time the tasks are opened there may be no network for their pages either. */
  async loadPages(): Promise<void> {
    const page = this.router.config.find(({ path }) => path === 'tasks-today');
    await Promise.all([this.texts.loadAll(), page?.loadComponent?.()]);
  }

  async isHolding(): Promise<boolean> {
    return !!this.settings.value(SETTING.OFFLINE_DATA_KEY) || (await this.held.list()).length > 0;
  }

  /** Takes the day's tasks of a restaurant along. */
  getChapters(
    { empresa, codigo }: Pick<Restaurante, 'empresa' | 'codigo'>,
    tipoUsuario: string | undefined,
    zona: Numeric,
  ): Promise<void> {
    return this.inTurn(async () => {
      if (await this.isHolding()) throw new Error(this.texts.get('PULL_BLOCK'));
      const centre = { empresa, restaurante: codigo };
      const query = taskQuery(centre, checkedUserType(tipoUsuario), String(zona ?? null));
      await this.overlays.loading('DOWNLOADING_DATA', async (tell) => {
        const [plans] = await Promise.all([
          this.readings.list({ ...query, to_offline: true }),
          this.loadPages(),
        ]);
        if (!Object.values(plans).flat().some(hasReading)) return this.helper.displayToast('NO_TASKS');
        await this.hold(this.asHeld(plans, query), tell);
      });
    });
  }

  /** With the person for whom they are done: by the time they are sent nobody is chosen any more. */
  private asHeld(plans: CapitulosPorPlan, _consulta: QueryParams): Record<string, HeldTask[]> {
    const { user_task_today } = this.api.getParamsUsuarioImpersonado({}) as Partial<HeldTask>;
    const asHeld = (task: Capitulo) => ({
      ...task,
      fecha: task.fecha || today(),
      user_task_today,
      _consulta,
    });
    return inEachPlan(plans, (tasks) => tasks.map(asHeld));
  }

  /** Locks the tasks for this device and keeps those that it got. Should the app end meanwhile, the others are freed later. */
  private async hold(plans: Record<string, HeldTask[]>, tell: Tell): Promise<void> {
    const tasks = Object.values(plans).flat();
    const reasons: string[] = [];
    await this.sendOnce.send<void, readonly ReadingKey[]>({
      kind: 'task-locks',
      name: '',
      what: this.texts.get('PULL'),
      mark: () => tasks.filter(hasReading).map(keyOf),
      send: async (_, note) => {
        const locks = await this.locks.lock(tasks, (at) => tell(`Bloqueando tareas (${at}/${tasks.length})`));
        reasons.push(...locks.reasons);
        const isKept = await this.keep(plans, locks.done).catch((failure: Error) => {
          reasons.push(this.texts.say(failure));
          return false;
        });
        const { doubtful } = await this.locks.free([...locks.doubtful, ...(isKept ? [] : locks.done)]);
        if (doubtful.length) {
          await note(doubtful.map(keyOf));
          throw LATER;
        }
      },
      settle: async (lost) => {
        await this.freeLost(lost);
        return 'undone';
      },
    });
    const count = (await this.held.list()).filter(hasReading).length;
    if (count) await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, true);
    if (!reasons.length) return this.tellDone(this.texts.get('TASKS_HELD', { count }), 'BLOCK_OK');
    const start = count ? NOT_ALL_LOCKED : this.texts.get('ANY_BLOCK');
    this.helper.displayToast(start + reasons.join('<br>'));
  }

  /** False when there is nothing that could be filled in. */
  private async keep(plans: Record<string, HeldTask[]>, locked: HeldTask[]): Promise<boolean> {
    if (!locked.some(hasReading)) return false;
    const ofPlan = (tasks: HeldTask[]) =>
      locked.filter((task) => tasks.some((one) => isSameReading(one, task)));
    await this.held.replace(inEachPlan(plans, ofPlan));
    return true;
  }

  recall(locked: readonly ReadingKey[]): Promise<boolean> {
    return this.inTurn(async () => {
      await this.freeLost(locked);
      return true;
    });
  }

  /** The app ended while tasks were being locked: those that didn't get here are for others again. */
  private async freeLost(locked: readonly ReadingKey[]): Promise<void> {
    const held = await this.held.list();
    if (held.length) await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, true);
    const lost = locked.filter((one) => !held.some((task) => isSameReading(task, one)));
    const { doubtful, reasons } = await this.locks.free(lost);
    if (doubtful.length) throw new ApiError(reasons.join('\n'));
  }

  /** Sends what was filled in and leaves the rest to others. What can't be sent stays, and so does the rest until then. */
  pushChapters(): Promise<void> {
    return this.inTurn(async () => {
      if (!(await this.isHolding())) throw new Error(this.texts.get('PUSH_BLOCK'));
      const problems = await this.overlays.loading('SENDING_CHAPTER', async (tell) => {
        const { sent, failures, problems } = await this.sendFilledIn(tell);
        if (failures.length) this.helper.displayToast(NOT_ALL_SENT + failures.join('<br>'));
        else await this.freeTheRest(tell, sent);
        return problems;
      });
      if (!problems.length) return;
      await this.overlays.tell(this.readings.describeErrors(problems, '<br><br>')); // nothing else keeps them
    });
  }

  /** Gives why tasks are still here, and what the server could not save of those that have gone. */
  private async sendFilledIn(tell: Tell) {
    const tasks = (await this.held.list()).filter(({ _isChapterModified }) => _isChapterModified);
    const failures: string[] = [];
    const problems: string[] = [];
    let sent = 0;
    for (const [at, task] of tasks.entries()) {
      const name = task.nombre || task.codigo;
      tell(`${this.texts.get('SENDING_CHAPTER')} ${task.codigo} (${at + 1}/${tasks.length})`);
      try {
        const errores = await this.readings.saveHeld(task);
        if (errores.length) problems.push([name, ...errores].join('<br>'));
        sent++;
      } catch (failure) {
        this.log.logWarn(`\n\tTask not sent: ${JSON.stringify(withoutSecrets(task))}`);
        if (await this.isGivenUp(name, failure)) {
          await this.held.remove([task]);
          continue;
        }
        failures.push(`${name}: ${this.texts.say(failure as Error)}`);
        if (!(failure instanceof ApiError && failure.status)) break; // nor would the others get there
      }
    }
    return { sent, failures, problems };
  }

  /** What the back office has deleted can never be sent. It would keep all others here for good. */
  private async isGivenUp(name: string, failure: unknown): Promise<boolean> {
    const isGone = failure instanceof ApiError && failure.status === 404 && failure.answered;
    return isGone && this.overlays.confirm({ message: 'TASK_IS_GONE', yes: 'DELETE', loses: name });
  }

  private async freeTheRest(tell: Tell, sent: number): Promise<void> {
    const tasks = await this.held.list();
    // Others can do them from now on: nobody is to fill them in here, should the app end meanwhile.
    await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, false);
    const { done, reasons } = await this.locks.free(tasks, (at) =>
      tell(`Desbloqueando capítulos (${at}/${tasks.length})`),
    );
    await this.held.remove(done);
    await this.settings.setValue(SETTING.TASKS_RESTAURANTE, undefined);
    if (reasons.length) {
      await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, true);
      const start = done.some(hasReading) ? NOT_ALL_FREED : this.texts.get('ANY_UNBLOCK');
      return this.helper.displayToast(start + reasons.join('<br>'));
    }
    this.tellDone(
      sent && this.texts.get('TASKS_SENT', { count: sent }),
      done.some(hasReading) && 'UNBLOCK_OK',
    );
  }

  private tellDone(what: string | 0, locks: 'BLOCK_OK' | 'UNBLOCK_OK' | false): void {
    const lines = [what, locks && this.texts.get(locks).toUpperCase()].filter(Boolean);
    if (lines.length) this.helper.displayToast(lines.join('<br>'), DONE);
  }
}
