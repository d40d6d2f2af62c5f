import { numberOrZero } from '../../../../../domain/rounding';
import { Produccion, ProduccionMateriaPrima } from '../../../../../models/produccion';
import { isTipoPeso } from '../../../ingredients/recipe-line';
import { formatearPorTipoCantidad, LineaEscandallo } from './recipe-lines';

// Some articles take as much raw material as comes out: its weight is not asked but follows from the product's.

export const isByWeight = ({ tipo_cantidad }: LineaEscandallo): boolean => isTipoPeso(tipo_cantidad);

export const hasLots = (line: LineaEscandallo): line is LineaEscandallo & ProduccionMateriaPrima =>
  !!line.lotes?.length;

export const lacksLots = (line: LineaEscandallo): boolean => isByWeight(line) && !hasLots(line);

/** It takes a recipe with one ingredient by weight. What has begun so goes on as long as there is any. */
export function takesProducedWeight(
  { articulo }: Produccion,
  lines: readonly LineaEscandallo[],
  before: boolean,
): boolean {
  const count = lines.filter(isByWeight).length;
  const isWanted = articulo.finalizar_produccion_peso_materia_prima_igual_produccion === 'S';
  return before ? count > 0 : isWanted && count === 1;
}

/** The lines with the weight of the production in those that go by weight, all of it in their first lot. */
export function withProducedWeight(
  { peso, unidades }: Produccion,
  lines: readonly LineaEscandallo[],
): LineaEscandallo[] {
  const weight = numberOrZero(peso);
  const units = numberOrZero(unidades);
  return lines.map((line) =>
    isByWeight(line)
      ? {
          ...line,
          cantidad_restada: weight,
          cantidad_restada_formateada: formatearPorTipoCantidad(weight, line.tipo_cantidad, 'multiply'),
          cantidad_unitaria_usada: units,
          unidRestadas: units,
          pesoVolRestado: weight,
          lotes: line.lotes?.map((lot, at) => ({
            ...lot,
            unidRestadas: at ? 0 : units,
            pesoVolRestado: at ? 0 : weight,
          })),
        }
      : line,
  );
}

/** What is probably wrong with the lots or the recipe. */
export function lotWarnings(lines: readonly LineaEscandallo[]): string[] {
  const byWeight = lines.filter(isByWeight);
  const warnings = byWeight.flatMap((line) => {
    const name = line.nombre ?? line.desc_corta ?? '';
    const count = line.lotes?.length ?? 0;
    if (!count) return [noLots(name)];
    return count > 1 ? [severalLots(name, count)] : [];
  });
  return byWeight.length > 1 ? [...warnings, SEVERAL_BY_WEIGHT] : warnings;
}

const noLots = (name: string) =>
  `No hay ningún lote del artículo ${name}. Es necesario que modifiques la materia prima de esta producción e ` +
  'introduzcas un lote (tiene que ser un único lote para la producción) de este producto.';

const severalLots = (name: string, count: number) =>
  `En esta producción hay ${count} lotes del artículo ${name}. Se asignará todo el peso al primer lote. Esto ` +
  'probablemente es un error. Deberías modificar la materia prima para dejar un único lote.';

const SEVERAL_BY_WEIGHT =
  'En el escandallo de este artículo hay más de un producto por peso y el artículo está configurado para usar como ' +
  'materia prima la misma cantidad de artículo producido. Esto probablemente es un error, consulta con tu responsable.';
