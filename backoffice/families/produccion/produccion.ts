/*
 * These GET routes list productions and change nothing. The fuller lists come from
 * productionRecords and can be grouped by area, while the shorter ones filter the stored
 * productions directly and build small rows of their own.
 */
import type { Family } from '../../api/family.ts';
import { filter } from '../../api/select.ts';
import type { Produccion } from '../../data/production-records.ts';
import { PRODUCTION } from './lookup.ts';
import { employeeName, productionRecords } from './records.ts';

export const productions: Family = (api, data) => {
  /** An empty list stands for no area. */
  const byArea = (found: { area: string }[]) =>
    found.length ? Object.groupBy(found, ({ area }) => area) : [];

  api.get(`${PRODUCTION}/all`, (c) => {
    const found = productionRecords(data, c.get('query'));
    // Only the exact text 'true' groups the reply; otherwise it is a flat list.
    return c.json(c.get('query').produccionesByAreaProd === 'true' ? byArea(found) : found);
  });

  api.get(`${PRODUCTION}/producciones-pendientes-iniciar/:empresa/:restaurante`, (c) => {
    const waiting = data.productions.filter(({ pendiente_iniciar }) => pendiente_iniciar === 'S');
    // The path values are spread last, so they win over query fields of the same name.
    return c.json(byArea(productionRecords(data, { ...c.get('query'), ...c.req.param() }, waiting)));
  });

  // Answers one row for each production found, not a number; the length of the list is the count.
  api.get(`${PRODUCTION}/all/count`, (c) =>
    c.json(productionRecords(data, c.get('query')).map(({ codigo_empleado }) => ({ codigo_empleado }))),
  );

  api.get(`${PRODUCTION}/producciones-activas/:empresa/:restaurante`, (c) =>
    c.json(
      filter(data.productions, { ...c.get('query'), ...c.req.param() }).map((production) => ({
        ...state(production),
        lote: production.lote,
        lote_formateado: production.lote_formateado,
        peso: production.peso,
        nombre_empleado: employeeName(data, production.cod_preparador),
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
    // '2, 5' gives the codes '2' and '5'. A missing parameter gives one empty code, not an empty
    // list.
    const employees = (query.empleados ?? '').split(',').map((code) => code.trim());
    const rows = employees.map((code) => ({
      cod_preparador: code,
      num_producciones: waiting.filter(({ cod_preparador }) => cod_preparador === code).length,
    }));
    // Employees with no waiting order are dropped, as a count of 0 is falsy.
    return c.json(rows.filter(({ num_producciones }) => num_producciones));
  });
};

/**
 * Waiting is tested first, so an order that is not started shows as waiting even if pausada is
 * 'S'.
 */
function state({ pendiente_iniciar, pausada }: Produccion) {
  if (pendiente_iniciar === 'S') return { estadoId: 2, estado: 'Pendiente de iniciar' };
  return pausada === 'S' ? { estadoId: 0, estado: 'Pausada' } : { estadoId: 1, estado: 'En curso' };
}
