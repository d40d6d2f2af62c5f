import { written, type Capitulo } from '../../data/audit-records.ts';
import type { Family } from '../../family.ts';
import { refuseMissing } from '../../refusal.ts';
import { filter, select } from '../../select.ts';
import { GESTION } from './lookup.ts';

/** What there is to do today, where, and of which kinds. */
export const auditTasks: Family = (api, data) => {
  const isFor = ({ tipos_usuario }: Capitulo, type?: string) => !type || tipos_usuario.includes(type);

  api.get(`${GESTION}/Capitulo/today-summary-recurring-by-user`, (c) => {
    const { filtro_tipo_usuario: type, zona: zone = '' } = c.get('query');
    const everywhere = ['', '0', 'null'].includes(zone);
    const chapters = filter(data.auditChapters, c.get('query'))
      .filter((chapter) => isFor(chapter, type) && (everywhere || chapter.zona === zone))
      .map(asListed);
    return c.json(chapters.length ? Object.groupBy(chapters, ({ plan_control }) => plan_control) : []);
  });

  api.get(`${GESTION}/Zona/all`, (c) => {
    const { tipo_usuario: type } = c.get('query');
    const withTasks = data.zones.filter((zone) =>
      data.auditChapters.some(
        (one) => one.restaurante === zone.restaurante && one.zona === zone.codigo && isFor(one, type),
      ),
    );
    return c.json(select(withTasks, c.get('query')));
  });

  api.get(`${GESTION}/ClasesCapitulo/all-by-user-type/:empresa/:restaurante/:tipo_usuario`, (c) =>
    c.json(data.chapterClasses),
  );

  /** A chapter that is done as often as it is needed stays in the list, any other gives way to its reading. */
  api.post(`${GESTION}/Capitulo/create-dynamic-chapter/:empresa/:restaurante/:codigo/:fecha`, (c) => {
    const { empresa, restaurante, codigo, fecha } = c.req.param();
    const isSame = (one: Capitulo) =>
      one.empresa === empresa && one.restaurante === restaurante && one.codigo === codigo;
    const template = data.auditChapters.find((one) => isSame(one) && one.isMock) ?? refuseMissing('Capitulo');
    const readings = data.auditChapters.filter((one) => isSame(one) && !one.isMock && one.fecha === fecha);
    const idRepeticion = Math.max(-1, ...readings.map((one) => one.idRepeticion ?? -1)) + 1;
    const reading: Capitulo = {
      ...structuredClone(template),
      ...{ isMock: false, fecha, date: written(fecha), idRepeticion },
      lectura: template.lectura.map((record) => ({ ...structuredClone(record), fecha, idRepeticion })),
    };
    const last = data.auditChapters.findLastIndex(isSame);
    data.auditChapters.splice(last + 1, 0, reading);
    if (template.periodicidad !== '-1') {
      data.auditChapters.splice(data.auditChapters.indexOf(template), 1);
    }
    return c.json({ ok: true });
  });
};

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
