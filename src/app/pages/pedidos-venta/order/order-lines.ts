import { listOf } from '../../../domain/list';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import {
  ConsolidadoPreparacion,
  FilaConsolidado,
  LoteServido,
  PedidoCentral,
  PedidoCentralLinea,
} from '../pedido-venta';
import { isPicked, weightOfLots } from './line-rules';

/** As it comes from the server, or from what an earlier version of the app has kept: numbers may be texts, or missing. */
type Received<T> = { [Field in keyof T]?: T[Field] extends number ? Numeric : T[Field] };
export type ReceivedLine = Omit<Received<PedidoCentralLinea>, 'lotes'> & {
  lotes?: Received<LoteServido>[] | null;
};
export type ReceivedOrder = Omit<PedidoCentral, 'lineas'> & { lineas?: ReceivedLine[] | null };

/** Tells a line from all others of its order. */
export const lineKey = ({
  articulo,
  ordlin,
  tipoDetalle,
}: Pick<PedidoCentralLinea, 'articulo' | 'ordlin' | 'tipoDetalle'>): string =>
  [articulo, ordlin, tipoDetalle].join('/');

export function lineFrom(received: ReceivedLine): PedidoCentralLinea {
  const line = received as PedidoCentralLinea;
  const amounts = (names: readonly (keyof PedidoCentralLinea)[]) =>
    Object.fromEntries(names.map((name) => [name, numberOrZero(line[name] as Numeric)]));
  const lotes = Array.isArray(received.lotes) ? received.lotes.map(lotFrom) : undefined;
  return setCantidadesAServir({
    ...line,
    ...amounts(['unidPedidas', 'cajasPedidas', 'unidServidas', 'cajasServidas', 'unid_caja']),
    ...amounts(['unidValidadas', 'cajasValidadas']),
    // Once it was saved, the server has the weight of the lots as that of the line, too.
    peso_vol: weightOfLots(lotes) ? 0 : numberOrZero(line.peso_vol),
    articulo: String(line.articulo),
    lotes,
    articulos_asociados: listOf(received.articulos_asociados),
  });
}

function lotFrom(lot: Received<LoteServido>): LoteServido {
  const taken = {
    cajasServidas: numberOrZero(lot.cajasServidas),
    unidServidas: numberOrZero(lot.unidServidas),
    peso_vol: numberOrZero(lot.peso_vol),
  };
  const isNew = numberOrZero(lot.num_lote) < 0;
  return { guardado: isNew ? undefined : taken, ...lot, ...taken };
}

/** What is to be picked: the ordered amounts, or those that the back office lets have. */
function setCantidadesAServir(line: PedidoCentralLinea): PedidoCentralLinea {
  const isAsOrdered = line.mostrar_unidades_pedidas_en_validacion === 'S';
  return {
    ...line,
    cajasPedidasServidas: isAsOrdered ? line.cajasPedidas : line.cajasServidas,
    unidPedidasServidas: isAsOrdered ? line.unidPedidas : line.unidServidas,
  };
}

/** Lines as the server has them, with what was picked here and it doesn't know of. How much is asked for is its word. */
export function withPicked(
  lines: readonly PedidoCentralLinea[],
  picked: readonly PedidoCentralLinea[],
): PedidoCentralLinea[] {
  const here = new Map(picked.map((line) => [lineKey(line), line]));
  return lines.map((line) => {
    const { unidPedidasServidas, cajasPedidasServidas } = line;
    const own = here.get(lineKey(line));
    const isNew = own?.sin_enviar || (own && isPicked(own) && !isPicked(line));
    return isNew ? { ...own, unidPedidasServidas, cajasPedidasServidas } : line;
  });
}

/** The lines of a consolidate, in the order of its rows; those of the whole order by their shelves. */
export function filterOrderByConsolidate(
  lines: readonly PedidoCentralLinea[],
  { codigo, datos }: ConsolidadoPreparacion,
): PedidoCentralLinea[] {
  const byShelves = [...lines].sort((a, b) => numberOrZero(a.estanteria) - numberOrZero(b.estanteria));
  if (numberOrZero(codigo) === 0) return byShelves;
  const rows = (datos ?? []).filter((row): row is FilaConsolidado => !Array.isArray(row));
  const keys = new Set(lines.map(lineKey));
  return byShelves
    .flatMap((line) => {
      const index = rowOf(line, rows, keys);
      const row = rows[index];
      if (!row) return [];
      return { ...line, ...row, tipoDetalle: row.tipoDetalle_0, ordlin: row.ordlin_0, index };
    })
    .sort((a, b) => a.index - b.index);
}

/** A row of the same article and number is the line's, but for one that is another line's own. */
function rowOf(
  line: PedidoCentralLinea,
  rows: readonly FilaConsolidado[],
  keys: ReadonlySet<string>,
): number {
  const own = rows.findIndex((row) => keyOfRow(row) === lineKey(line));
  if (own >= 0) return own;
  return rows.findIndex(
    (row) =>
      String(row.articulo_0) === line.articulo &&
      String(row.ordlin_0) === String(line.ordlin) &&
      !keys.has(keyOfRow(row)),
  );
}

const keyOfRow = ({ articulo_0, ordlin_0, tipoDetalle_0 }: FilaConsolidado): string =>
  [articulo_0, ordlin_0, tipoDetalle_0].join('/');
