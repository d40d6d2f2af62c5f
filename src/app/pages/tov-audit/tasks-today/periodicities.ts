import { Numeric } from '../../../models/numeric';
import { ListedTask } from '../task-list/listed-task';

const PERIODICIDAD_DINAMICA = -1;

/** It is done as often as it is needed. */
export const isDynamic = (periodicidad: Numeric): boolean => Number(periodicidad) === PERIODICIDAD_DINAMICA;

export interface Periodicity {
  readonly idPeriodicidad: string;
  readonly namePeriodicidad: string;
}

/** The periodicities of the tasks, the shortest first, and last what is done as often as it is needed. */
export function periodicitiesOf(tasks: readonly ListedTask[]): Periodicity[] {
  const names = new Map<number, string>();
  let hasDynamic = false;
  for (const { task } of tasks) {
    const code = String(task.periodicidad);
    if (isDynamic(code)) hasDynamic = true;
    else if (/^\d+$/.test(code) && Number(code) && task.periodicidad_desc)
      names.set(Number(code), task.periodicidad_desc);
  }
  const named = [...names].sort(([one], [other]) => one - other);
  return [
    ...named.map(([code, name]) => ({ idPeriodicidad: String(code), namePeriodicidad: name })),
    ...(hasDynamic
      ? [{ idPeriodicidad: String(PERIODICIDAD_DINAMICA), namePeriodicidad: '**DINÁMICA**' }]
      : []),
  ];
}
