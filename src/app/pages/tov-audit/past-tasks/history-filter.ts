import { Numeric } from '../../../models/numeric';
import { ALL } from '../task-list/task-groups';
import { ChapterName, HistoricalElements } from '../tov-audit.service';

/** The days whose readings are wanted, as YYYY-MM-DD; "" until they are chosen. */
export interface Days {
  readonly start_date: string;
  readonly end_date: string;
}

/** What is looked for among the tasks of earlier days. */
export interface HistoryFilter extends Days {
  readonly plan: string;
  readonly chapter: string;
}

export const NO_FILTER: HistoryFilter = { start_date: '', end_date: '', plan: ALL, chapter: ALL };

/** The end is never before the start. */
export const inOrder = ({ start_date, end_date }: Days): Days => ({
  start_date,
  end_date: end_date && end_date < start_date ? start_date : end_date,
});

/** Its chapters are others. */
export const withPlan = (filter: HistoryFilter, plan: string): HistoryFilter => ({
  ...filter,
  plan,
  chapter: ALL,
});

/** What the server is asked; nothing until both days are chosen. */
export function historyQuery({ start_date, end_date, plan, chapter }: HistoryFilter) {
  if (!start_date || !end_date) return undefined;
  return {
    ...{ start_date, end_date },
    ...(plan !== ALL && { codigo_plan: plan }),
    ...(chapter !== ALL && { codigo_capitulo: chapter }),
  };
}

/** The chapters that a plan has in a restaurant. */
export const chaptersOf = (
  elements: HistoricalElements | undefined,
  restaurante: Numeric,
  plan: string,
): readonly ChapterName[] => elements?.planes_capitulos[String(restaurante)]?.[plan] ?? [];
