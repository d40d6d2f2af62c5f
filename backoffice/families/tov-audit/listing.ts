import { filter, type Query } from '../../api/select.ts';
import type { Capitulo } from '../../data/audit-records.ts';

export const isFor = ({ tipos_usuario }: Capitulo, type?: string) => !type || tipos_usuario.includes(type);

/** Those of a restaurant, of a type of users and of a zone. */
export function askedFor(chapters: Capitulo[], query: Query): Capitulo[] {
  const { filtro_tipo_usuario: type, zona: zone = '' } = query;
  const everywhere = ['', '0', 'null'].includes(zone);
  return filter(chapters, query).filter((one) => isFor(one, type) && (everywhere || one.zona === zone));
}

/** As the app lists them; nothing is an empty list. */
export const byPlan = (chapters: Capitulo[]) =>
  chapters.length ? Object.groupBy(chapters.map(asListed), ({ plan_control }) => plan_control) : [];

/** With its counters, and without telling who holds it. */
function asListed(chapter: Capitulo) {
  const { lectura } = chapter;
  return {
    ...chapter,
    client_id_bloqueo: '',
    app_device_token_bloqueo: '',
    cant_tareas: lectura.filter(({ cumplimentado }) => cumplimentado !== 'S').length,
    cant_incidencias: lectura.filter(({ correcto }) => correcto === 'N').length,
    cantidad_total: lectura.length,
  };
}
