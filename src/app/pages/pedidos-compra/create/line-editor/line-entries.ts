import { withoutMarkup } from '../../../../domain/plain-text';
import { numberOrZero } from '../../../../domain/rounding';
import { ESTADO_LINEA_NUEVA, LineaNueva, priced, TERMS } from '../order/new-line';

const AMOUNTS = ['unids', 'cajas', 'kgs', 'coste_bruto', ...TERMS] as const;

export type Term = (typeof TERMS)[number];
type Amount = (typeof AMOUNTS)[number];

/** What is typed of a line; an emptied amount is null. */
export interface Entries extends Record<Amount, number | null> {
  observaciones: string;
  observaciones_logistica: string;
}

/** Where the fields of a line begin. */
export function entriesOf(line: LineaNueva): Entries {
  const amounts = AMOUNTS.map((name) => [name, numberOrZero(line[name])]);
  return {
    ...(Object.fromEntries(amounts) as Record<Amount, number>),
    observaciones: line.observaciones ?? '',
    observaciones_logistica: withoutMarkup(line.observaciones_logistica ?? ''),
  };
}

/** The line with what was typed, and all that follows from it. */
export function editedLine(line: LineaNueva, entries: Entries): LineaNueva {
  return priced({ ...line, ...changesOf(line, entries), status: '' });
}

/** What was typed and differs from what stood there. */
function changesOf(line: LineaNueva, entries: Entries): Partial<LineaNueva> {
  const before = entriesOf(line);
  const typed = { ...entries, coste_bruto: entries.coste_bruto ?? numberOrZero(line.precio_coste) };
  const changes = (Object.keys(before) as (keyof Entries)[])
    .map((name) => [name, typed[name] ?? 0] as const)
    .filter(([name, value]) => value !== before[name]);
  return Object.fromEntries(changes);
}

/** What an OK changes of the line. `putsReturnsLast`: what goes back stands behind what is ordered. */
export function confirmed(line: LineaNueva, entries: Entries, putsReturnsLast: boolean): Partial<LineaNueva> {
  const edited = editedLine(line, entries);
  const { status, coste_bruto, kgs } = edited;
  return {
    ...changesOf(line, entries),
    status,
    precio_bruto_calculado: coste_bruto,
    dtos_y_cargos: 0,
    kgs_recibidos: kgs,
    desc_recibido: received(edited),
    ...(putsReturnsLast && place(edited)),
  };
}

/** Quantities and the price go back; what was noted stays, if anything. */
export function keptWithoutOk(
  line: LineaNueva,
  entries: Entries,
  putsReturnsLast: boolean,
): Partial<LineaNueva> | undefined {
  const { unids, cajas, kgs, coste_bruto } = entriesOf(line);
  const kept = {
    ...changesOf(line, { ...entries, unids, cajas, kgs, coste_bruto }),
    ...(putsReturnsLast && place(line)),
  };
  return Object.keys(kept).length ? kept : undefined;
}

function place({ status, ordenLinea }: LineaNueva): Pick<LineaNueva, 'orderLine'> {
  const isReturn = status === ESTADO_LINEA_NUEVA.NEGATIVE_QUANTITY;
  return isReturn ? { orderLine: numberOrZero(ordenLinea) + 1000 } : {};
}

/** As the server has always got it, each part with a blank at its end. */
function received({ cajas, unids, kgs, unidad_medida_des }: LineaNueva): string {
  return [
    numberOrZero(cajas) ? `${cajas} Cajas ` : '',
    numberOrZero(unids) ? `${unids} ${unidad_medida_des} ` : '',
    numberOrZero(kgs) ? `${kgs} Kgs ` : '',
  ]
    .filter(Boolean)
    .join(' / ');
}
