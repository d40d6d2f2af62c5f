/*
 * Serves the history of audit chapters in three views: the plans and chapters to choose from, the
 * last reading of each chapter, and the readings of a chapter by day. The latter two begin with
 * `readings`, which joins today's begun chapters with the stored history, narrows them by the
 * query and sorts them. That order matters, because the list takes the first reading of each group
 * as the latest. Remedies and percentages are worked out on copies when a day is shown, so the
 * stored readings stay as they are.
 */
import type { Family } from '../../api/family.ts';
import type { Query } from '../../api/select.ts';
import type { AccionCorrectora } from '../../data/audit-lists.ts';
import type { Capitulo } from '../../data/audit-records.ts';
import { askedFor, byPlan } from './listing.ts';
import { GESTION } from './lookup.ts';

/** What was done on earlier days, and today so far. */
export const auditHistory: Family = (api, data) => {
  /** The newest first. */
  const readings = (query: Query): Capitulo[] => {
    // A parameter that is missing or empty narrows nothing. Both dates are included in the range,
    // and they are compared as text.
    const { start_date: from, end_date: to, codigo_plan: plan, codigo_capitulo: code } = query;
    return askedFor([...data.auditChapters.filter(isBegun), ...data.auditHistory], query)
      .filter(({ fecha }) => (!from || fecha >= from) && (!to || fecha <= to))
      .filter(({ plan_control, codigo }) => (!plan || plan_control === plan) && (!code || codigo === code))
      .toSorted(
        (one, other) =>
          other.fecha.localeCompare(one.fecha) || Number(other.idRepeticion) - Number(one.idRepeticion),
      );
  };

  api.get(`${GESTION}/Capitulo/historical_elements`, (c) =>
    c.json({
      planes: data.controlPlans.map(({ codigo, nombre }) => ({ codigo_plan: codigo, nombre_plan: nombre })),
      planes_capitulos: mapValues(
        Object.groupBy(data.auditChapters, ({ restaurante }) => restaurante),
        (chapters) =>
          mapValues(
            Object.groupBy(chapters, ({ plan_control }) => plan_control),
            named,
          ),
      ),
    }),
  );

  /** Of each chapter its last reading. */
  api.get(`${GESTION}/Capitulo/historical_tasks`, (c) => {
    // Grouping keeps the order within each group, so its first reading is the newest. The chapters
    // themselves come by ascending code, since JavaScript puts keys that are whole numbers in that
    // order.
    const chapters = Object.values(Object.groupBy(readings(c.get('query')), ({ codigo }) => codigo));
    return c.json(byPlan(chapters.flatMap((found) => found?.slice(0, 1) ?? [])));
  });

  api.get(`${GESTION}/Capitulo/historical_task`, (c) => {
    // Readings without records have nothing to show, and their percentage would be a division by
    // zero.
    const found = readings(c.get('query')).filter(({ lectura }) => lectura.length > 0);
    const days = found.map((reading) => asPast(reading, data.correctiveActions));
    return c.json(days.length ? Object.fromEntries(days.map((one) => [one.date, one])) : []);
  });
};

/**
 * One answered record is enough for today's chapter to count as history.
 */
const isBegun = ({ isMock, lectura }: Capitulo) => !isMock && lectura.some(({ correcto }) => correcto !== '');

const mapValues = <T, R>(groups: Partial<Record<string, T>>, change: (group: T) => R) =>
  Object.fromEntries(Object.entries(groups).map(([key, group]) => [key, change(group as T)]));

/** Each chapter once, however many readings it has. */
const named = (chapters: Capitulo[]) =>
  [...new Map(chapters.map(({ codigo, nombre }) => [codigo, nombre]))].map(([codigo, nombre]) => ({
    codigo_capitulo: codigo,
    desc_capitulo: nombre,
  }));

/** Its day is its key: a second reading of a day needs another one. */
function asPast(reading: Capitulo, actions: AccionCorrectora[]) {
  // `idRepeticion` counts from 0: the first reading of a day has the plain date as its key, the
  // next one ' · 2'. With equal keys, `Object.fromEntries` would keep just one of them.
  const { date, idRepeticion, lectura } = reading;
  // The share is rounded down, so 1 of 3 gives 33, and 100 means that every record is filled in.
  const filled = lectura.filter(({ cumplimentado }) => cumplimentado === 'S').length;
  return {
    ...reading,
    date: idRepeticion ? `${date} · ${idRepeticion + 1}` : date,
    lectura_ptj_cumplimentados: Math.floor((100 * filled) / lectura.length),
    lectura: lectura.map((record) => {
      const action = actions.find(({ codigo }) => codigo === record.accion_correctora);
      // A record without a known remedy is passed on unchanged.
      if (!action) return record;
      const taken = { codigo: action.codigo, accion_desc: action.accion };
      // The same remedy is given twice, as a list and as a single object.
      return { ...record, acciones_correctoras_data: [taken], accion_correctora_aplicar: taken };
    }),
  };
}
