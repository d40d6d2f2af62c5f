import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { checkedUserType, taskQuery } from '../../domain/audit/task-query';
import { today } from '../../domain/formats';
import { fewNames } from '../../domain/few-names';
import { inTurn } from '../../domain/in-turn';
import { pause } from '../../domain/pause';
import { withoutSecrets } from '../../domain/server/server-address';
import { Capitulo, ReadingName } from '../../models/capitulo';
import { Restaurante } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { Words } from '../../models/texts';
import { HeldRecords } from '../kept/held-records';
import { LogService } from '../log.service';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { Connection } from '../server/connection';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { AuditReadings } from './audit-readings';
import { hasReading, hasSame, HeldTask, HeldTasks, inEachPlan, keyOf } from './held-tasks';
import { Asked, TaskLocks } from './task-locks';

const NOT_ALL_LOCKED = 'No se ha podido bloquear todos los capítulos.<br>';
const NOT_ALL_SENT = 'No se ha podido enviar todos los capítulos. Inténtelo de nuevo.<br>';
/** For so many milliseconds people wait for a server that may not answer. */
const PATIENCE = 5000;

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
export class AuditService {
  private readonly api = inject(ApiService);
  private readonly connection = inject(Connection);
  private readonly held = inject(HeldTasks);
  private readonly heldRecords = inject(HeldRecords);
  private readonly helper = inject(HelperService);
  private readonly locks = inject(TaskLocks);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  private readonly inTurn = inTurn();

  /** By the time the tasks are opened there may be no network for their pages either, nor for what is asked there. */
  async loadPages(): Promise<void> {
    const page = this.router.config.find(({ path }) => path === 'tasks-today');
    await Promise.all([this.texts.loadAll(), this.overlays.loadQuestions(), page?.loadComponent?.()]);
  }

  /** The app may have ended before they were here, or when they had just gone. */
  async noteIsHolding(): Promise<void> {
    const isHolding = (await this.held.list()).length > 0;
    await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, isHolding);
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
        return void this.helper.displayToast(wanted.missing ? 'PULL_BLOCK' : 'NO_TASKS');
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
    const asked = await this.locks.lock(tasks, (at) => tell(`Bloqueando tareas (${at}/${tasks.length})`));
    const reasons = this.reasonsOf(asked);
    try {
      await this.keep(plans, asked);
    } catch (failure) {
      reasons.push(this.texts.say(failure as Error));
    } finally {
      for (const { lock } of asked) void lock?.release(); // what isn't here by now
      await this.noteIsHolding();
    }
    const count = (await this.held.list()).filter(hasReading).length;
    if (reasons.length) return (count ? NOT_ALL_LOCKED : this.texts.get('ANY_BLOCK')) + reasons.join('<br>');
    return void this.tellDone(this.texts.get('TASKS_HELD', { count }), 'BLOCK_OK');
  }

  /** Nothing, where there is nothing that could be filled in. */
  private async keep(plans: Plans, asked: readonly Asked[]): Promise<void> {
    const got = asked.filter(({ failure }) => !failure);
    const locks = got.flatMap(({ lock }) => lock ?? []);
    if (!locks.length) return;
    const note = (missing: readonly Asked[]) =>
      this.settings.setValues({
        [SETTING.OFFLINE_DATA_KEY]: true,
        [SETTING.TASKS_MISSING]: missing.map(({ task }) => keyOf(task)),
      });
    await note(asked); // the app may end before they are here
    const tasks = got.map(({ task }) => task);
    await this.held.add(
      inEachPlan(plans, (those) => tasks.filter((task) => hasSame(those, task))),
      locks.map(({ record }) => record),
    );
    await Promise.all(locks.map((lock) => lock.forget()));
    await note(asked.filter(({ failure }) => failure));
  }

  /** Many are missing for one reason, whichever of them the server's text names. */
  private reasonsOf(asked: readonly Asked[]): string[] {
    const groups = new Map<string, { names: string[]; reason: string }>();
    for (const { task, failure } of asked) {
      if (!failure) continue;
      const name = task.nombre || String(task.codigo);
      const reason = this.texts.say(failure);
      const general = reason.replaceAll(name, '…');
      const names = [...(groups.get(general)?.names ?? []), name];
      groups.set(general, { names, reason: new Set(names).size > 1 ? general : reason });
    }
    return [...groups.values()].map(({ names, reason }) =>
      reason.includes(names[0]!) ? reason : `${fewNames(names)}: ${reason}`,
    );
  }

  /** Sends what was filled in and leaves the rest to others. What can't be sent stays, and so does the rest until then. */
  pushChapters(): Promise<void> {
    return this.inTurn(async () => {
      if (!(await this.isHolding())) throw new Error(this.texts.get('PUSH_BLOCK'));
      const problems = await this.overlays.loading('SENDING_CHAPTER', async (tell) => {
        const { sent, failures, problems } = await this.sendFilledIn(tell);
        if (failures.length) this.helper.displayToast(NOT_ALL_SENT + failures.join('<br>'));
        else await this.giveBack(tell, sent);
        return problems;
      });
      // Nothing else keeps them.
      if (problems.length) await this.overlays.tell(this.readings.describeErrors(problems, '<br><br>'));
    });
  }

  /**
   * Everything that was taken along goes, unsent work included, and the server lets others do it. Gives the names of what it
   * still keeps from them.
   */
  discard(): Promise<string> {
    return this.overlays.loading('UNLOCKING', async () => {
      await this.held.giveBack(this.locks.recordOf, () => false);
      await this.settings.setValues({
        [SETTING.OFFLINE_DATA_KEY]: false,
        [SETTING.TASKS_MISSING]: undefined,
      });
      return this.heldRecords.freeWithin(PATIENCE);
    });
  }

  /** Tasks are sent and freed as the device that has taken them along, so that it stays the same until then. */
  async mayChangeDevice(): Promise<boolean> {
    const holdsTasks = (await this.held.list()).length > 0;
    if (holdsTasks) this.helper.displayToast('BLOCK_DEVICE');
    return !holdsTasks;
  }

  /** They are the server's in force too. One that no longer answers has moved: they can be sent to where it is by now. */
  async isTiedToServer(): Promise<boolean> {
    return (await this.held.list()).length > 0 && this.isServerThere();
  }

  private async isServerThere(): Promise<boolean> {
    return !!(await Promise.race([this.connection.isThere(), pause(PATIENCE)]));
  }

  /** For where nobody can send them any more: whoever goes on gives them up, and the old device frees them. */
  async leaveDevice(): Promise<boolean> {
    const message = await this.losses(true);
    if (!message) return true;
    if (!(await this.overlays.confirm({ message, yes: 'DELETE', loses: true }))) return false;
    await this.discardForGood();
    return true;
  }

  /** What people lose with them; nothing where there are none. A device that is left may not free them later. */
  async losses(isDeviceLeft = false): Promise<string> {
    const tasks = await this.held.list();
    if (!tasks.length) return '';
    const count = tasks.filter(({ _isChapterModified }) => _isChapterModified).length;
    const staysLocked = isDeviceLeft && !(await this.overlays.loading('', () => this.isServerThere()));
    const lines = [this.texts.get('LEAVE_DEVICE', { count }), staysLocked && this.texts.get('LEFT_LOCKED')];
    return lines.filter(Boolean).join('\n');
  }

  /** For a device that may not free later what it has to leave locked: people read what that is. */
  async discardForGood(): Promise<void> {
    const locked = await this.discard();
    if (locked) await this.overlays.tell('LEFT_LOCKED', 'OK', locked);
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

  /** Others can do what nobody has filled in here: it goes first, as a colleague may begin it once its lock is free. */
  private async giveBack(tell: Tell, sent: number): Promise<void> {
    const news = this.texts.get('TASKS_SENT', { count: sent });
    const hasOthers = (await this.held.list()).some(({ _isChapterModified }) => !_isChapterModified);
    if (hasOthers && !(await this.isServerThere())) {
      const lines = [sent && news, this.texts.get('TASKS_STAY_HERE')].filter(Boolean);
      return this.helper.displayToast(new ApiError(lines.join('<br>'), 0));
    }
    void this.heldRecords.freeLeftOver(); // of earlier tries
    const locks = await this.held.giveBack(this.locks.recordOf);
    await this.noteIsHolding();
    await this.settings.setValues({
      [SETTING.TASKS_MISSING]: undefined,
      [SETTING.TASKS_RESTAURANTE]: undefined,
    });
    tell('Desbloqueando capítulos');
    const freeing = Promise.all(locks.map((lock) => this.heldRecords.release(lock)));
    const freed = await Promise.race([freeing, pause(PATIENCE)]);
    const areFree = !!freed?.length && !freed.some((one) => one?.failure);
    this.tellDone(sent > 0 && news, areFree && 'UNBLOCK_OK');
  }

  private tellDone(what: string | false, locks: 'BLOCK_OK' | 'UNBLOCK_OK' | false): void {
    const lines = [what, locks && this.texts.get(locks).toUpperCase()].filter(Boolean);
    if (lines.length) this.helper.displayToast(lines.join('<br>'), DONE);
  }
}
