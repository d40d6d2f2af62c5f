import { inject, Injectable } from '@angular/core';

import { withCounts } from '../../domain/audit/audit-record';
import { Capitulo, CapitulosPorPlan, ReadingName } from '../../models/capitulo';
import { LockedRecord } from '../../models/locked-record';
import { Numeric } from '../../models/numeric';
import { Registro } from '../../models/registro';
import { DeviceStore, ENTRY } from '../kept/device-store';

/** What only the device needs to know of a task. */
interface DeviceNotes {
  /** What finds it in the server's list. */
  _consulta?: Record<string, string | number | boolean>;
  /** The phases that were saved; none when all of it was. */
  _fases_guardadas?: readonly number[];
  /** When it was saved last, in milliseconds: that tells one state of it from the next. */
  _guardado?: number;
}

/** A task on the device. */
export interface HeldTask extends Capitulo, DeviceNotes {
  /** For whom it was taken along, as the server wants to hear it with all that is done to it. */
  user_task_today?: string;
}

const READING = ['empresa', 'restaurante', 'codigo', 'fecha', 'idRepeticion'] satisfies (keyof ReadingName)[];
type ReadingKey = ReadingName & Pick<HeldTask, 'user_task_today'>;

/** What names a reading, and for whom it is done. */
export const keyOf = ({
  empresa,
  restaurante,
  codigo,
  fecha,
  idRepeticion,
  user_task_today,
}: ReadingKey) => ({
  ...{ empresa, restaurante, codigo, fecha, idRepeticion },
  ...(user_task_today && { user_task_today }),
});

export const isSameReading = (one: ReadingName, other: ReadingName): boolean =>
  READING.every((key) => String(one[key]) === String(other[key]));

/** A row from which readings are made, or that nobody has begun, has none of its own: there is nothing to lock. */
export const hasReading = ({ idRepeticion, isMock }: Pick<Capitulo, 'idRepeticion' | 'isMock'>): boolean =>
  !isMock && String(idRepeticion ?? '') !== '';

/** One of them is that reading. */
export const hasSame = (tasks: readonly ReadingName[], task: ReadingName): boolean =>
  tasks.some((one) => isSameReading(one, task));

/** The same plans with other tasks. */
export const inEachPlan = <From, To>(
  plans: Readonly<Record<string, From[]>>,
  change: (tasks: From[]) => To[],
): Record<string, To[]> =>
  Object.fromEntries(Object.entries(plans).map(([plan, tasks]) => [plan, change(tasks)]));

/**
 * The day's tasks that the device has taken along, to be filled in without a connection. Each change is made to what is
 * stored by then, so that nothing that was filled in meanwhile gets lost. A lock is written down either with its task here
 * or among those that are to be freed, whenever the app ends.
 */
@Injectable({ providedIn: 'root' })
export class HeldTasks {
  private readonly store = inject(DeviceStore);

  async read(): Promise<CapitulosPorPlan> {
    return (await this.store.get(ENTRY.DATA_AUDIT)) ?? {};
  }

  /** The same, whatever their plan. */
  async list(): Promise<HeldTask[]> {
    return Object.values(await this.read()).flat();
  }

  /** Beside what is there. Nobody frees their `locks` from then on. */
  add(plans: CapitulosPorPlan, locks: readonly LockedRecord[]): Promise<void> {
    const isTaken = (path: string) => locks.some(({ free }) => free.path === path);
    return this.store.updateBoth(ENTRY.DATA_AUDIT, ENTRY.HELD_RECORDS, (held = {}, toFree = {}) => [
      {
        ...held,
        ...Object.fromEntries(
          Object.entries(plans).map(([plan, tasks]) => [plan, [...(held[plan] ?? []), ...tasks]]),
        ),
      },
      Object.fromEntries(Object.entries(toFree).filter(([path]) => !isTaken(path))),
    ]);
  }

  /** What nobody has filled in goes, or all but what `stays`. Gives the locks that are to be freed, by what `lockOf` says. */
  async giveBack(
    lockOf: (task: HeldTask) => LockedRecord | undefined,
    stays = ({ _isChapterModified }: HeldTask) => !!_isChapterModified,
  ): Promise<LockedRecord[]> {
    let locks: LockedRecord[] = [];
    await this.store.updateBoth(ENTRY.DATA_AUDIT, ENTRY.HELD_RECORDS, (held = {}, toFree = {}) => {
      const others = Object.values(held)
        .flat()
        .filter((task) => !stays(task));
      locks = others.flatMap((task) => lockOf(task) ?? []);
      return [
        inEachPlan(held, (tasks) => tasks.filter(stays)),
        { ...toFree, ...Object.fromEntries(locks.map((lock) => [lock.free.path, lock])) },
      ];
    });
    return locks;
  }

  /**
   * Keeps a task as it was filled in, with the records of all its phases; `phase` is the one that was saved. Fails when the
   * device doesn't hold the task.
   */
  async saveChapterToStorage(plan: Numeric, task: Capitulo, phase?: number): Promise<void> {
    await this.store.update(ENTRY.DATA_AUDIT, (plans = {}) => {
      const held = plans[String(plan)] ?? [];
      const before = held.find((one) => isSameReading(one, task));
      if (!before) throw new Error('La tarea ya no está en el dispositivo');
      const kept = filledIn(before, task, phase);
      return { ...plans, [String(plan)]: held.map((one) => (one === before ? kept : one)) };
    });
  }

  /** These are the server's again; one that was saved once more since then stays. */
  async remove(tasks: readonly (ReadingKey & DeviceNotes)[]): Promise<void> {
    const isGone = (held: HeldTask) =>
      tasks.some((task) => isSameReading(task, held) && task._guardado === held._guardado);
    await this.store.update(ENTRY.DATA_AUDIT, (plans = {}) =>
      inEachPlan(plans, (held) => held.filter((one) => !isGone(one))),
    );
  }
}

function filledIn(before: HeldTask, task: Capitulo, phase?: number): HeldTask {
  const { user_task_today, _consulta, _guardado = 0 } = before;
  const lectura = task.lectura ?? [];
  const earlier = before._isChapterModified ? before._fases_guardadas : [];
  const changed = [before, task].flatMap((one) => one.registros_muestreo_adicionales_grabar ?? []);
  return {
    ...withCounts(task),
    user_task_today,
    // What an earlier phase has passed on is still to be sent, as it stands by now.
    registros_muestreo_adicionales_grabar: lectura.filter((record) =>
      changed.some(({ codigo }) => String(codigo) === String(record.codigo)),
    ),
    _consulta,
    _isChapterModified: true,
    _fases_guardadas: phase === undefined || !earlier ? undefined : [...new Set([...earlier, phase])],
    _guardado: Math.max(Date.now(), _guardado + 1),
  };
}

/** What the server gets of a task that was filled in here: the phases that were saved. */
export function toSend(task: HeldTask): Capitulo {
  const { _fases_guardadas: phases, lectura } = task;
  const isSaved = ({ numero_fase }: Registro) => !phases || phases.includes(Number(numero_fase || 0));
  const notes: DeviceNotes = { _consulta: undefined, _fases_guardadas: undefined, _guardado: undefined };
  return { ...task, ...notes, lectura: lectura?.filter(isSaved), bloqueado: 'N' };
}
