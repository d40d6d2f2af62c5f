/*
 * Joins the lines of an article with the records of a production by their code, then adds the
 * resulting rows up to totals.
 */
import { sum } from '../../../../../domain/rounding';
import {
  LineaSubproducto,
  ProduccionSubproducto,
  SubproductoProducido,
} from '../../../../../models/produccion';

/** What an article gives besides, with what a production of it has given so far. */
export const producedSubproducts = (
  lines: readonly LineaSubproducto[],
  recorded: readonly ProduccionSubproducto[],
): SubproductoProducido[] =>
  lines.map(({ art_asociado, articulo }) => {
    // Codes match by strict equality. A line without a record keeps its row with 0, and a record
    // without a line is left out.
    const own = recorded.filter((record) => record.art_asociado === art_asociado);
    return {
      art_asociado,
      articulo: articulo ?? { codigo: art_asociado },
      cantidad: sum(own.map(({ unidRestadas }) => unidRestadas)),
      cantidad_teorica_por_peso: sum(own.map(({ pesoVolRestado }) => pesoVolRestado)),
    };
  });

export const subproductTotals = (rows: readonly SubproductoProducido[]) => ({
  peso: sum(rows.map(({ cantidad_teorica_por_peso }) => cantidad_teorica_por_peso)),
  etiquetas: sum(rows.map(({ cantidad }) => cantidad)),
});
