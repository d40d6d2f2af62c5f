import { Numeric } from '../../../../models/numeric';
import { ListedTask } from '../../task-list/listed-task';

/** How many of the day's tasks are of a class. */
export interface CantidadClase {
  clase_capitulo: Numeric;
  qty: number;
}

/** Of each class that the tasks have, in the order in which they are listed. */
export function countClasses(tasks: readonly ListedTask[]): CantidadClase[] {
  const counts = new Map<string, number>();
  for (const { task } of tasks) {
    const code = String(task.clase_capitulo ?? '');
    counts.set(code, (counts.get(code) ?? 0) + 1);
  }
  return Array.from(counts, ([clase_capitulo, qty]) => ({ clase_capitulo, qty }));
}
