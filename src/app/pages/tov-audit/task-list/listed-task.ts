import { Capitulo, CapitulosPorPlan } from '../../../models/capitulo';
import { FORMATO } from '../record/rules';

/** A task with the code of the control plan under which it is listed. */
export interface ListedTask {
  readonly plan: string;
  readonly task: Capitulo;
}

export const tasksOf = (plans: CapitulosPorPlan): ListedTask[] =>
  Object.entries(plans).flatMap(([plan, tasks]) => tasks.map((task) => ({ plan, task })));

const FORMATS: Readonly<Record<number, string>> = {
  [FORMATO.TOMA_VALOR]: 'Toma de valor',
  [FORMATO.CHECKLIST]: 'CheckList',
  [FORMATO.MUESTREO_CON_VALOR]: 'Muestreo con valor',
  [FORMATO.DEPENDE_REGISTRO]: 'Múltiple formato',
};
export const formatName = ({ formato }: Capitulo): string => FORMATS[Number(formato)] ?? '-';

/** Its row stands out. */
export const isSporadic = ({ tipo, formato }: Capitulo): boolean =>
  Number(tipo) === 2 || Number(formato) === FORMATO.DEPENDE_REGISTRO;
