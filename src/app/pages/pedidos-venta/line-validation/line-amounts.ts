import { TextKey } from '../../../models/texts';
import { controlsLots, isComplete, isPack, isPicked, isWeighed, withAllPicked } from '../order/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

/** Boxes or units: where a line tells how many, and what its fields are called. */
interface Quantity {
  unit: 'BOXES' | 'UNITS';
  label: TextKey;
  picked: 'cajasValidadas' | 'unidValidadas';
  wanted: 'cajasPedidasServidas' | 'unidPedidasServidas';
  ordered: 'cajasPedidas' | 'unidPedidas';
  /** The same of what is taken of a lot. */
  ofLot: { name: LotAmount; label: TextKey };
}
/** What is typed of a line, and of what is taken of a lot. */
export type TypedAmount = Quantity['picked'] | 'peso_vol';
type LotAmount = 'cajasServidas' | 'unidServidas' | 'peso_vol';

const BOXES: Quantity = {
  unit: 'BOXES',
  label: 'VALIDATED_BOXES',
  picked: 'cajasValidadas',
  wanted: 'cajasPedidasServidas',
  ordered: 'cajasPedidas',
  ofLot: { name: 'cajasServidas', label: 'VALIDATED_BOXES' },
};
const UNITS: Quantity = {
  unit: 'UNITS',
  label: 'VALIDATED_UNITS',
  picked: 'unidValidadas',
  wanted: 'unidPedidasServidas',
  ordered: 'unidPedidas',
  ofLot: { name: 'unidServidas', label: 'UNID_VALIDADAS' },
};
export const OF_LOTS = [BOXES.ofLot, UNITS.ofLot];

/** It is sold by the kilogram. */
export const isByKilo = (line: PedidoCentralLinea): boolean => line.tipo_venta_central === 'K';

/** Those in which something was ordered, to pick or picked; units where nothing was. */
export function quantitiesOf(
  line: PedidoCentralLinea,
  ...fields: ('picked' | 'wanted' | 'ordered')[]
): Quantity[] {
  const some = [BOXES, UNITS].filter((quantity) => fields.some((field) => line[quantity[field]]));
  return some.length ? some : [UNITS];
}

/** Those that people type; the amounts of a pack come from its articles, those of lots from them. */
export function typedQuantitiesOf(line: PedidoCentralLinea): Quantity[] {
  const article = line.datos_articulo;
  if (isPack(article) || controlsLots(article)) return [];
  if (!isByKilo(line)) return [BOXES, UNITS];
  return line.controlar_lotes === 'N' ? [] : [UNITS];
}

/** The server chooses the lots, and how much of each, once the line has been accepted. */
export const assignsLots = ({ datos_articulo }: PedidoCentralLinea): boolean =>
  controlsLots(datos_articulo) && datos_articulo?.asignar_lote_actualizar_pedidos === 'S';

/** It is weighed as a whole, not lot by lot. */
export function isWeighedAsWhole(line: PedidoCentralLinea): boolean {
  const article = line.datos_articulo;
  if (!isWeighed(article) || isPack(article)) return false;
  return !controlsLots(article) || (assignsLots(line) && !line.lotes?.length);
}

/**
 * The line with what somebody has typed. Where that is its weight alone, nobody says how many pieces it is: all that are
 * asked for, unless some were counted.
 */
export function withAmount(line: PedidoCentralLinea, name: TypedAmount, amount: number): PedidoCentralLinea {
  const typed = { ...line, [name]: amount };
  if (typedQuantitiesOf(line).length || controlsLots(line.datos_articulo)) return typed;
  if (amount && !isPicked(line)) return withAllPicked(typed);
  return !amount && isComplete(line) ? { ...typed, unidValidadas: 0, cajasValidadas: 0 } : typed;
}
