import { roundTo, sum } from '../../../domain/rounding';
import { DatosArticulo, LoteServido, PedidoCentralLinea } from '../pedido-venta';

export const nameOf = ({ datos_articulo, articulo }: PedidoCentralLinea): string =>
  datos_articulo?.nombre ?? articulo;

/** With the code of its article. */
export const titleOf = ({ datos_articulo, articulo }: PedidoCentralLinea): string =>
  `${datos_articulo?.nombre ?? ''} (${articulo})`;

/** Amounts are compared as people see them: at three decimals. */
export const isSameAmount = (a: number, b: number): boolean => roundTo(a - b, 3) === 0;

/** As much as was asked for has been picked. */
export const isComplete = (line: PedidoCentralLinea): boolean =>
  isSameAmount(line.unidValidadas, line.unidPedidasServidas) &&
  isSameAmount(line.cajasValidadas, line.cajasPedidasServidas);

export const withAllPicked = (line: PedidoCentralLinea): PedidoCentralLinea => ({
  ...line,
  unidValidadas: line.unidPedidasServidas,
  cajasValidadas: line.cajasPedidasServidas,
});

/** -1 for goods that come back, which are counted below 0. */
export const signOf = (line: PedidoCentralLinea): 1 | -1 =>
  line.unidPedidasServidas < 0 || line.cajasPedidasServidas < 0 ? -1 : 1;

/** Whether `added` would take what was picked beyond what is asked for. */
export const isOver = (picked: number, added: number, wanted: number, sign = wanted < 0 ? -1 : 1): boolean =>
  sign * roundTo(picked + added - wanted, 3) > 0;

/** Something is still to be picked for it. */
export const isShort = (line: PedidoCentralLinea): boolean => {
  const isMissing = (picked: number, wanted: number) => signOf(line) * roundTo(wanted - picked, 3) > 0;
  return (
    isMissing(line.unidValidadas, line.unidPedidasServidas) ||
    isMissing(line.cajasValidadas, line.cajasPedidasServidas)
  );
};

/** Something was taken for it. */
export const isPicked = (line: PedidoCentralLinea): boolean =>
  line.unidValidadas !== 0 || line.cajasValidadas !== 0;

export const controlsLots = (article: DatosArticulo | undefined): boolean => article?.controlar_lotes === 'S';

/** It is sold by weight. */
export const isWeighed = (article: DatosArticulo | undefined): boolean =>
  ['S', 'C'].includes(article?.art_peso_venta ?? '');

/** It is weighed as a whole, on a scale. */
export const showScale = (article: DatosArticulo | undefined): boolean =>
  isWeighed(article) && !controlsLots(article);

/** Where a weighed piece counts: as a unit, or as a box where only boxes are asked for. */
export const countedIn = (line: PedidoCentralLinea): 'unidValidadas' | 'cajasValidadas' =>
  line.cajasPedidasServidas && !line.unidPedidasServidas ? 'cajasValidadas' : 'unidValidadas';

/** One tap can say that all of it was picked: there are no lots to name, in a pack neither, and nothing to weigh. */
export const allowMatchQuantities = ({ datos_articulo, articulos_asociados }: PedidoCentralLinea): boolean =>
  !isWeighed(datos_articulo) &&
  !controlsLots(datos_articulo) &&
  !articulos_asociados?.some(({ data }) => controlsLots(data));

/** A pack is made of other articles. */
export const isPack = (article: DatosArticulo | undefined): boolean => article?.tipo_combinado === 'T';

export const weightOfLots = (lots: readonly LoteServido[] = []): number =>
  sum(lots.map(({ peso_vol }) => peso_vol));

/** What it weighs in all, those lots included that have a weight of their own. */
export const weightOf = (line: PedidoCentralLinea): number => weightOfLots(line.lotes) || line.peso_vol;

/** Something was picked that is sold by weight, and nobody has weighed it. */
export const lacksWeight = (line: PedidoCentralLinea): boolean =>
  isPicked(line) && isWeighed(line.datos_articulo) && weightOf(line) === 0;

/** Nothing more is to be done with it. */
export const isDone = (line: PedidoCentralLinea): boolean => isComplete(line) && !lacksWeight(line);
