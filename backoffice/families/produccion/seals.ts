/*
 * Follows sealed pieces from the production that gave them into the selection production that
 * takes them. Reading a seal finds its source piece, records a detail in the selection production,
 * and then works out the raw material again from the details that stand. Annulling such a detail
 * goes the same way, so in both cases the detail has to be recorded before the raw material is
 * counted. What links the two sides is the seal: codigo_precinto on the piece given,
 * codigo_precinto_seleccion on the piece taken.
 */
import type { Family } from '../../api/family.ts';
import { refuseMissing } from '../../api/refusal.ts';
import type { Produccion, ProduccionDetalle } from '../../data/production-records.ts';
import { ingredient, takenPiece } from '../../data/taken-lots.ts';
import { kilos } from '../../goods/amounts.ts';
import { changeRawMaterial, refuseTakenSeal } from '../../goods/raw-material.ts';
import { nextDetail, pieceLabel, recordDetail } from './details.ts';
import { findProduction, PRODUCTION, PRODUCTION_KEY, refuseEnded } from './lookup.ts';

interface SealReading {
  imprimir_etiqueta?: boolean;
  idImpresora?: string | number;
  peso?: number;
  actualiza_peso_precinto?: boolean;
  num_det_actualizar?: string | number;
}

/** Pieces that left a production with a seal, and the selection productions that take them. */
export const productionSeals: Family = (api, data) => {
  // Looks through every production of the article, not just those of one restaurant, and passes
  // over annulled pieces. Callers that need a single piece take the first, in the order in which
  // productions and their details are stored.
  const sealedPieces = (articulo: string, seal: string) =>
    data.productions
      .filter((production) => production.articulo === articulo)
      .flatMap((production) =>
        production.detalles
          .filter(({ codigo_precinto, anulada }) => codigo_precinto === seal && anulada !== 'S')
          .map((piece) => ({ piece, origin: origin(production) })),
      );

  // The lot is found by article and lot code together. Where none is registered, its number is '0'
  // and the rest of the origin is still given.
  const origin = ({ articulo, lote, num_prod, num_lin }: Produccion) => ({
    produccion_clave: `${num_prod}_${num_lin}`,
    produccion_lote: lote,
    produccion_idRegistroLote:
      data.lots.find((lot) => lot.articulo === articulo && lot.lote === lote)?.idRegistro ?? '0',
  });

  // The first recipe line marked with lleva_precinto names the raw material. A recipe without such
  // a line refuses the request, so selection works just for articles that have one.
  const sealedIngredient = ({ articulo }: Produccion) =>
    data.recipes.find((line) => line.articulo === articulo && line.lleva_precinto === 'S')?.art_asociado ??
    refuseMissing('Escandallo');

  /** A piece of a selection production with the sealed one that it was. */
  const asSelected = (production: Produccion, piece: ProduccionDetalle) => {
    const { empresa, restaurante, num_prod, num_lin, articulo } = production;
    const raw = sealedIngredient(production);
    // If no live source piece is left, source is undefined and its spread adds nothing: the
    // selected piece is still answered, without the fields of its origin.
    const [source] = sealedPieces(raw, piece.codigo_precinto_seleccion);
    const key = { empresa, restaurante, num_prod, num_lin };
    return {
      ...key,
      ...piece,
      ...source?.origin,
      objMateriaPrimaLote: { ...key, articulo: raw, articulo_produccion: articulo },
    };
  };

  api.get(`${PRODUCTION}/Detalle/precinto/:empresa/:restaurante/:articulo/:precinto`, (c) =>
    c.json(
      sealedPieces(c.req.param('articulo'), c.req.param('precinto')).map(({ piece, origin }) => ({
        ...piece,
        ...origin,
      })),
    ),
  );

  api.get(`${PRODUCTION}/Detalle/seleccion${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const pieces = production.detalles.filter(({ codigo_precinto_seleccion: seal }) => seal);
    return c.json(pieces.map((piece) => asSelected(production, piece)));
  });

  api.post(`${PRODUCTION}/Detalle/precinto${PRODUCTION_KEY}/:articulo/:precinto`, (c) => {
    const { precinto: seal, ...key } = c.req.param();
    const production = findProduction(data, key);
    refuseEnded(production);
    const reading = c.get('body') as SealReading;
    // A seal that was read before leads to its live detail, so reading it again changes that
    // detail and adds no second one. When a weight is corrected, the detail number has to match as
    // well.
    const known = production.detalles.find(
      (one) =>
        one.codigo_precinto_seleccion === seal &&
        one.anulada !== 'S' &&
        (!reading.actualiza_peso_precinto || one.num_det === String(reading.num_det_actualizar)),
    );
    const [source] = sealedPieces(sealedIngredient(production), seal);
    // An unknown seal, or a correction for a detail that is not there, is answered with an empty
    // list and leaves the production as it was.
    if (!source || (reading.actualiza_peso_precinto && !known)) return c.json([]);
    refuseTakenSeal(data, production, seal);

    // A new detail starts with the weight of its source piece, and a known one keeps its own
    // number and weight. A correction goes over either: a piece of 2.5 corrected to 2.3 is
    // recorded with 2.3.
    const piece = {
      ...(known ?? nextDetail(production, { peso: source.piece.peso, codigo_precinto_seleccion: seal })),
      ...(reading.actualiza_peso_precinto && { peso: kilos(reading.peso ?? 0) }),
    };
    const labels = reading.imprimir_etiqueta ? pieceLabel(data, production, piece, reading.idImpresora) : [];
    recordDetail(data, production, piece, labels.length);
    // This reads production.detalles, so it has to come after the piece has been recorded.
    takePieces(production);
    return c.json([{ ...asSelected(production, piece), impresiones_ip: labels }]);
  });

  api.delete(`${PRODUCTION}/Detalle/seleccion${PRODUCTION_KEY}/:num_det/:articulo/:precinto`, (c) => {
    const { num_det, precinto, ...key } = c.req.param();
    const production = findProduction(data, key);
    refuseEnded(production);
    const piece =
      production.detalles.find(
        (one) => one.num_det === num_det && one.codigo_precinto_seleccion === precinto,
      ) ?? refuseMissing('ProduccionDetalle');
    // The detail is marked on a copy and recorded, not taken out of the list. takePieces then
    // leaves it out by that mark.
    recordDetail(data, production, { ...piece, anulada: 'S' });
    takePieces(production);
    return c.json({ ok: true });
  });

  /** The raw material of a selection production is what its pieces weigh. */
  const takePieces = (production: Produccion) => {
    const raw = sealedIngredient(production);
    const pieces = production.detalles
      .filter(({ codigo_precinto_seleccion: seal, anulada }) => seal && anulada !== 'S')
      .map((piece) => asSelected(production, piece))
      .map((piece) =>
        takenPiece({ ...piece, precinto: piece.codigo_precinto_seleccion, units: piece.unidades }),
      );
    // The entry for the sealed ingredient is replaced whole, so nothing is added twice however
    // often this runs, and other ingredients stay as they were. When the last piece is annulled,
    // the entry is built from an empty list.
    changeRawMaterial(data, production, (before) => [
      ...before.filter(({ articulo }) => articulo !== raw),
      ingredient(raw, pieces),
    ]);
  };
};
