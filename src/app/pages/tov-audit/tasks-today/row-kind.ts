import { deliveryDay } from '../../../domain/delivery-day';
import { formatDay } from '../../../domain/formats';
import { isGiven, numberOrZero } from '../../../domain/rounding';
import { Capitulo } from '../../../models/capitulo';
import { isDynamic } from './periodicities';

/**
 * What stands in a row:
 * - `reading`: what is to be filled in;
 * - `template`: readings are made from it, as many as are needed;
 * - `placeholder`: nobody has begun its reading yet;
 * - `order`: one of the central kitchen, to be picked.
 */
type RowKind = 'reading' | 'template' | 'placeholder' | 'order';

export function kindOf({ class: kind, periodicidad, idRepeticion, isMock }: Capitulo): RowKind {
  if (kind === 'PedidoCentral') return 'order';
  if (isDynamic(periodicidad) && !isGiven(idRepeticion)) return 'template';
  return isMock ? 'placeholder' : 'reading';
}

/** One of those that were made as they were needed. */
export const isRepetition = (task: Capitulo): boolean =>
  isDynamic(task.periodicidad) && kindOf(task) === 'reading';

/** The code of a task, with the number of its repetition where there may be several: people count from 1. */
export const shownCode = (task: Capitulo): string =>
  isRepetition(task) ? `${task.capitulo ?? task.codigo}-${numberOrZero(task.idRepeticion) + 1}` : task.codigo;

/** The day on which an order has to be there; "" when that is the day of the order itself. */
export const wantedOn = ({ fecha, fecha_entrega_solicitada }: Capitulo): string =>
  formatDay(deliveryDay(fecha, fecha_entrega_solicitada));
