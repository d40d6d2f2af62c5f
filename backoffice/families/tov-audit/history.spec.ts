/*
 * Tests the history of audit chapters: which readings are listed, under which keys, and what a
 * save of today adds. `list` gets the last reading of each chapter, while `readings` gets those of
 * a single chapter with their keys. Dates are counted back from today, since the demo history
 * moves along with the calendar. The last test looks at the data itself and makes sure that the
 * awkward cases, such as open records and photos, are there.
 */
import { expect, it } from 'vitest';
import type { Capitulo, Registro } from '../../data/audit-records.ts';
import { written } from '../../data/audit-records.ts';
import { day } from '../../data/dates.ts';
import { useOffice } from '../spec-office.ts';

const { office, audit } = useOffice();

type Past = Capitulo & { lectura_ptj_cumplimentados: number; cant_tareas: number; cant_incidencias: number };

const IN_1 = 'empresa=1&restaurante=1&filtro_tipo_usuario=1&zona=0';
const list = async (query: string): Promise<Past[]> => {
  const { reply } = await audit('GET', `Capitulo/historical_tasks?${query}`);
  // The reply groups chapters by plan; flattening drops the groups. It also copes with an empty
  // array.
  return Object.values(reply as Record<string, Past[]>).flat();
};
const readings = async (code: string, query = IN_1) => {
  // The first digit of a chapter's code is its plan here: '305' belongs to plan 3.
  const address = `Capitulo/historical_task?${query}&codigo_plan=${code[0]}&codigo_capitulo=${code}`;
  return Object.entries((await audit('GET', address)).reply as Record<string, Past>);
};
/**
 * Both ends are days ago, the older first: `range(7, 1)` runs from a week ago to yesterday, both
 * included.
 */
const range = (from: number, to: number) => `start_date=${day(-from)}&end_date=${day(-to)}`;

// The two cases of 207 differ by one day: it was done seven days ago, so a range that starts six
// days ago misses it.
it.each([
  ['the managers of a zone', `${IN_1}&filtro_tipo_usuario=3&zona=3&${range(3, 3)}`, ['202', '401']],
  ['a plan', `${IN_1}&codigo_plan=4&${range(3, 3)}`, ['401']],
  ['a chapter', `${IN_1}&codigo_plan=1&codigo_capitulo=103&${range(3, 3)}`, ['103']],
  ['another restaurant', `empresa=1&restaurante=3&${range(3, 3)}`, ['101', '201']],
  ['a chapter of another plan', `${IN_1}&codigo_plan=2&codigo_capitulo=103`, []],
  ['a day before all history', `${IN_1}&${range(400, 399)}`, []],
  ['a week in which it is done once', `${IN_1}&codigo_capitulo=207&${range(7, 1)}`, ['207']],
  ['days on which it is not due', `${IN_1}&codigo_capitulo=207&${range(6, 1)}`, []],
])('lists what was done: %s', async (_, query, codes) => {
  expect((await list(query)).map(({ codigo }) => codigo)).toEqual(codes);
});

it('offers the chapters of each restaurant once', async () => {
  const { reply } = await audit('GET', 'Capitulo/historical_elements');
  expect(reply.planes[0]).toEqual({ codigo_plan: '1', nombre_plan: 'Control de temperaturas' });
  expect(reply.planes_capitulos['3']).toEqual({
    1: [{ codigo_capitulo: '101', desc_capitulo: 'Cámaras del Mercado' }],
    2: [{ codigo_capitulo: '201', desc_capitulo: 'Limpieza del puesto' }],
  });
  expect(
    reply.planes_capitulos['1']['3'].map((one: { codigo_capitulo: string }) => one.codigo_capitulo),
  ).toEqual(['301', '302', '303', '304', '305']);
});

it('what is saved today is history at once, with its remedy and why its time was wrong', async () => {
  const late = { error_msg_hora: 'Demasiado tarde', registro_error_hora_especifica: true };
  const chapter = async () => (await list(`${IN_1}&codigo_capitulo=305`))[0];
  // Nothing is filled in today yet, so the last reading is yesterday's.
  expect(await chapter()).toMatchObject({ fecha: day(-1), cant_tareas: 0, cant_incidencias: 1 });

  // The path takes the day without hyphens, and one record of the chapter is sent.
  await audit('POST', `CapituloLectura/save-task/1/1/305/${day().replaceAll('-', '')}/0`, {
    lectura: [
      { codigo: '2', correcto: 'N', cumplimentado: 'S', accion_correctora_aplicar: { codigo: '3' }, ...late },
    ],
  });
  expect(await chapter()).toMatchObject({ fecha: day(), cant_tareas: 3, cant_incidencias: 1 });
  const [[date, today], yesterday] = (await readings('305')) as [[string, Past], [string, Past]];
  // One of four records is filled in, which makes 25 per cent and leaves the three tasks counted
  // above.
  expect([date, today.lectura_ptj_cumplimentados]).toEqual([written(day()), 25]);
  // Just the code of the remedy was sent; its description is added when the history is read.
  expect(today.lectura[1]).toMatchObject({
    ...late,
    accion_correctora_aplicar: { codigo: '3', accion_desc: 'Desechar el producto y anotar la merma' },
  });
  expect(yesterday[0]).toBe(written(day(-1)));
});

it('each reading has its own key, which is its date', async () => {
  // Four days give six readings, because the first and the last of them have two. Within a day the
  // later repetition comes first and bears the ' · 2'.
  const found = await readings('303', `${IN_1}&${range(4, 1)}`);
  const [one, two, three, four] = [1, 2, 3, 4].map((ago) => written(day(-ago)));
  expect(found.map(([key]) => key)).toEqual([`${one} · 2`, one, two, three, `${four} · 2`, four]);
  expect(found.map(([, { date }]) => date)).toEqual(found.map(([key]) => key));
});

it('an order that was picked is listed and has no records to show', async () => {
  expect(await list(`${IN_1}&codigo_plan=5&${range(1, 1)}`)).toHaveLength(1);
  // Its reading has an empty `lectura`, which the list accepts and the detail leaves out.
  expect(await readings('501')).toEqual([]);
});

it('has what its readers must cope with', () => {
  const past = (code: string, ago: number): Registro[] =>
    office().data.auditHistory.find(
      ({ codigo, fecha, restaurante }) => codigo === code && fecha === day(-ago) && restaurante === '1',
    )!.lectura;
  // One character stands for each record, in order, with '-' for an unanswered one: 'S--' is one
  // done and two open.
  const marks = (code: string, ago: number) =>
    past(code, ago)
      .map(({ correcto }) => correcto || '-')
      .join('');

  expect(marks('101', 1)).toBe('SNSS');
  expect(Number(past('101', 1)[1]!.valor)).toBeGreaterThan(2);
  expect([marks('103', 2), marks('103', 3)]).toEqual(['SS--', 'SSSS']); // its second phase stayed open, and didn't
  expect(marks('202', 2)).toBe('S--');
  expect(past('101', 3).map(({ valor }) => valor)).not.toEqual(past('101', 4).map(({ valor }) => valor));
  expect(past('305', 1)[1]!.error_msg_hora).toContain('30 min. vs 45.00 min.');
  // The photo named in a record has to exist in the store too, or a reader would ask for a picture
  // that isn't there.
  expect(office().data.recordPhotos.has(past('205', 30)[0]!.imagenes[0]!)).toBe(true);
});
