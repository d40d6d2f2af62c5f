/*
 * Answers lists of productions: it narrows them by key and by the kind of article, passes what is
 * left to select, and builds a new object for each one that comes back. The stored article code
 * gives way to a record of the article, and names are looked up for the state and the restaurant.
 * Details, subproducts, weights and the employee's name join only when the query asks for them
 * with the text 'true'.
 */
import { pick, select, type Query } from '../../api/select.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { Produccion } from '../../data/production-records.ts';
import { isLive, WITHOUT_LISTS } from './lookup.ts';

/**
 * A key that the query leaves out or sends empty does not narrow the list. One that is given has
 * to match the stored text exactly.
 */
const KEYS = ['almacen', 'num_prod', 'num_lin', 'articulo'] as const;

/** Productions as lists answer them; the fields that a request names are those of the article in each. */
export function productionRecords(
  data: RestaurantGroup,
  { atributos_devolver: attributes, ...query }: Query,
  productions = data.productions,
) {
  const article = (code: string) => data.articles.find(({ codigo }) => codigo === code);
  /** It may have been deleted since it was produced. */
  const record = (code: string) => {
    const found = article(code);
    return found ? pick(found, attributes) : null;
  };
  const subproducts = ({ num_prod, num_lin }: Pick<Produccion, 'num_prod' | 'num_lin'>) => {
    const found = data.producedSubproducts
      .filter((one) => one.num_prod === num_prod && one.num_lin === num_lin)
      .map(({ art_asociado: codigo }) => ({ codigo, nombre: article(codigo)?.desc_corta ?? '' }));
    // An empty object spreads to nothing, so a production without subproducts has no subproductos
    // field, not an empty list.
    return found.length ? { subproductos: found } : {};
  };

  // A production whose article is gone stays in the list even then, because undefined is not 'S'.
  const withoutSelection = query.omitir_producciones_articulo_seleccion === 'true';
  const found = productions.filter(
    (one) =>
      KEYS.every((key) => !query[key] || one[key] === query[key]) &&
      (!withoutSelection || article(one.articulo)?.produccion_es_producto_seleccion !== 'S'),
  );
  return (select(found, query) as Produccion[]).map((production) => {
    const estado_articulo = stateOf(data, production);
    const { restaurante, restaurante_produccion = restaurante } = production;
    // The order of the spreads matters: WITHOUT_LISTS goes over the stored fields, and detalles
    // comes after it, so that the live pieces can still be put in.
    return {
      ...production,
      ...WITHOUT_LISTS,
      articulo: record(production.articulo),
      estado_articulo,
      desc_estado_articulo: data.articleStates.find(({ codigo }) => codigo === estado_articulo)?.nombre ?? '',
      name_restaurante_produccion:
        data.restaurants.find(({ codigo }) => codigo === restaurante_produccion)?.nombre ?? '',
      ...(query.devolver_nombre_empleado === 'true' && {
        nombre_empleado: employeeName(data, production.codigo_empleado),
      }),
      ...((query.detalles === 'true' || query.devolver_detalle === 'true') && {
        detalles: production.detalles.filter(isLive),
      }),
      ...(query.calcular_peso_y_etiquetas === 'true' && { etiquetas_peso: labelledWeight(production) }),
      ...(query.devolver_subproductos_producidos === 'true' && subproducts(production)),
    };
  });
}

export const employeeName = ({ employees }: RestaurantGroup, code: string): string =>
  employees.find(({ codigo }) => codigo === code)?.nombre ?? '';

/** What has ended is in a state, if it gave anything: in that of its pieces where nobody has said another. */
function stateOf({ articleStates }: RestaurantGroup, production: Produccion): string {
  const { estado_articulo, finalizada, detalles } = production;
  // While it runs, has a state of its own or has no live piece, a production keeps the state that
  // is stored.
  if (finalizada !== 'S' || estado_articulo !== '0' || !detalles.some(isLive)) return estado_articulo;
  // The first live piece with a state decides: pieces in '0', '3' and '2' give '3'. If all are in
  // '0', the default state is used, and '0' if there is none.
  const ofPieces = detalles.find((piece) => isLive(piece) && piece.estado_articulo !== '0');
  const byDefault = articleStates.find(({ estado_por_defecto }) => estado_por_defecto === 'S');
  return ofPieces?.estado_articulo ?? byDefault?.codigo ?? '0';
}

const labelledWeight = ({ peso, etiquetas_impresas }: Produccion) => ({
  peso_actual: peso,
  peso_total: peso,
  cant_etiquetas: etiquetas_impresas,
});
