import { refuse, refuseMissing } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import {
  isSame,
  type Produccion,
  type ProduccionDetalle,
  type ProductionKey,
} from '../../data/production-records.ts';

/** As the app sends codes: nothing and 0 stand for none. */
export type Code = string | number | null | undefined;

export const PRODUCTION = '/ElementoGestion/Produccion';
/** How a path names one of them. */
export const PRODUCTION_KEY = '/:empresa/:restaurante/:num_prod/:num_lin';

/** A path that names another article than the production's is as wrong as one that names no production. */
export const findProduction = (
  { productions }: RestaurantGroup,
  { articulo, ...key }: ProductionKey & { articulo?: string },
): Produccion =>
  productions.find((one) => isSame(one, key) && (!articulo || one.articulo === articulo)) ??
  refuseMissing('Produccion');

/** The productions of a lot, the newest first; there is at least one. */
export function productionsOfLot(
  { productions }: RestaurantGroup,
  { empresa, restaurante }: Pick<Produccion, 'empresa' | 'restaurante'>,
  lote: string,
  articulo?: string,
): Produccion[] {
  const found = productions.filter(
    (one) =>
      one.empresa === empresa &&
      one.restaurante === restaurante &&
      [one.lote, one.lote_formateado].includes(lote) &&
      (!articulo || one.articulo === articulo),
  );
  if (!found.length) refuse(404, `No hay ninguna producción con el lote ${lote}`);
  return found.toSorted((left, right) =>
    `${right.fecha} ${right.hora}`.localeCompare(`${left.fecha} ${left.hora}`),
  );
}

export const findArticle = ({ articles }: RestaurantGroup, code: string) =>
  articles.find(({ codigo }) => codigo === code) ?? refuseMissing('Articulo');

/** The production as the calls answer it that change it: with the bare code of its article. */
export const asChanged = (data: RestaurantGroup, production: Produccion) => ({
  ...production,
  articulo_data: findArticle(data, production.articulo),
  ...WITHOUT_LISTS,
});

/** What it gave and took has calls of its own. */
export const WITHOUT_LISTS = { detalles: undefined, materia_prima: undefined };

export const isLive = ({ anulada }: ProduccionDetalle): boolean => anulada !== 'S';

/** A production that waits for its final labels has ended, but goes on giving. */
export const isEnded = ({ finalizada, pendiente_cierre_definitivo: open }: Produccion): boolean =>
  finalizada === 'S' && open !== 'S';

export function refuseEnded({ finalizada, num_prod, num_lin }: Produccion): void {
  if (finalizada !== 'S') return;
  refuse(409, `ProduccionYaFinalizadaException: La producción ${num_prod}_${num_lin} ya estaba finalizada`);
}
