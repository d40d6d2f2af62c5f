import { numberOrZero, roundTo } from '../../../../../domain/rounding';
import { EscandalloProduccion } from '../../../../../models/escandallo';
import { Numeric } from '../../../../../models/numeric';
import { LineaMateriaPrima, ProduccionMateriaPrima } from '../../../../../models/produccion';
import { hasSuppliersLots } from '../../../ingredients/recipe-line';

/** An ingredient of a production, with its quantities in the unit in which people read them. */
export type LineaEscandallo = LineaMateriaPrima & {
  cantidad_neta_teorica_por_peso_formateada: number;
  merma_formateada: number;
  cantidad_teorica_por_peso_formateada: number;
  cantidad_restada_formateada: number;
};

/** How many of the unit that people read make one of the stock's, and how many decimals it has. */
const SHOWN: Record<string, [factor: number, decimals: number]> = {
  P: [1000, 0],
  UP: [1000, 0],
  UV: [100, 0],
};

/** A quantity as people read it; on the way it may `multiply` one of the stock, or `divide` into one. */
export function formatearPorTipoCantidad(
  value: Numeric,
  kind: string | undefined,
  conversion?: 'multiply' | 'divide',
): number {
  const [factor, decimals] = SHOWN[kind ?? ''] ?? [1, 2];
  const quantity = numberOrZero(value);
  if (conversion === 'divide') return roundTo(quantity / factor, 4);
  return roundTo(conversion === 'multiply' ? quantity * factor : quantity, decimals);
}

/** The lines of a recipe with what the production has taken; `units` is what somebody stated that came out. */
export const recipeLines = (
  recipe: readonly EscandalloProduccion[],
  taken: readonly ProduccionMateriaPrima[] = [],
  units = 0,
): LineaEscandallo[] =>
  recipe.map((recipeLine) => {
    const line = addMateriaPrima(recipeLine, taken);
    const shown = (quantity: Numeric) => formatearPorTipoCantidad(quantity, line.tipo_cantidad);
    const cantidad_restada = deducted(line);
    return {
      ...line,
      cantidad_restada,
      cantidad_neta_teorica_por_peso_formateada: shown(
        units
          ? numberOrZero(line.cantidad_neta_teorica_por_unid) * units
          : line.cantidad_neta_teorica_por_peso,
      ),
      merma_formateada: shown(line.merma),
      cantidad_teorica_por_peso_formateada: shown(line.cantidad_teorica_por_peso),
      cantidad_restada_formateada: formatearPorTipoCantidad(cantidad_restada, line.tipo_cantidad, 'multiply'),
    };
  });

/** The recipe has the last word, but the record keeps the names under which its lots are changed. */
function addMateriaPrima(
  line: EscandalloProduccion,
  taken: readonly ProduccionMateriaPrima[],
): LineaMateriaPrima {
  const record = taken.find(({ articulo }) => articulo === line.codigo);
  if (!record) return line;
  const { empresa, restaurante, num_prod, num_lin, articulo, articulo_produccion, lotes } = record;
  const names = { empresa, restaurante, num_prod, num_lin, articulo, articulo_produccion };
  return { ...record, ...line, ...names, lotes };
}

/** Somebody has typed what was taken. */
export const isManual = ({ cantidad_materia_prima_manual: manual }: LineaMateriaPrima): boolean =>
  !!manual && manual !== '0';

/** As long as nothing has been taken, what the recipe takes. */
function deducted(line: LineaMateriaPrima): Numeric {
  if (numberOrZero(line.cantidad_restada) || isManual(line)) return line.cantidad_restada;
  return line.tipo_cantidad === 'SU' ? line.cantidad_teorica_por_peso : line.cantidad_total_restar;
}

/** The line as the server keeps it: in the units of the stock. */
export const materiaPrimaBody = (line: LineaEscandallo): LineaEscandallo => {
  const stored = (quantity: Numeric) => formatearPorTipoCantidad(quantity, line.tipo_cantidad, 'divide');
  return {
    ...line,
    cantidad_teorica: stored(line.cantidad_teorica),
    cantidad_merma_teorica: stored(line.cantidad_merma_teorica),
    cantidad_merma_real: stored(line.cantidad_merma_real),
  };
};

export const hasMateriaPrima = (line: LineaEscandallo): boolean => line.articulo_produccion !== undefined;

/** Whether people may correct what was taken of the ingredient. */
export const isEditable = (line: LineaEscandallo): boolean =>
  !hasSuppliersLots(line) && !!line.mostrar_peso && !!line.lotes;
