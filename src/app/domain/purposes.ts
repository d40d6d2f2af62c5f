import type { Empleado } from '../models/empleado';
import type { TextKey } from '../models/texts';
import { filterValue } from './server/path';

/** What an employee is chosen for. */
export interface Purpose {
  /** What is going to be done, in brackets behind the page's title. */
  title?: TextKey;
  /** Everybody is listed, without counts; else those who produce, with their productions. */
  everybody?: boolean;
  /** Which of the open productions count, when not all do. */
  counts?: 'running' | 'resumable' | 'withoutSelection';
  /** There is nothing to do for an employee without productions. */
  needsProductions?: boolean;
  /** The employee is also the one who does the audit tasks. */
  forTasks?: boolean;
  /** The way on is open only to those who know the code for cancelling. */
  needsCode?: boolean;
  /** Where the choice leads; `:secondPage` stands for that part of the address. */
  next?: string;
}

const ARTICLES = '/produccion/article-production-selection-visual';
const TASKS: Purpose = { everybody: true, forTasks: true, next: '/tasks-today' };

/** By the name that the address carries. */
const PURPOSES = new Map<string, Purpose>(
  Object.entries({
    production: { title: 'PRODUCE', next: ARTICLES },
    productionPurchaseProducts: {
      title: 'ETIQUETAR_ARTICULOS_COMPRA',
      next: `${ARTICLES}/only-purchase-products`,
    },
    productionSellOnlyProducts: {
      title: 'ETIQUETAR_ARTICULOS_SOLO_VENTA',
      next: `${ARTICLES}/only-sell-products`,
    },
    productionOnlyProducts: {
      title: 'ETIQUETAR_ARTICULOS_PRODUCCION',
      next: `${ARTICLES}/only-production-products`,
    },
    endProduction: { title: 'END', needsProductions: true, next: '/end-production/list-productions' },
    pauseProduction: { title: 'PAUSE', counts: 'running', needsProductions: true, next: '/pause-production' },
    resumeProduction: {
      title: 'RESUME',
      counts: 'resumable',
      needsProductions: true,
      next: '/resume-production',
    },
    modifyMateriaPrima: {
      title: 'MODIFY_MATERIA_PRIMA',
      counts: 'withoutSelection',
      needsProductions: true,
      next: '/modify-materia-prima',
    },
    cancelProduction: { title: 'CANCEL', needsCode: true, next: '/cancel-production' },
    'tasks-today': TASKS,
    tasksToday: TASKS,
    zoneSelection: { ...TASKS, next: '/zone-selection/:secondPage' },
    userSelection: { forTasks: true, next: '/user-selection' },
  } satisfies Record<string, Purpose>),
);

/** For a name that nobody knows the choice is kept, and leads nowhere. */
export const purposeOf = (page: string): Purpose => PURPOSES.get(page) ?? {};

/** An employee, with the number of productions once it is known. */
export interface ListedEmployee extends Empleado {
  numProducciones?: number;
}

/** Asks for the productions of the employees that count. */
export function productionsQuery(
  employees: readonly Empleado[],
  { counts }: Purpose,
): Record<string, string | boolean> {
  const conditions = [
    `codigo_empleado in (${employees.map(({ codigo }) => filterValue(codigo)).join(', ')})`,
    'ifnull(finalizada, "") != "S"',
    'ifnull(anulada, "") != "S"',
  ];
  // One whose app died at the scale still holds it.
  if (counts === 'resumable') {
    conditions.push('(ifnull(pausada, "") = "S" or ifnull(idBalanza, "0") not in ("0", ""))');
  }
  if (counts === 'running') conditions.push('ifnull(pausada, "") != "S"');
  return {
    where: conditions.join(' and '),
    ...(counts === 'withoutSelection' && { omitir_producciones_articulo_seleccion: true }),
  };
}

/** Each employee with the number of their productions; without one when the reply doesn't tell. */
export function withCounts(employees: readonly Empleado[], productions: unknown): ListedEmployee[] {
  if (!isListOfProductions(productions)) return [...employees];
  return employees.map((employee) => {
    const own = productions.filter(
      ({ codigo_empleado }) => String(codigo_empleado) === String(employee.codigo),
    );
    return { ...employee, numProducciones: own.length };
  });
}

const isListOfProductions = (reply: unknown): reply is { codigo_empleado: unknown }[] =>
  Array.isArray(reply) &&
  reply.every((row: unknown) => typeof row === 'object' && row !== null && 'codigo_empleado' in row);

export const isRefused = ({ numProducciones }: ListedEmployee, { needsProductions }: Purpose): boolean =>
  !!needsProductions && numProducciones === 0;
