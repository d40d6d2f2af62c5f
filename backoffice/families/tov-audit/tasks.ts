/*
 * These routes list the chapters due, the zones that have any and the chapter classes, and turn a
 * template into a reading to fill in. Templates (isMock) and readings share data.auditChapters,
 * whose order the list follows. Creating a reading therefore changes what the next listing shows.
 */
import type { Family } from '../../api/family.ts';
import { refuseMissing } from '../../api/refusal.ts';
import { select } from '../../api/select.ts';
import { written, type Capitulo } from '../../data/audit-records.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { canBePicked } from '../../data/sale-order-records.ts';
import { askedFor, byPlan, isFor } from './listing.ts';
import { GESTION } from './lookup.ts';

/** What there is to do today, where, and of which kinds. */
export const auditTasks: Family = (api, data) => {
  api.get(`${GESTION}/Capitulo/today-summary-recurring-by-user`, (c) => {
    return c.json(byPlan(askedFor(data.auditChapters, c.get('query')).filter(isDue(data))));
  });

  api.get(`${GESTION}/Zona/all`, (c) => {
    const { tipo_usuario: type } = c.get('query');
    // A zone needs a chapter of its own restaurant, as both the restaurant and the zone code must
    // match.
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
    // Date and repetition are left out, so this matches the template as well as all its readings.
    const isSame = (one: Capitulo) =>
      one.empresa === empresa && one.restaurante === restaurante && one.codigo === codigo;
    const template = data.auditChapters.find((one) => isSame(one) && one.isMock) ?? refuseMissing('Capitulo');
    const readings = data.auditChapters.filter((one) => isSame(one) && !one.isMock && one.fecha === fecha);
    // Repetitions count from 0 within one date: none gives -1 + 1 = 0, while 0 and 1 give 2.
    const idRepeticion = Math.max(-1, ...readings.map((one) => one.idRepeticion ?? -1)) + 1;
    // The copies are deep, so filling in the reading leaves the template's records untouched for
    // the next one.
    const reading: Capitulo = {
      ...structuredClone(template),
      ...{ isMock: false, fecha, date: written(fecha), idRepeticion },
      lectura: template.lectura.map((record) => ({ ...structuredClone(record), fecha, idRepeticion })),
    };
    // The reading goes behind the last of its kind, which keeps repetitions in rising order after
    // their template.
    const last = data.auditChapters.findLastIndex(isSame);
    data.auditChapters.splice(last + 1, 0, reading);
    // Without '-1' the template goes, and a second request for the same chapter finds none and is
    // refused as missing.
    if (template.periodicidad !== '-1') {
      data.auditChapters.splice(data.auditChapters.indexOf(template), 1);
    }
    return c.json({ ok: true });
  });
};

/** An order that has been picked is no task any more. */
const isDue =
  ({ saleOrders }: RestaurantGroup) =>
  ({ anyped, numped }: Capitulo) =>
    saleOrders.every((order) => order.anyped !== anyped || order.numped !== numped || canBePicked(order));
