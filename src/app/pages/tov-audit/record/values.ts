import { isGiven } from '../../../domain/rounding';
import { Registro, ValorOfrecido } from '../../../models/registro';

/** Its value is written down; else it is chosen from what is offered. */
export const isTyped = ({ valores_elegir }: Registro): boolean => ['M', ''].includes(valores_elegir ?? 'L');

/** Several may stand for the same value: their colours tell them apart. */
export const isChosen = (record: Registro, { valor, color }: ValorOfrecido): boolean =>
  isGiven(record.valor) && String(valor) === String(record.valor) && color === (record.color || color);
