import { PlanControl } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { CantidadClase } from '../task-chapter-types-modal/task-chapter-types.modal';
import { ListedTask, PERIODICIDAD_DINAMICA } from './listed-task';

/** Stands for every periodicity and every class. */
export const ALL = '0';

/** A code as it is compared: the server sends numbers as texts, and texts as numbers. */
const comparable = (code: Numeric): string => String(code ?? '');

export interface Periodicity {
  readonly idPeriodicidad: string;
  readonly namePeriodicidad: string;
}

/** The periodicities of the tasks, the shortest first, and last what is done as often as it is needed. */
export function periodicitiesOf(tasks: readonly ListedTask[]): Periodicity[] {
  const names = new Map<number, string>();
  let hasDynamic = false;
  for (const { task } of tasks) {
    const code = comparable(task.periodicidad);
    if (Number(code) === PERIODICIDAD_DINAMICA) hasDynamic = true;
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

/** How many tasks there are of each class, in the order in which they are listed. */
export function countClasses(tasks: readonly ListedTask[]): CantidadClase[] {
  const counts = new Map<string, number>();
  for (const { task } of tasks) {
    const code = comparable(task.clase_capitulo);
    counts.set(code, (counts.get(code) ?? 0) + 1);
  }
  return Array.from(counts, ([clase_capitulo, qty]) => ({ clase_capitulo, qty }));
}

export interface PlanGroup {
  readonly plan: PlanControl;
  /** Its tasks, whatever the filters hide. */
  readonly count: number;
  readonly tasks: readonly ListedTask[];
}

/** The plans that have tasks, each with what the filters leave of it. */
export function groupsOf(
  plans: readonly PlanControl[],
  tasks: readonly ListedTask[],
  { periodicity = ALL, chapterClass = ALL } = {},
): PlanGroup[] {
  const isShown = ({ task }: ListedTask) =>
    [ALL, comparable(task.periodicidad)].includes(periodicity) &&
    [ALL, comparable(task.clase_capitulo)].includes(chapterClass);
  return plans.flatMap((plan) => {
    const own = tasks.filter((one) => one.plan === comparable(plan.codigo));
    return own.length ? [{ plan, count: own.length, tasks: own.filter(isShown) }] : [];
  });
}
