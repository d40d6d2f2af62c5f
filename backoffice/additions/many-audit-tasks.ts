import { between, task, type Capitulo, type Sketch } from '../data/audit-records.ts';
import type { RestaurantGroup } from '../data/group.ts';

/** So many more tasks of three checks each, over four control plans; they are returned. */
export function addAuditTasks(
  { auditChapters }: RestaurantGroup,
  count: number,
  fields: Partial<Capitulo> = {},
): Capitulo[] {
  const first = 1000 + auditChapters.length;
  const tasks = Array.from({ length: count }, (_, at) =>
    task(`${1 + (at % 4)}${first + at}`, `${PLACES[at % PLACES.length]} ${at + 1}`, fields, [
      ['Suelo'],
      ['Paredes'],
      ['Equipos'],
    ]),
  );
  auditChapters.push(...tasks);
  return tasks;
}

/** A task with so many records: values from 0 to 4 and checks in turn, or all of them as its `formato` says. */
export function addLongAuditTask(
  { auditChapters }: RestaurantGroup,
  recordCount: number,
  fields: Partial<Capitulo> = {},
): Capitulo {
  const records = Array.from({ length: recordCount }, (_, at): Sketch => {
    const formato = fields.formato ?? (at % 2 ? '10' : '5');
    const limits = formato === '10' ? {} : between(0, 4);
    return [`${PLACES[at % PLACES.length]} ${at + 1}`, { formato, ...limits }];
  });
  const code = `1${1000 + auditChapters.length}`;
  const long = task(code, 'Ronda completa', { formato: '50', ...fields }, records);
  auditChapters.push(long);
  return long;
}

const PLACES = ['Cámara', 'Mesa de trabajo', 'Estantería', 'Lavamanos', 'Vitrina'];
