/*
 * Gives an app its parameters and the lists that it asks for in a single reply, or one parameter
 * by its name. Each requested entity is looked up in `ENTITIES`, and its records go through
 * `select` with a query of their own.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { select, type Query } from '../../api/select.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';

/** The lists that a start or a login may ask for, by the name of their entity. */
const ENTITIES: Record<string, (data: RestaurantGroup) => object[]> = {
  AreasProduccion: (data) => data.productionAreas,
  EstadoArticulo: (data) => data.articleStates,
  Impresoras: (data) => data.printers,
  IncidenciaCompra: (data) => data.purchaseIncidents,
  TipoMerma: (data) => data.wasteTypes,
  TOV_Gestion_Impresion_Etiqueta: (data) => data.labels,
  TOV_Perifericos_Balanza: (data) => data.scales,
  UnidadMedida: (data) => data.units,
  plugins_tov_audit_class_Gestion_AccionCorrectora: (data) => data.correctiveActions,
  // Leaves one row for each code: of chapters that share a code the Map keeps the last one's
  // fields, in the place of the first.
  plugins_tov_audit_class_Gestion_Capitulo: (data) => [
    ...new Map(
      data.auditChapters.map(({ empresa, codigo, nombre, plan_control }) => [
        codigo,
        { empresa, codigo, nombre, plan_control },
      ]),
    ).values(),
  ],
  plugins_tov_audit_class_Gestion_PlanControl: (data) => data.controlPlans,
};

export const config: Family = (api, data) => {
  api.post('/Sistema/Config/Zantivo/get-app-params', (c) => {
    const { parametros, entidades } = c.get('body') as { parametros: string; entidades: string };
    const wanted = parametros.split(',').map((clave) => clave.trim());
    // `entidades` is JSON text inside the body and maps each entity to its query, where "" means
    // no conditions. One unknown name refuses the whole request.
    const lists = Object.entries(JSON.parse(entidades) as Record<string, Query | ''>).map(([name, query]) => {
      const records = ENTITIES[name] ?? refuse(400, `Entidad desconocida: ${name}`);
      return [name, select(records(data), query || {})];
    });
    // Parameters that don't exist are left out without a word, while the route for a single one
    // refuses them.
    return c.json({
      Config: wanted
        .filter((clave) => clave in data.parameters)
        .map((clave) => ({ clave, valor: data.parameters[clave] })),
      ...Object.fromEntries(lists),
      system_date: day(),
      current_date: day(),
    });
  });

  api.get('/Sistema/Config/:clave', (c) => {
    const clave = c.req.param('clave');
    return c.json({ clave, valor: data.parameters[clave] ?? refuseMissing('Config') });
  });
};
