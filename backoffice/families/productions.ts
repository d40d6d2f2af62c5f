/*
 * Answers requests about productions out of the shared data and changes nothing in it. The list
 * and its count go through one path: productions are narrowed by a flag of their article, passed
 * to `select` with the rest of the query, and then given their article's fields in place of its
 * code. The two routes for one restaurant use `filter` instead, with the query and the path
 * parameters together. One shapes the matching productions with their state, the other counts
 * those not yet started for the employees asked about.
 */
import type { Family } from '../family.ts';
import type { Produccion } from '../data/productions.ts';
import { filter, pick, select, type Query } from '../select.ts';

export const productions: Family = (api, data) => {
  const article = (code: string) => data.articles.find(({ codigo }) => codigo === code);
  const employee = (code: string) => data.employees.find(({ codigo }) => codigo === code)?.nombre ?? '';

  const subproducts = ({ num_prod, num_lin }: Produccion) => {
    const found = data.producedSubproducts
      .filter((one) => one.num_prod === num_prod && one.num_lin === num_lin)
      .map(({ art_asociado: codigo }) => ({ codigo, nombre: article(codigo)?.desc_corta ?? '' }));
    // The result is spread into a production, so one without subproducts has no `subproductos` key
    // at all, rather than an empty list.
    return found.length ? { subproductos: found } : {};
  };

  /** The fields that a request names are those of the article in each production. */
  const list = ({ atributos_devolver: attributes, ...query }: Query) => {
    const withoutSelection = query.omitir_producciones_articulo_seleccion === 'true';
    // This has to come while `articulo` is still a code, since the mapping below puts an object
    // there. A production whose article is unknown stays in the list.
    const found = data.productions.filter(
      ({ articulo }) => !withoutSelection || article(articulo)?.produccion_es_producto_seleccion !== 'S',
    );
    return (select(found, query) as Produccion[]).map((production) => ({
      ...production,
      articulo: pick(article(production.articulo) ?? {}, attributes),
      ...(query.devolver_subproductos_producidos === 'true' && subproducts(production)),
    }));
  };

  api.get('/ElementoGestion/Produccion/all', (c) => c.json(list(c.get('query'))));

  // The reply is an array with one small row for each production found, not a number.
  api.get('/ElementoGestion/Produccion/all/count', (c) =>
    c.json(list(c.get('query')).map(({ codigo_empleado }) => ({ codigo_empleado }))),
  );

  // Path parameters are spread after the query, so they win where both give the same name.
  api.get('/ElementoGestion/Produccion/producciones-activas/:empresa/:restaurante', (c) =>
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

  api.get('/ElementoGestion/Produccion/ordenes-produccion/:empresa/:restaurante', (c) => {
    const query = c.get('query');
    const waiting = filter(data.productions, { ...query, ...c.req.param() }).filter(
      ({ pendiente_iniciar }) => pendiente_iniciar === 'S',
    );
    // Blanks around the commas don't matter: '7, 12' asks for '7' and '12'.
    const employees = (query.empleados ?? '').split(',').map((code) => code.trim());
    const rows = employees.map((code) => ({
      cod_preparador: code,
      num_producciones: waiting.filter(({ cod_preparador }) => cod_preparador === code).length,
    }));
    // A count of 0 is falsy, which leaves out employees with nothing waiting.
    return c.json(rows.filter(({ num_producciones }) => num_producciones));
  });
};

function state({ pendiente_iniciar, pausada }: Produccion) {
  // Waiting is tested first, so a production marked both waiting and paused is reported as 2.
  if (pendiente_iniciar === 'S') return { estadoId: 2, estado: 'Pendiente de iniciar' };
  return pausada === 'S' ? { estadoId: 0, estado: 'Pausada' } : { estadoId: 1, estado: 'En curso' };
}
