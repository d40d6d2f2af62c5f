import { isGiven, numberOrZero, roundTo, sum } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { controlsLots, isOver } from '../order/line-rules';
import { lineFrom, ReceivedLine } from '../order/order-lines';
import { ArticuloAsociado, LotePack, PedidoCentralLinea } from '../pedido-venta';
import { BOX, NO_LOT, NO_LOT_RECORD, NOT_IN_STOCK, tooMany } from './words';

/** What a code stands for, and what is in stock of its lot. */
export interface PiezaLeida {
  articulo?: Numeric;
  /** "" when the code names none. */
  lote?: string | null;
  idRegistroLote?: Numeric;
  /** Kilograms. */
  peso?: Numeric;
  /** Units, where the code itself says how many. */
  cantidad?: Numeric;
  unidades_caja?: Numeric;
  unidades_en_stock?: Numeric;
}

const orderedOf = ({ unidPedidas }: ArticuloAsociado): number => numberOrZero(unidPedidas);
export const servedOf = ({ unidServidas }: ArticuloAsociado): number => numberOrZero(unidServidas);
export const missingOf = (article: ArticuloAsociado): number =>
  roundTo(orderedOf(article) - servedOf(article), 3);

export const todoEstaServido = (article: ArticuloAsociado): boolean => missingOf(article) === 0;

/** Nobody has to know its lots: one tap says that all of it is in the crate. */
export const allowCheck = ({ data }: ArticuloAsociado): boolean => !controlsLots(data);

/** The server has them under a name of their own. */
export const unitsOf = ({ unidServidas, unidades }: LotePack): number =>
  numberOrZero(unidServidas ?? unidades);

/** All of it is served without a code, or again as much as before that was said. */
export function toggleCheck({ unidAntes, ...article }: ArticuloAsociado): ArticuloAsociado {
  if (!todoEstaServido(article)) {
    return { ...article, unidServidas: orderedOf(article), unidAntes: servedOf(article) };
  }
  if (unidAntes !== undefined) return { ...article, unidServidas: unidAntes };
  const read = sum((article.lotes ?? []).map(unitsOf));
  return { ...article, unidServidas: read, ...(read !== servedOf(article) && { quitado: true }) };
}

/** The pack with what was read in the crate. Throws why it can't be: `notInPack` where nothing is made of it. */
export function findIngredientInList(
  articles: readonly ArticuloAsociado[],
  piece: PiezaLeida,
  notInPack: string,
): ArticuloAsociado[] {
  const units = unitsIn(piece);
  if (!piece.lote) throw new Error(NO_LOT);
  if (!isGiven(piece.idRegistroLote) || Number(piece.idRegistroLote) === 0) throw new Error(NO_LOT_RECORD);

  const same = articles.filter(({ articulo }) => String(articulo) === String(piece.articulo));
  const article = same.find((one) => hasRoom(one, units)) ?? same[0];
  const sign = article ? signOf(article) : 1;
  if (sign > 0 && !isInStock(articles, piece, units)) throw new Error(NOT_IN_STOCK);
  if (!article) throw new Error(`${notInPack}. Lote: ${piece.lote}`);
  if (!hasRoom(article, units)) throw new Error(tooMany(servedOf(article), units, orderedOf(article)));

  const added = withPiece(article, piece, sign * units, sign * numberOrZero(piece.peso));
  return articles.map((one) => (one === article ? added : one));
}

function unitsIn({ cantidad, unidades_caja }: PiezaLeida): number {
  if (isGiven(cantidad) && !Number.isNaN(Number(cantidad))) return Number(cantidad);
  if (Number(unidades_caja) > 1) throw new Error(BOX);
  return 1;
}

/** -1 for goods that come back, which are counted below 0. */
const signOf = (article: ArticuloAsociado): 1 | -1 => (orderedOf(article) < 0 ? -1 : 1);

const hasRoom = (article: ArticuloAsociado, units: number): boolean =>
  !isOver(servedOf(article), signOf(article) * units, orderedOf(article));

/** The stock is down by what the server knows of; what was read since comes on top. */
function isInStock(articles: readonly ArticuloAsociado[], piece: PiezaLeida, units: number): boolean {
  if (!isGiven(piece.unidades_en_stock)) return true;
  const lots = articles.flatMap(({ lotes }) => lotes ?? []).filter(isOfLot(piece));
  const taken = sum([...lots.map(({ unidSinEnviar }) => unidSinEnviar), units]);
  return taken <= numberOrZero(piece.unidades_en_stock);
}

const isOfLot =
  ({ idRegistroLote }: PiezaLeida) =>
  (lot: LotePack): boolean =>
    String(lot.idRegistroLote) === String(idRegistroLote);

function withPiece(
  article: ArticuloAsociado,
  piece: PiezaLeida,
  units: number,
  weight: number,
): ArticuloAsociado {
  const { articulo } = article;
  const { lote, idRegistroLote } = piece;
  const lotes = article.lotes ?? [];
  const known = lotes.find(isOfLot(piece));
  const lot: LotePack = known ?? {
    articulo: String(articulo),
    lote: lote ?? '',
    idRegistroLote,
    isNuevo: true,
  };
  const added = {
    ...lot,
    unidServidas: sum([unitsOf(lot), units]),
    unidSinEnviar: sum([lot.unidSinEnviar, units]),
    peso_vol: sum([lot.peso_vol, weight]),
  };
  return {
    ...article,
    unidServidas: sum([article.unidServidas, units]),
    lotes: known ? lotes.map((one) => (one === known ? added : one)) : [...lotes, added],
  };
}

/** Something was put into it, or taken out, that nobody has accepted yet: the server doesn't know of it. */
export const isPackBegun = ({ articulos_asociados }: PedidoCentralLinea): boolean =>
  !!articulos_asociados?.some(
    ({ unidAntes, quitado, lotes }) =>
      unidAntes !== undefined || quitado || lotes?.some(({ unidSinEnviar }) => unidSinEnviar),
  );

/** The server knows of all that was read. */
const recorded = (article: ArticuloAsociado): ArticuloAsociado => ({
  ...article,
  unidAntes: undefined,
  quitado: undefined,
  lotes: article.lotes?.map((lot) => ({ ...lot, unidSinEnviar: undefined })),
});

/** As the server takes it. */
export const toSend = (articles: readonly ArticuloAsociado[]): object[] =>
  articles.map(({ unidAntes, ...article }) => {
    const isTicked = unidAntes !== undefined;
    return {
      ...recorded(article),
      validado: isTicked || '',
      allowCheck: allowCheck(article),
      class: isTicked ? 'validado' : '',
    };
  });

/**
 * The line as the server has it now. Its place in the consolidate stays, and what only the device knows: a weight, and
 * what the article and its pack are where the answer leaves that out.
 */
export function withAnswer(held: PedidoCentralLinea, answer: ReceivedLine): PedidoCentralLinea {
  const articulos_asociados = answer.articulos_asociados?.length
    ? answer.articulos_asociados
    : held.articulos_asociados?.map(recorded);
  const datos_articulo = answer.datos_articulo ?? held.datos_articulo;
  const line = lineFrom({ ...held, ...answer, articulos_asociados, datos_articulo });
  const { ordlin, tipoDetalle, index, peso_vol } = held;
  const isWeightUnsent = !!held.sin_enviar && peso_vol !== 0 && line.peso_vol === 0;
  return {
    ...line,
    ordlin,
    tipoDetalle,
    index,
    sin_enviar: isWeightUnsent,
    peso_vol: isWeightUnsent ? peso_vol : line.peso_vol,
  };
}
