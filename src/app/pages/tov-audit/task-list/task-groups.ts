import { PlanControl } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { ListedTask } from './listed-task';

/** Stands for every periodicity and every class. */
export const ALL = '0';

/** A code as it is compared: the server sends numbers as texts, and texts as numbers. */
const comparable = (code: Numeric): string => String(code ?? '');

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
