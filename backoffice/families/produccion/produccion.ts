import type { Produccion } from '../../data/production-records.ts';
import type { Family } from '../../family.ts';
import { filter, pick, select, type Query } from '../../select.ts';
import { isLive, PRODUCTION, WITHOUT_LISTS } from './lookup.ts';

const KEYS = ['num_prod', 'num_lin', 'articulo'] as const;

export const productions: Family = (api, data) => {
  const article = (code: string) => data.articles.find(({ codigo }) => codigo === code);
  /** It may have been deleted since it was produced. */
  const record = (code: string, attributes?: string) => {
    const found = article(code);
    return found ? pick(found, attributes) : null;
  };
  const employee = (code: string) => data.employees.find(({ codigo }) => codigo === code)?.nombre ?? '';

  const subproducts = ({ num_prod, num_lin }: Pick<Produccion, 'num_prod' | 'num_lin'>) => {
    const found = data.producedSubproducts
      .filter((one) => one.num_prod === num_prod && one.num_lin === num_lin)
      .map(({ art_asociado: codigo }) => ({ codigo, nombre: article(codigo)?.desc_corta ?? '' }));
    return found.length ? { subproductos: found } : {};
  };

  /** The fields that a request names are those of the article in each production. */
  const list = ({ atributos_devolver: attributes, ...query }: Query, productions = data.productions) => {
    const withoutSelection = query.omitir_producciones_articulo_seleccion === 'true';
    const found = productions.filter(
      (one) =>
        KEYS.every((key) => !query[key] || one[key] === query[key]) &&
        (!withoutSelection || article(one.articulo)?.produccion_es_producto_seleccion !== 'S'),
    );
    return (select(found, query) as Produccion[]).map((production) => ({
      ...production,
      ...WITHOUT_LISTS,
      articulo: record(production.articulo, attributes),
      ...((query.detalles === 'true' || query.devolver_detalle === 'true') && {
        detalles: production.detalles.filter(isLive),
      }),
      ...(query.calcular_peso_y_etiquetas === 'true' && { etiquetas_peso: labelledWeight(production) }),
      ...(query.devolver_subproductos_producidos === 'true' && subproducts(production)),
    }));
  };

  /** An empty list stands for no area. */
  const byArea = (found: { area: string }[]) =>
    found.length ? Object.groupBy(found, ({ area }) => area) : [];

  api.get(`${PRODUCTION}/all`, (c) => {
    const found = list(c.get('query'));
    return c.json(c.get('query').produccionesByAreaProd === 'true' ? byArea(found) : found);
  });

  api.get(`${PRODUCTION}/producciones-pendientes-iniciar/:empresa/:restaurante`, (c) => {
    const waiting = data.productions.filter(({ pendiente_iniciar }) => pendiente_iniciar === 'S');
    return c.json(byArea(list({ ...c.get('query'), ...c.req.param() }, waiting)));
  });

  api.get(`${PRODUCTION}/all/count`, (c) =>
    c.json(list(c.get('query')).map(({ codigo_empleado }) => ({ codigo_empleado }))),
  );

  api.get(`${PRODUCTION}/producciones-activas/:empresa/:restaurante`, (c) =>
    c.json(
      filter(data.productions, { ...c.get('query'), ...c.req.param() }).map((production) => ({
        ...state(production),
        lote: production.lote,
        lote_formateado: production.lote_formateado,
        peso: production.peso,
        nombre_empleado: employee(production.cod_preparador),
        etiquetas_impresas: production.etiquetas_impresas,
        fecha_prod: production.fecha.split('-').reverse().join('/'),
      })),
    ),
  );

  api.get(`${PRODUCTION}/ordenes-produccion/:empresa/:restaurante`, (c) => {
    const query = c.get('query');
    const waiting = filter(data.productions, { ...query, ...c.req.param() }).filter(
      ({ pendiente_iniciar }) => pendiente_iniciar === 'S',
    );
    const employees = (query.empleados ?? '').split(',').map((code) => code.trim());
    const rows = employees.map((code) => ({
      cod_preparador: code,
      num_producciones: waiting.filter(({ cod_preparador }) => cod_preparador === code).length,
    }));
    return c.json(rows.filter(({ num_producciones }) => num_producciones));
  });
};

const labelledWeight = ({ peso, etiquetas_impresas }: Produccion) => ({
  ...{ peso_actual: peso, peso_total: peso, cant_etiquetas: etiquetas_impresas },
});

function state({ pendiente_iniciar, pausada }: Produccion) {
  if (pendiente_iniciar === 'S') return { estadoId: 2, estado: 'Pendiente de iniciar' };
  return pausada === 'S' ? { estadoId: 0, estado: 'Pausada' } : { estadoId: 1, estado: 'En curso' };
}
