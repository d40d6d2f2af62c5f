import { formatQuantity } from '../../../domain/formats';
import { listOf } from '../../../domain/list';
import { isGiven, numberOrZero, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { Words } from '../../../models/texts';
import { controlsLots, isComplete, isOver, signOf } from '../order/line-rules';
import { LoteServido, PedidoCentralLinea, Tomado } from '../pedido-venta';
import { fewerUnits, lessWeight, STOCK_UNKNOWN } from './words';

/** What the server knows of a code that was read. */
export interface CodigoArticulo {
  cod_art?: Numeric;
  /** Where several articles share the code. */
  articulos?: { codigo: Numeric }[] | null;
  /** The lot in stock; none when the code names no lot. */
  idRegistroLote?: Numeric;
  lote?: string | null;
  /** In the package that the code is on. */
  unidades?: Numeric;
  /** Units that the label itself tells. */
  cantidad?: Numeric;
  /** Kilograms. */
  peso?: Numeric;
  unidades_en_stock?: Numeric;
  peso_en_stock?: Numeric;
}

/** Why a code picks nothing. */
export interface Refusal {
  why: Words;
  /** What it would have added. */
  added?: { amount: number; unit: 'BOXES' | 'UNITS' };
  line?: PedidoCentralLinea;
}

/** What a code adds to a line: below 0 where goods come back. */
interface Added {
  boxes: number;
  units: number;
  weight: number;
}

/**
 * The line of the code as it stands once its goods have been taken. Of several with the article, the first one that
 * has room for them takes them.
 */
export function readInto(
  lines: readonly PedidoCentralLinea[],
  code: CodigoArticulo,
  checksStock: boolean,
): PedidoCentralLinea | Refusal {
  const sharing = listOf<{ codigo: Numeric }>(code.articulos).map(({ codigo }) => codigo);
  const articles = (sharing.length ? sharing : [code.cod_art]).map(String);
  const found = lines.filter(({ articulo }) => articles.includes(articulo));
  const open = found.filter((line) => !isComplete(line));
  const line = open.find((one) => !overQuantity(one, addedBy(code, one))) ?? open[0];
  if (!found[0]) return { why: 'E:BARCODE_NOT_FOUND_IN_ORDER' };
  if (!line) return { why: 'ALL_LINES_VALIDATED', line: found[0] };

  const added = addedBy(code, line);
  const refusal =
    overQuantity(line, added) ?? (checksStock ? shortOfStock(found, line, code, added) : undefined);
  return refusal ? { ...refusal, line } : take(line, code, added);
}

function addedBy(code: CodigoArticulo, line: PedidoCentralLinea): Added {
  const sign = signOf(line);
  const boxes = boxesOf(code, line);
  const units = boxes ? 0 : Math.max(0, numberOrZero(code.cantidad)) || 1;
  return { boxes: sign * boxes, units: sign * units, weight: sign * numberOrZero(code.peso) };
}

/** Where boxes are asked for, a quantity that fills them stands for these. */
function boxesOf({ cantidad, unidades }: CodigoArticulo, line: PedidoCentralLinea): number {
  const quantity = numberOrZero(cantidad);
  if (quantity <= 0) return numberOrZero(unidades) > 1 ? 1 : 0;
  const boxes = quantity / line.unid_caja;
  return line.cajasPedidasServidas && Number.isInteger(boxes) ? boxes : 0;
}

function overQuantity(line: PedidoCentralLinea, { boxes, units }: Added): Refusal | undefined {
  const sign = signOf(line);
  if (boxes && isOver(line.cajasValidadas, boxes, line.cajasPedidasServidas, sign))
    return { why: 'E:OVER_QTY', added: { amount: boxes, unit: 'BOXES' } };
  if (units && isOver(line.unidValidadas, units, line.unidPedidasServidas, sign))
    return { why: 'E:OVER_QTY', added: { amount: units, unit: 'UNITS' } };
  return undefined;
}

/**
 * The lot has less in stock than would be picked of it since the order was saved: the stock is down by what was picked
 * before. What comes back lies in no stock yet.
 */
function shortOfStock(
  sameArticle: readonly PedidoCentralLinea[],
  line: PedidoCentralLinea,
  code: CodigoArticulo,
  { boxes, units, weight }: Added,
): Refusal | undefined {
  if (!lotId(code) || signOf(line) < 0) return undefined;
  const { unidades_en_stock, peso_en_stock } = code;
  if (!isGiven(unidades_en_stock) && !isGiven(peso_en_stock)) return { why: STOCK_UNKNOWN };

  const picked = sameArticle.flatMap(({ lotes = [] }) => lotes.filter(isLotOf(code)).map(withoutSaved));
  const boxSize = line.unid_caja || numberOrZero(code.unidades) || 1;
  const allBoxes = sum([boxes, ...picked.map(({ cajasServidas }) => cajasServidas)]);
  const allUnits = sum([allBoxes * boxSize, units, ...picked.map(({ unidServidas }) => unidServidas)]);
  const allWeight = sum([weight, ...picked.map(({ peso_vol }) => peso_vol)]);
  const lacks = (stock: Numeric, wanted: number) => isGiven(stock) && isOver(0, wanted, Number(stock), 1);
  const lacksUnits = lacks(unidades_en_stock, allUnits);
  const lacksWeight = lacks(peso_en_stock, allWeight);
  if (lacksUnits && lacksWeight) {
    const amounts = {
      unidades_en_stock: formatQuantity(unidades_en_stock),
      unidades_validar: formatQuantity(allUnits),
      peso_en_stock: formatQuantity(peso_en_stock),
      peso_validar: formatQuantity(allWeight),
    };
    return { why: ['A:LESS_UNITS_AND_WEIGHT_IN_STOCK_THAN_VALIDATED', amounts] };
  }
  if (lacksUnits) return { why: fewerUnits(Number(unidades_en_stock), allUnits) };
  return lacksWeight ? { why: lessWeight(Number(peso_en_stock), allWeight) } : undefined;
}

const withoutSaved = ({ guardado, cajasServidas, unidServidas, peso_vol }: LoteServido): Tomado => ({
  cajasServidas: cajasServidas - (guardado?.cajasServidas ?? 0),
  unidServidas: unidServidas - (guardado?.unidServidas ?? 0),
  peso_vol: peso_vol - (guardado?.peso_vol ?? 0),
});

function take(line: PedidoCentralLinea, code: CodigoArticulo, added: Added): PedidoCentralLinea {
  const picked = {
    ...line,
    cajasValidadas: sum([line.cajasValidadas, added.boxes]),
    unidValidadas: sum([line.unidValidadas, added.units]),
  };
  const { lotes = [] } = line;
  const at = lotes.findIndex(isLotOf(code));
  if (at < 0 && !controlsLots(line.datos_articulo)) {
    return { ...picked, peso_vol: sum([line.peso_vol, added.weight]) };
  }
  const { idRegistroLote, lote } = code;
  const lot = lotes[at] ?? {
    num_lote: -1,
    idRegistroLote,
    lote,
    cajasServidas: 0,
    unidServidas: 0,
    peso_vol: 0,
  };
  const more = {
    ...lot,
    cajasServidas: sum([lot.cajasServidas, added.boxes]),
    unidServidas: sum([lot.unidServidas, added.units]),
    peso_vol: sum([lot.peso_vol, added.weight]),
  };
  return { ...picked, lotes: at < 0 ? [...lotes, more] : lotes.map((one) => (one === lot ? more : one)) };
}

/** A code without a lot of the stock belongs to what was taken without one. */
const isLotOf = (code: CodigoArticulo) => (lot: LoteServido) =>
  lotId(lot) === lotId(code) && (!!lotId(code) || (lot.lote ?? '') === (code.lote ?? ''));

/** "" for none, which the server also writes as 0. */
const lotId = ({ idRegistroLote }: { idRegistroLote?: Numeric }): string =>
  numberOrZero(idRegistroLote) ? String(idRegistroLote) : '';
