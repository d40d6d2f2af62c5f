/*
 * Records the weighings of a production and makes their labels. A weighing of the main article
 * becomes a numbered detail, and recordDetail keeps it and works out the weight and units of the
 * production again. Annulling goes through the same function with a mark on the detail, so the
 * totals follow from the details in both cases. Subproducts work differently: each weighing is
 * added to a running total and is not kept itself.
 */
import { kilos, sum } from '../amounts.ts';
import { day, time } from '../data/dates.ts';
import type { RestaurantGroup } from '../data/group.ts';
import { detail, type Produccion, type ProduccionDetalle } from '../data/production-records.ts';
import type { Family } from '../family.ts';
import { labelJobs } from '../label-jobs.ts';
import { lotCode } from '../lot-codes.ts';
import { refuseMissing } from '../refusal.ts';
import {
  findArticle,
  findProduction,
  isSame,
  PRODUCTION,
  PRODUCTION_KEY,
  type Code,
} from './productions-lookup.ts';

interface Weighing {
  unidades: number;
  peso: number;
  cantidad_etiquetas_imprimir?: number;
  estado_articulo?: Code;
  idImpresora?: Code;
  idEtiqueta?: Code;
  detalle_fake?: string;
  codigo_precinto?: string;
  print_label_precinto?: boolean;
}

/** What a production gives, weighing by weighing, with the labels for it. */
export const productionDetails: Family = (api, data) => {
  api.post(`${PRODUCTION}/Detalle${PRODUCTION_KEY}/:origen{[01]}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const weighing = c.get('body') as Weighing;
    const piece = nextDetail(production, {
      peso: kilos(weighing.peso),
      unidades: String(weighing.unidades),
      estado_articulo: String(weighing.estado_articulo || 0),
      detalle_fake: weighing.detalle_fake ?? 'N',
      codigo_precinto: weighing.codigo_precinto ?? '',
    });
    // Zero copies means that no label is made and the counter stays put. A weighing that may have
    // labels but names no number gets one.
    const copies = isLabelled(production, weighing) ? (weighing.cantidad_etiquetas_imprimir ?? 1) : 0;
    // The label is made once and repeated in the answer, so three copies give the same jobs three
    // times. It comes before the piece is recorded, so a missing label refuses the request with
    // nothing stored.
    const label = copies
      ? pieceLabel(data, production, piece, weighing.idImpresora, weighing.idEtiqueta)
      : [];
    recordDetail(production, piece, copies);
    return c.json({ ...piece, impresiones_ip: Array.from({ length: copies }, () => label).flat() });
  });

  api.delete(`${PRODUCTION}/Detalle/multiple${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const { body: details } = c.get('body') as { body: ProduccionDetalle[] };
    for (const { num_det } of details) {
      const piece =
        production.detalles.find((one) => one.num_det === num_det) ?? refuseMissing('ProduccionDetalle');
      // A copy with the mark goes in, and recordDetail merges it into the stored piece with the
      // same number. The piece stays in the list but no longer counts.
      recordDetail(production, { ...piece, anulada: 'S' });
    }
    return c.json({ ok: true });
  });

  api.post(`${PRODUCTION}/Subproducto/Detalle${PRODUCTION_KEY}/:origen{[01]}/:subproducto`, (c) => {
    const { subproducto, ...key } = c.req.param();
    const production = findProduction(data, key);
    const weighing = c.get('body') as Weighing;
    // The number '0' is enough here, because the piece serves the label and the answer and is not
    // stored.
    const piece = detail('0', subproducto, {
      peso: kilos(weighing.peso),
      unidades: String(weighing.unidades),
      fecha_creacion: `${day()} ${time()}`,
    });
    const labels = weighing.idImpresora ? pieceLabel(data, production, piece, weighing.idImpresora) : [];

    let total = data.producedSubproducts.find(
      (one) => isSame(one, production) && one.art_asociado === subproducto,
    );
    // The first weighing of a subproduct creates its total at zero, so the sums below work alike
    // for the first and for later ones.
    if (!total) {
      const { empresa, restaurante, num_prod, num_lin, articulo: articulo_produccion } = production;
      total = {
        ...{ empresa, restaurante, num_prod, num_lin, articulo_produccion, art_asociado: subproducto },
        ...{ pesoVolRestado: '0.000', unidRestadas: '0' },
      };
      data.producedSubproducts.push(total);
    }
    // Stored amounts are text, so they are summed as numbers and written back as text: 1.5 and
    // then 0.75 make 2.25.
    total.pesoVolRestado = kilos(sum([total.pesoVolRestado, piece.peso]));
    total.unidRestadas = String(sum([total.unidRestadas, piece.unidades]));
    return c.json({ ...piece, impresiones_ip: labels });
  });
};

/** Provisional weighings have no label, nor those of a production that is labelled at its end. */
const isLabelled = (production: Produccion, weighing: Weighing) =>
  weighing.detalle_fake !== 'S' &&
  weighing.print_label_precinto !== false &&
  (production.etiquetar_al_finalizar !== 'S' || !!weighing.idEtiqueta);

/**
 * Numbers go on from the highest one, annulled pieces included, so a number is not given out
 * twice: after 1, 2 and 5 comes '6'. The 0 makes an empty production start at '1'. The date is set
 * first, so a piece that brings its own keeps it.
 */
export const nextDetail = (
  { articulo, detalles }: Produccion,
  piece: Partial<ProduccionDetalle> & { peso: string },
): ProduccionDetalle =>
  detail(String(Math.max(...detalles.map(({ num_det }) => Number(num_det)), 0) + 1), articulo, {
    fecha_creacion: `${day()} ${time()}`,
    ...piece,
  });

/** Keeps a piece, or what has changed of it, and counts the production again. */
export function recordDetail(production: Produccion, piece: ProduccionDetalle, labels = 0): void {
  // The detail number alone decides between changing and adding, so a new piece needs a number
  // from nextDetail, or it would write over another.
  const known = production.detalles.find(({ num_det }) => num_det === piece.num_det);
  if (known) Object.assign(known, piece);
  else production.detalles.push(piece);

  // Totals are built anew from the pieces that stand, not adjusted, so recording the same piece
  // twice does not count it twice.
  const valid = production.detalles.filter(({ anulada }) => anulada !== 'S');
  production.peso = kilos(sum(valid.map(({ peso }) => peso)));
  production.unidades = String(sum(valid.map(({ unidades }) => unidades)));
  // This one does grow by adding: annulling a piece passes no labels and leaves the count of those
  // already printed.
  production.etiquetas_impresas = String(Number(production.etiquetas_impresas) + labels);
}

/** The label of a piece: the one that was asked for, else that of the production, else that of the article. */
export function pieceLabel(
  data: RestaurantGroup,
  production: Produccion,
  piece: ProduccionDetalle,
  printer: Code,
  label?: Code,
) {
  const article = findArticle(data, piece.articulo);
  // Turning the codes into text lets numbers and strings be compared alike, but it also makes
  // 'undefined' and 'null' out of missing ones, which is why the next line rules those words out.
  // With no label asked for, '0' on the production and '4' on the article, '4' is taken.
  const choices = [label, production.tipo_etiqueta_produccion, article.tipo_etiqueta_produccion].map(String);
  const wanted = choices.find((code) => !['0', '', 'undefined', 'null'].includes(code));
  const { lote } = production;
  // Later spreads win, so fields that they share, such as peso and unidades, come from the piece
  // and not from the whole production.
  return labelJobs(data, String(printer), [wanted ?? refuseMissing('Etiqueta')], {
    ...article,
    ...production,
    ...piece,
    codigo_lote: lotCode({
      articulo: article.codigo,
      lote,
      peso: Number(piece.peso),
      num_det: Number(piece.num_det),
    }),
  });
}
