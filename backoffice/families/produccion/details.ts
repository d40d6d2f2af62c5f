/*
 * Records what a production yields, one weighing at a time, and makes the labels for it. A new
 * weighing is checked, numbered and given its labels before `recordDetail` stores it; a deleted
 * one stays in the list, marked as `anulada`. Both changes run inside `changeProducedGoods`, where
 * the totals of the production are counted again from its details. Amounts are kept as text, so
 * sums go through `Number`, `sum` and `kilos`.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { day, time } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import {
  detail,
  type Piece,
  type Produccion,
  type ProduccionDetalle,
  productionKey,
  type ProductionKey,
} from '../../data/production-records.ts';
import { labelJobs } from '../../equipment/label-jobs.ts';
import { kilos, sum } from '../../goods/amounts.ts';
import { lotCode } from '../../goods/lot-codes.ts';
import { changeProducedGoods } from '../../goods/produced-goods.ts';
import {
  findArticle,
  findProduction,
  isEnded,
  isLive,
  PRODUCTION,
  PRODUCTION_KEY,
  refuseEnded,
  type Code,
} from './lookup.ts';

/**
 * A weight and a number of units are required; the rest may be missing, and the labels then count
 * as 1.
 */
interface Weighing {
  unidades: number;
  peso: number;
  cantidad_etiquetas_imprimir?: number;
  estado_articulo?: Code;
  idBalanza?: Code;
  idImpresora?: Code;
  idEtiqueta?: Code;
  detalle_fake?: string;
  codigo_precinto?: string;
  print_label_precinto?: boolean;
  imprimir_fisicamente?: string;
}

/** What a production gives, weighing by weighing, with the labels for it. */
export const productionDetails: Family = (api, data) => {
  api.get(`${PRODUCTION}/Detalle/all`, (c) => {
    const production = findProduction(data, c.get('query') as unknown as ProductionKey);
    return c.json(production.detalles.filter(isLive).map((piece) => asRead(data, production, piece)));
  });

  api.post(`${PRODUCTION}/Detalle${PRODUCTION_KEY}/:origen{[01]}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    if (isEnded(production)) refuseEnded(production);
    const weighing = c.get('body') as Weighing;
    refuseIncomplete(weighing);
    // `copies` is what gets printed, 0 for an unlabelled weighing. The detail keeps the number
    // asked for in either case, and `ofLabel` divides by it.
    const copies = isLabelled(production, weighing) ? (weighing.cantidad_etiquetas_imprimir ?? 1) : 0;
    const piece = nextDetail(production, {
      peso: kilos(weighing.peso),
      unidades: String(weighing.unidades),
      cantidad_etiquetas_imprimir: String(weighing.cantidad_etiquetas_imprimir ?? 1),
      estado_articulo: String(weighing.estado_articulo || 0),
      detalle_fake: weighing.detalle_fake ?? 'N',
      codigo_precinto: weighing.codigo_precinto ?? '',
      balanza_NTicket: weighing.idBalanza ? String(production.detalles.length + 1) : '0',
      fecha_hora_impresion: copies ? now() : '',
    });
    // For 1.08 kg and 6 units on 6 labels, the label says 0.180 kg and 1 unit, while the stored
    // piece keeps the whole amount under one number.
    const one = { ...piece, ...ofLabel(piece) };
    // The label is made before the piece is recorded: if no label type is found, the request is
    // refused and the production stays as it was.
    const label = copies ? pieceLabel(data, production, one, weighing.idImpresora, weighing.idEtiqueta) : [];
    recordDetail(data, production, piece, copies);
    return c.json({ ...piece, impresiones_ip: Array.from({ length: copies }, () => label).flat() });
  });

  api.delete(`${PRODUCTION}/Detalle/multiple${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const { body } = c.get('body') as { body: ProduccionDetalle[] };
    // The names are all looked up before the first detail is annulled, so an unknown number leaves
    // the others untouched.
    for (const piece of namedDetails(production.detalles, body)) {
      // A copy is handed over, so that the stored detail still has its old state when
      // `changeProducedGoods` begins.
      recordDetail(data, production, { ...piece, anulada: 'S' });
    }
    return c.json({ ok: true });
  });
};

export function refuseIncomplete({ peso, unidades }: Pick<Weighing, 'peso' | 'unidades'>): void {
  // `null`, a missing value and an empty text are refused, but 0 and negative amounts pass.
  if ([peso, unidades].some((amount) => Number.isNaN(parseFloat(String(amount))))) {
    refuse(400, 'Un detalle necesita un peso y unas unidades');
  }
}

/** Provisional weighings have no label, nor those of a production that is labelled at its end. */
const isLabelled = (production: Produccion, weighing: Weighing) =>
  weighing.detalle_fake !== 'S' &&
  weighing.print_label_precinto !== false &&
  weighing.imprimir_fisicamente !== 'N' &&
  (production.etiquetar_al_finalizar !== 'S' || !!weighing.idEtiqueta);

/** What one of the labels of a detail stands for. */
export const ofLabel = ({ peso, unidades, cantidad_etiquetas_imprimir: labels }: ProduccionDetalle) => ({
  peso: kilos(Number(peso) / (Number(labels) || 1)),
  unidades: String(Number(unidades) / (Number(labels) || 1)),
});

export const now = (): string => `${day()} ${time()}`;

/**
 * `piece` is spread last, so a creation date of its own wins over the present time.
 */
export const nextDetail = ({ articulo, detalles }: Produccion, piece: Piece): ProduccionDetalle =>
  detail(nextNumber(detalles), articulo, { fecha_creacion: now(), ...piece });

/**
 * Annulled details count here as well, so a number isn't given out twice. The 0 makes the first
 * number 1 when the list is empty.
 */
export const nextNumber = (details: ProduccionDetalle[]): string =>
  String(Math.max(...details.map(({ num_det }) => Number(num_det)), 0) + 1);

/** The details that a request names; one that is not there, or no more, refuses them all. */
export const namedDetails = <T extends ProduccionDetalle>(details: T[], named: { num_det: Code }[]): T[] =>
  named.map(
    ({ num_det }) =>
      details.find((one) => isLive(one) && one.num_det === String(num_det)) ??
      refuseMissing('ProduccionDetalle'),
  );

/** A detail as it is read back, with the production that it belongs to. */
export const asRead = <T extends ProduccionDetalle>(
  data: RestaurantGroup,
  production: Produccion,
  piece: T,
) => {
  const { ultimo_coste, unidad_medida_base } = findArticle(data, piece.articulo);
  // Goods whose base unit is '1' are priced by their units, others by their weight: 2 kg at 3
  // gives '6.00'.
  const quantity = Number(unidad_medida_base === '1' ? piece.unidades : piece.peso);
  return { ...productionKey(production), ...piece, precio: (quantity * Number(ultimo_coste)).toFixed(2) };
};

/** Keeps a piece, or what has changed of it, and counts the production again. */
export function recordDetail(
  data: RestaurantGroup,
  production: Produccion,
  piece: ProduccionDetalle,
  labels = 0,
): void {
  changeProducedGoods(data, production, () => {
    // A known number is updated in place and keeps the fields that `piece` doesn't have; a new one
    // is appended.
    const known = production.detalles.find(({ num_det }) => num_det === piece.num_det);
    if (known) Object.assign(known, piece);
    else production.detalles.push(piece);

    // The old totals must be read before `countDetails` overwrites them, because the real amounts
    // move by the difference. With a real weight of 12.500, a count that goes from 10.000 to
    // 11.000 gives 13.500. A real amount of 0 is left at 0.
    const { peso, unidades } = production;
    countDetails(production);
    if (Number(production.peso_real)) {
      production.peso_real = kilos(sum([production.peso_real, production.peso, -Number(peso)]));
    }
    if (Number(production.unidades_reales)) {
      production.unidades_reales = String(
        sum([production.unidades_reales, production.unidades, -Number(unidades)]),
      );
    }
    production.etiquetas_impresas = String(Number(production.etiquetas_impresas) + labels);
  });
}

export const countDetails = (production: Produccion): void => {
  Object.assign(production, totalsOf(countedDetails(production)));
};

/** Final labels name goods once more that have been weighed or stated: they count in their place from the close on. */
function countedDetails({ detalles, finalizada, pendiente_cierre_definitivo: open }: Produccion) {
  // Say 9.5 kg were stated as a provisional detail and final labels of 4.6 and 4.7 follow. While
  // the close is pending, 9.5 counts; afterwards 9.3 does. If the kind that should count is
  // missing, the live details all count, so the total doesn't drop to nothing.
  const live = detalles.filter(isLive);
  if (finalizada !== 'S') return live;
  const counted = live.filter(({ detalle_fake }) => (detalle_fake === 'S') === (open === 'S'));
  return counted.length ? counted : live;
}

export const totalsOf = (details: ProduccionDetalle[]) => ({
  peso: kilos(sum(details.map(({ peso }) => peso))),
  unidades: String(sum(details.map(({ unidades }) => unidades))),
});

/** The label of a piece: the one that was asked for, else that of the production, else that of the article. */
export function pieceLabel(
  data: RestaurantGroup,
  production: Produccion,
  piece: ProduccionDetalle,
  printer: Code,
  label?: Code,
) {
  const article = findArticle(data, piece.articulo);
  const choices = [label, production.tipo_etiqueta_produccion, article.tipo_etiqueta_produccion].map(String);
  // The choices have been turned into text, so a missing one reads 'undefined' or 'null'; these,
  // '0' and an empty text pass the choice on to the next.
  const wanted = choices.find((code) => !['0', '', 'undefined', 'null'].includes(code));
  const { lote } = production;
  // Later spreads win: the weight and units are those of the piece, not the totals of the
  // production, and the production's own description replaces the article's.
  return labelJobs(data, String(printer), [wanted ?? refuseMissing('Etiqueta')], {
    ...article,
    ...production,
    ...piece,
    ...(production.descripcion_articulo && { desc_corta: production.descripcion_articulo }),
    codigo_lote: lotCode({
      articulo: article.codigo,
      lote,
      peso: Number(piece.peso),
      num_det: Number(piece.num_det),
    }),
  });
}
