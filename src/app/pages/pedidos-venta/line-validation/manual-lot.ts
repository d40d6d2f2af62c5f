import { formatQuantity } from '../../../domain/formats';
import { limitNumericValue, sum } from '../../../domain/rounding';
import { isOver } from '../order/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

/** What somebody types of a lot whose label can't be read. */
export interface ManualLot {
  /** Of the lot in stock. */
  idRegistroLote: number;
  lote: string;
  cajasServidas: number;
  unidServidas: number;
  peso_vol: number;
}

/** This text stands for the lot as the stock calls it; an emptied one for none. */
const AS_IN_STOCK = '0';
export const NO_LOT: ManualLot = {
  idRegistroLote: 0,
  lote: AS_IN_STOCK,
  cajasServidas: 0,
  unidServidas: 0,
  peso_vol: 0,
};

const LARGEST_NUMBER = 2147483646;

/** The lot with what one of its fields says: a number that no lot can have is none, and boxes are whole. */
export function withTyped<Name extends keyof ManualLot>(
  lot: ManualLot,
  name: Name,
  typed: ManualLot[Name],
): ManualLot {
  const { idRegistroLote, cajasServidas, ...rest } = { ...lot, [name]: typed };
  return {
    ...rest,
    idRegistroLote: limitNumericValue(idRegistroLote, LARGEST_NUMBER),
    cajasServidas: Math.trunc(cajasServidas),
  };
}

export const isBegun = (lot: ManualLot): boolean =>
  Object.entries(NO_LOT).some(([name, value]) => lot[name as keyof ManualLot] !== value);

/** It says which lot, how much was taken of it and, of what is sold by weight, what that weighs. */
export function canBeSaved(lot: ManualLot, isWeighed: boolean): boolean {
  const { idRegistroLote, cajasServidas, unidServidas, peso_vol } = lot;
  const holds = (amount: number) => (isWeighed ? amount * peso_vol > 0 : amount !== 0);
  return idRegistroLote !== 0 && [cajasServidas, unidServidas].some(holds);
}

/** The text by which the lot is looked for; "" when nobody has typed one. */
export const searchedLot = ({ lote }: ManualLot): string => (lote === AS_IN_STOCK ? '' : lote);

/** Nothing in stock answers to what was typed. */
export const noSuchLot = ({ lote }: ManualLot): string =>
  'El artículo lleva trazabilidad por lo que es obligatorio indicar un lote interno que exista.' +
  (lote && '<br>Si no sabe el lote de producción déjelo vacío');

/** The server wouldn't even look for it. */
export const lotNotFound = ({ idRegistroLote }: ManualLot, why: string): string =>
  `No se encuentra el lote con el idRegistro indicado ${idRegistroLote}\n${why}`;

/** What of it is more than there is still to pick: "2 CAJAS". */
export function excessOf(line: PedidoCentralLinea, { cajasServidas, unidServidas }: ManualLot): string {
  if (cajasServidas && isOver(line.cajasValidadas, cajasServidas, line.cajasPedidasServidas)) {
    return `${formatQuantity(cajasServidas)} CAJAS`;
  }
  const isTooMuch = unidServidas && isOver(line.unidValidadas, unidServidas, line.unidPedidasServidas);
  return isTooMuch ? `${formatQuantity(unidServidas)} UNIDADES` : '';
}

/** The line with what was taken of the lot, which the stock calls `inStock`. */
export function withLot(
  line: PedidoCentralLinea,
  lot: ManualLot,
  inStock?: string | null,
): PedidoCentralLinea {
  const lote = lot.lote === AS_IN_STOCK ? inStock || AS_IN_STOCK : lot.lote;
  return {
    ...line,
    lotes: [...(line.lotes ?? []), { ...lot, lote, num_lote: -1 }],
    unidValidadas: sum([line.unidValidadas, lot.unidServidas]),
    cajasValidadas: sum([line.cajasValidadas, lot.cajasServidas]),
  };
}

/** The line without the lot in that place, and without what was taken of it. */
export function withoutLot(line: PedidoCentralLinea, place: number): PedidoCentralLinea {
  const { unidServidas = 0, cajasServidas = 0 } = line.lotes?.[place] ?? {};
  return {
    ...line,
    lotes: line.lotes?.filter((_, at) => at !== place),
    unidValidadas: sum([line.unidValidadas, -unidServidas]),
    cajasValidadas: sum([line.cajasValidadas, -cajasServidas]),
  };
}
