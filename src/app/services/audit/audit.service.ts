import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { checkedUserType, taskQuery } from '../../domain/audit/task-query';
import { today } from '../../domain/formats';
import { inTurn } from '../../domain/in-turn';
import { withoutSecrets } from '../../domain/server/server-address';
import { Capitulo, ReadingName } from '../../models/capitulo';
import { Restaurante } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { Words } from '../../models/texts';
import { Note, ON_ITS_WAY, Recall } from '../kept/send-once';
import { LogService } from '../log.service';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { AuditReadings } from './audit-readings';
import { hasSame, HeldTask, HeldTasks, inEachPlan, isSameReading, keyOf } from './held-tasks';
import { hasReading, Lock, TaskLocks } from './task-locks';

const NOT_ALL_LOCKED = 'No se ha podido bloquear todos los capítulos.<br>';
const NOT_ALL_FREED = 'No se ha podido desbloquear todos los capítulos.<br>';
const FREEING = 'Desbloqueando capítulos';
const NOT_ALL_SENT = 'No se ha podido enviar todos los capítulos. Inténtelo de nuevo.<br>';

type Plans = Record<string, HeldTask[]>;
type Tell = (message: Words) => void;

/** Which tasks are to be taken along: all that are listed, unless it names those that are missing. */
interface Wanted extends Pick<HeldTask, '_consulta' | 'user_task_today'> {
  missing?: readonly ReadingName[];
}

/**
 * Takes the day's audit tasks along, to be done without a connection, and sends them back. One thing at a time: while some
 * are here, only those that were missing are taken along.
 */
@Injectable({ providedIn: 'root' })
export class AuditService implements Recall<readonly Lock[]> {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldTasks);
  private readonly helper = inject(HelperService);
  private readonly locks = inject(TaskLocks);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly router = inject(Router);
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
    return this.take(async () => {
      if (await this.isHolding()) throw new Error(this.texts.get('PULL_BLOCK'));
      const centre = { empresa, restaurante: codigo };
      // By the time they are sent nobody is chosen any more.
      const { user_task_today } = this.api.getParamsUsuarioImpersonado({}) as Partial<HeldTask>;
      const _consulta = taskQuery(centre, checkedUserType(tipoUsuario), String(zona ?? null));
      return { _consulta, user_task_today };
    });
  }

  /** Fetches those that could not be locked when the others were taken along. */
  getMissing(): Promise<void> {
    return this.take(async () => {
      const [one] = await this.held.list();
      const missing = this.settings.value(SETTING.TASKS_MISSING);
      if (!one || !missing?.length) throw new Error(this.texts.get('PULL_BLOCK'));
      return { _consulta: one._consulta, user_task_today: one.user_task_today, missing };
    });
  }

  /** Those that can't be locked are named, and people may try again at once. */
  private async take(find: () => Promise<Wanted>): Promise<void> {
    const problem = await this.inTurn(async () => {
      const wanted = await find();
      return this.overlays.loading('DOWNLOADING_DATA', async (tell) => {
        const [plans] = await Promise.all([this.download(wanted), this.loadPages()]);
        if (Object.values(plans).flat().some(hasReading)) return this.hold(plans, tell);
        await this.settings.setValue(SETTING.TASKS_MISSING, undefined);
        return void this.helper.displayToast('NO_TASKS');
      });
    });
    if (!problem || !(await this.wantsAnotherTry(problem))) return;
    await ((await this.isHolding()) ? this.getMissing() : this.take(find));
  }

  /** As they are by now: others may have filled in what was missing. */
  private async download({ _consulta, user_task_today, missing }: Wanted): Promise<Plans> {
    const user = user_task_today && { user_task_today };
    const plans = await this.readings.list({ ..._consulta, ...user, to_offline: true });
    const held = await this.held.list();
    const asHeld = (task: Capitulo) => ({
      ...task,
      fecha: task.fecha || today(),
      user_task_today,
      _consulta,
    });
    const isWanted = (task: HeldTask) => !hasSame(held, task) && (!missing || hasSame(missing, task));
    return inEachPlan(plans, (tasks) => tasks.map(asHeld).filter(isWanted));
  }

  private wantsAnotherTry(problem: string): Promise<boolean> {
    return this.overlays.confirm({ message: problem, yes: 'TRY_AGAIN', no: 'CLOSE' });
  }

  /** Locks the tasks for this device and keeps those that it got. Gives why some are missing. */
  private async hold(plans: Plans, tell: Tell): Promise<string | undefined> {
    const tasks = Object.values(plans).flat();
    const reasons: string[] = [];
    await this.locks.writeDown(tasks.filter(hasReading), async (earlier) => {
      const locks = await this.locks.lock(tasks, (at) => tell(`Bloqueando tareas (${at}/${tasks.length})`));
      reasons.push(...locks.reasons);
      const isKept = await this.keep(plans, locks.done, locks.failed).catch((failure: Error) => {
        reasons.push(this.texts.say(failure));
        return false;
      });
      const lost = [...earlier, ...locks.doubtful, ...(isKept ? [] : locks.done)];
      return (await this.locks.free(lost)).failed;
    });
    const count = (await this.held.list()).filter(hasReading).length;
    if (!count) await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, false);
    if (reasons.length) return (count ? NOT_ALL_LOCKED : this.texts.get('ANY_BLOCK')) + reasons.join('<br>');
    return void this.tellDone(this.texts.get('TASKS_HELD', { count }), 'BLOCK_OK');
  }

  /** False when there is nothing that could be filled in. */
  private async keep(plans: Plans, locked: HeldTask[], missing: HeldTask[]): Promise<boolean> {
    if (!locked.some(hasReading)) return false;
    const note = (lacking: HeldTask[]) =>
      this.settings.setValues({
        [SETTING.OFFLINE_DATA_KEY]: true,
        [SETTING.TASKS_MISSING]: lacking.map(keyOf),
      });
    await note([...locked, ...missing]); // the app may end before they are here
    await this.held.add(inEachPlan(plans, (tasks) => locked.filter((task) => hasSame(tasks, task))));
    await note(missing);
    return true;
  }

  /** The app ended while locks were taken or freed, or the server could not free them: nobody else has those tasks yet. */
  recall(locks: readonly Lock[], note: Note<readonly Lock[]>): Promise<boolean> {
    return this.inTurn(async () => {
      const { failed } = await this.free(locks);
      if (!(await this.held.list()).length) await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, false);
      await this.locks.leave(failed, note);
      const asked = locks.filter(({ isGivenBack }) => !isGivenBack);
      if (asked.length) setTimeout(() => void this.freeAgain(asked), ON_ITS_WAY);
      return true;
    });
  }

  /** On a slow server a lock that was asked for when the app ended is taken after it has been freed. */
  private async freeAgain(asked: readonly Lock[]): Promise<void> {
    const free = async (earlier: readonly Lock[]) => (await this.free([...asked, ...earlier])).failed;
    await this.inTurn(() => this.locks.writeDown(asked, free));
  }

  /** Lets others do the tasks that nobody wants to do here, or has begun by now. */
  private async free(locks: readonly Lock[], tell?: Tell) {
    const held = await this.held.list();
    const isInUse = (lock: Lock) =>
      held.some((task) => isSameReading(task, lock) && (!lock.isGivenBack || task._isChapterModified));
    const unused = locks.filter((lock) => !isInUse(lock));
    const outcome = await this.locks.free(unused, (at) => tell?.(`${FREEING} (${at}/${unused.length})`));
    await this.held.remove(outcome.done);
    return outcome;
  }

  /** Sends what was filled in and leaves the rest to others. What can't be sent stays, and so does the rest until then. */
  async pushChapters(): Promise<void> {
    let problem = await this.inTurn(async () => {
      if (!(await this.isHolding())) throw new Error(this.texts.get('PUSH_BLOCK'));
      const { problems, stillLocked } = await this.overlays.loading('SENDING_CHAPTER', async (tell) => {
        const { sent, failures, problems } = await this.sendFilledIn(tell);
        if (!failures.length) return { problems, stillLocked: await this.freeTheRest(tell, sent) };
        this.helper.displayToast(NOT_ALL_SENT + failures.join('<br>'));
        return { problems };
      });
      // Nothing else keeps them.
      if (problems.length) await this.overlays.tell(this.readings.describeErrors(problems, '<br><br>'));
      return stillLocked;
    });
    while (problem && (await this.wantsAnotherTry(problem))) {
      problem = await this.inTurn(() => this.overlays.loading(FREEING, (tell) => this.freeTheRest(tell)));
    }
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

  /** Gives why others can't do some of them yet. */
  private async freeTheRest(tell: Tell, sent = 0): Promise<string | undefined> {
    const tasks = (await this.held.list())
      .filter(({ _isChapterModified }) => !_isChapterModified)
      .map((task) => ({ ...task, isGivenBack: true }));
    let isAnyFreed = false;
    let reasons: string[] = [];
    await this.locks.writeDown(tasks, async (earlier) => {
      // Others can do them from now on: nobody is to fill them in here, should the app end meanwhile.
      await this.settings.setValues({
        [SETTING.OFFLINE_DATA_KEY]: false,
        [SETTING.TASKS_MISSING]: undefined,
      });
      const locks = await this.free([...tasks, ...earlier], tell);
      isAnyFreed = locks.done.some(hasReading);
      reasons = locks.reasons;
      return locks.failed;
    });
    const isHolding = (await this.held.list()).length > 0;
    await this.settings.setValues({
      [SETTING.TASKS_RESTAURANTE]: undefined,
      [SETTING.OFFLINE_DATA_KEY]: isHolding,
    });
    const news = sent && this.texts.get('TASKS_SENT', { count: sent });
    if (!reasons.length) return void this.tellDone(news, isAnyFreed && 'UNBLOCK_OK');
    const start = isAnyFreed ? NOT_ALL_FREED : this.texts.get('ANY_UNBLOCK');
    return [news, start + reasons.join('<br>')].filter(Boolean).join('<br>');
  }

  private tellDone(what: string | 0, locks: 'BLOCK_OK' | 'UNBLOCK_OK' | false): void {
    const lines = [what, locks && this.texts.get(locks).toUpperCase()].filter(Boolean);
    if (lines.length) this.helper.displayToast(lines.join('<br>'), DONE);
  }
}
