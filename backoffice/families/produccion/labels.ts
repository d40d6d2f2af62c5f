/*
 * One GET route voids a single label per call. It goes through the productions of the lot, looking
 * in each first at its own pieces and then at those of its subproducts, and stops at the first
 * hit. The changed piece is handed to the recorder for its kind, and a search without a hit ends
 * in a 404.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { isSame, type ProduccionDetalle } from '../../data/production-records.ts';
import { kilos } from '../../goods/amounts.ts';
import { ofLabel, recordDetail } from './details.ts';
import { findArticle, isLive, PRODUCTION } from './lookup.ts';
import { recordSubproductDetails } from './subproducts.ts';

/** Takes back a label by what is written on it: its article, its lot and, where it was weighed, its kilograms. */
export const productionLabels: Family = (api, data) => {
  api.get(`${PRODUCTION}/anular/:empresa/:restaurante/:articulo/:lote/:peso?`, (c) => {
    const { empresa, restaurante, articulo, lote, peso } = c.req.param();
    // Weights are compared for one label, in whole grams; without a weight, or with 0, the article
    // decides. Voided pieces do not match, so a repeated call moves on to another label.
    const isNamed = (piece: ProduccionDetalle) =>
      piece.articulo === articulo &&
      piece.detalle_fake !== 'S' &&
      isLive(piece) &&
      (!Number(peso) || grams(ofLabel(piece).peso) === grams(peso));

    const productions = data.productions.filter(
      (one) =>
        one.empresa === empresa &&
        one.restaurante === restaurante &&
        [one.lote, one.lote_formateado].includes(lote),
    );
    for (const production of productions) {
      const piece = production.detalles.findLast(isNamed);
      if (piece) {
        recordDetail(data, production, withoutLabel(piece));
        return c.json({ ok: true });
      }
      for (const subproduct of data.producedSubproducts.filter((one) => isSame(one, production))) {
        const part = subproduct.detalles.findLast(isNamed);
        if (!part) continue;
        // Builds a new list in which just the matched piece, found by identity, is replaced.
        const rest = subproduct.detalles.map((one) =>
          one === part ? { ...one, ...withoutLabel(part) } : one,
        );
        recordSubproductDetails(data, production, subproduct, rest);
        return c.json({ ok: true });
      }
    }
    const weight = Number(peso) ? ` y ${peso} kg` : '';
    const { desc_corta } = findArticle(data, articulo);
    return refuse(404, `No hay ninguna etiqueta de ${desc_corta} con el lote ${lote}${weight}`);
  });
};

/**
 * Rounding absorbs floating-point error: 1.005 * 1000 falls just under 1005 and still gives 1005.
 */
const grams = (weight: string | undefined) => Math.round(Number(weight) * 1000);

/**
 * The last label voids the piece and leaves its weight on it. Otherwise one label's share is taken
 * off: 3 labels with 7.5 kg and 3 units, at 2.5 kg and 1 unit a label, become 2 labels with 5 kg
 * and 2 units.
 */
function withoutLabel(piece: ProduccionDetalle): ProduccionDetalle {
  const labels = Number(piece.cantidad_etiquetas_imprimir);
  if (labels <= 1) return { ...piece, anulada: 'S' };
  const label = ofLabel(piece);
  return {
    ...piece,
    peso: kilos(Number(piece.peso) - Number(label.peso)),
    unidades: String(Number(piece.unidades) - Number(label.unidades)),
    cantidad_etiquetas_imprimir: String(labels - 1),
  };
}
