/*
 * These tests drive the audit routes over HTTP and compare the replies with the data the office
 * holds. list and listed show what the app is told, held shows the stored chapter with its lock
 * owners, and save sends a reading as a device would. Several tests work in steps, where each
 * request relies on what the one before it left. The last test needs no requests: it moves the
 * clock and looks at the time windows of the chapters.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { Capitulo } from '../../data/audit-records.ts';
import { auditChapters } from '../../data/audit.ts';
import { day } from '../../data/dates.ts';
import { useOffice } from '../spec-office.ts';

const { office, audit } = useOffice();

type Listed = Capitulo & { cant_tareas: number; cant_incidencias: number; cantidad_total: number };

/**
 * The query starts with the restaurant number and may carry further parameters. Object.values
 * turns both possible replies, an empty list and groups by plan, into one flat list.
 */
const list = async (query: string): Promise<Listed[]> => {
  const address = `Capitulo/today-summary-recurring-by-user?empresa=1&restaurante=${query}`;
  const { reply } = await audit('GET', address);
  return Object.values(reply as Record<string, Listed[]>).flat();
};
const listed = async (code: string) => (await list('1')).filter(({ codigo }) => codigo === code);
/**
 * This is the live object, and the first match: for a chapter with a template and repetitions that
 * need not be the reading just saved.
 */
const held = (code: string) =>
  office().data.auditChapters.find((one) => one.restaurante === '1' && one.codigo === code)!;
/**
 * The dashes are taken out of the day because the save route accepts digits only.
 */
const save = (code: string, body: unknown, device = 'DEMO', repetition = 0) =>
  audit(
    'POST',
    `CapituloLectura/save-task/1/1/${code}/${day().replaceAll('-', '')}/${repetition}`,
    body,
    device,
  );

it.each([
  ['1&filtro_tipo_usuario=3&zona=0', ['201', '202', '203', '204', '205', '206', '207', '401']],
  ['1&filtro_tipo_usuario=3&zona=null', ['201', '202', '203', '204', '205', '206', '207', '401']],
  ['1&filtro_tipo_usuario=3&zona=3', ['202', '401']],
  ['2&filtro_tipo_usuario=4', ['101', '202']],
  ['3&filtro_tipo_usuario=4', []],
])('lists the tasks of restaurant %s', async (query, codes) => {
  expect((await list(query)).map(({ codigo }) => codigo)).toEqual(codes);
});

it('answers a list where there is nothing, and the tasks of each plan where there is something', async () => {
  const address = 'Capitulo/today-summary-recurring-by-user?empresa=1&restaurante=3&filtro_tipo_usuario=';
  expect((await audit('GET', `${address}4`)).reply).toEqual([]);
  expect(Object.keys((await audit('GET', `${address}1`)).reply as object)).toEqual(['1', '2']);
});

it('an order to pick is a task until it has been picked', async () => {
  expect(await listed('501')).toMatchObject([{ numped: '6001' }]);
  // The order is changed in the office's own data, so the next listing already sees it as picked
  // and drops the task.
  office().data.saleOrders.find(({ numped }) => numped === '6001')!.estado = 'V';
  expect(await listed('501')).toEqual([]);
});

it('what came of a reading is there, and what did not come is as it was', async () => {
  const [before] = await listed('101');
  expect(before).toMatchObject({ cant_tareas: 4, cant_incidencias: 0, cantidad_total: 4 });

  // okChecked is no field that a person fills in, so it must not reach the stored record; nor must
  // the valor_maximo sent below.
  const warm = { codigo: '1', valor: 7.5, correcto: 'N', cumplimentado: 'S', okChecked: false };
  const { reply } = await save('101', {
    lectura: [
      { ...warm, accion_correctora: '0', accion_correctora_aplicar: { codigo: '2' }, valor_maximo: '99.00' },
      { codigo: '2', valor: 1, correcto: 'S', cumplimentado: 'S' },
    ],
    registros_muestreo_adicionales_grabar: [{ codigo: '4', valor: 3, cumplimentado: '' }],
  });
  expect(reply).toEqual({});
  const [first, second, third, fourth] = held('101').lectura;
  // The action to apply wins over the '0' sent beside it, and the limit stays at '4.00' despite
  // the '99.00' sent.
  expect(first).toMatchObject({ valor: 7.5, accion_correctora: '2', valor_maximo: '4.00' });
  expect(first).not.toHaveProperty('okChecked');
  expect(second?.fecha_cumplimentado).toContain(day());
  // The third record was not sent, so it must equal the copy listed before the save.
  expect(third).toEqual(before?.lectura[2]);
  // An empty cumplimentado is stored as 'N' and gets no date, though its value is kept.
  expect(fourth).toMatchObject({ valor: 3, cumplimentado: 'N', fecha_cumplimentado: '' });
  // Two of the four records are now 'S', which leaves 2 tasks, and the one 'N' in correcto makes 1
  // incident.
  expect((await listed('101'))[0]).toMatchObject({ cant_tareas: 2, cant_incidencias: 1 });
});

it('tells which records can not be, and stores the others', async () => {
  const { status, reply } = await save('101', {
    lectura: [
      { codigo: '1', valor: '3500', correcto: 'N', cumplimentado: 'S' },
      { codigo: '2', valor: '1', correcto: 'S', cumplimentado: 'S' },
      { codigo: '99', valor: '1' },
    ],
  });
  expect(status).toBe(200);
  expect(reply.Errores).toEqual([
    'El valor 3500 de «Cámara de carnes» no es posible',
    'El registro 99 ya no existe',
  ]);
  // The refused 3500 left record 1 empty, while record 2 was stored from the same request.
  expect(held('101').lectura.map(({ valor }) => valor)).toEqual(['', '1', '', '']);
});

it('a task that a device holds is for nobody else until it comes back', async () => {
  const path = `1/1/201/${day()}/0`;
  const lock = (block: boolean, device: string, client = `${device}-1`) =>
    audit('PUT', `CapituloLectura/offline/${path}`, {
      ...{ block, client_id_bloqueo: client, app_device_token_bloqueo: device },
    });
  const start = (device: string) =>
    audit('PUT', `CapituloLectura/${path}`, { fecha_inicio_cumplimentacion: `${day()} 08:00:00` }, device);
  const reading = { lectura: [{ codigo: '1', correcto: 'S', cumplimentado: 'S' }], bloqueado: 'N' };

  expect((await lock(true, 'DEMO')).reply).toMatchObject({
    ...{ bloqueado: 'S', client_id_bloqueo: 'DEMO-1', app_device_token_bloqueo: 'DEMO' },
  });
  const [seen] = await listed('201');
  // The list tells that the task is held but blanks both owner fields, so the holder can be
  // checked only in the stored data.
  expect(seen).toMatchObject({ bloqueado: 'S', client_id_bloqueo: '', app_device_token_bloqueo: '' });

  // Each request differs from the holder in its token or, with the token 'DEMO', in its client
  // number. They cover locking, unlocking, starting and saving.
  const refused = [
    await lock(true, 'RONDA'),
    await lock(false, 'RONDA'),
    await lock(true, 'DEMO', 'DEMO-2'),
    await start('RONDA'),
    await save('201', reading, 'RONDA'),
    await save('201', { ...reading, client_id_bloqueo: 'DEMO-2' }),
  ];
  expect(refused.map(({ status }) => status)).toEqual(refused.map(() => 409));
  // The refused starts and saves must leave no trace, so the start is still empty and the lock
  // still on.
  expect(held('201')).toMatchObject({ bloqueado: 'S', fecha_inicio_cumplimentacion: '' });

  expect((await save('201', { ...reading, client_id_bloqueo: 'DEMO-1' })).status).toBe(200);
  expect(held('201')).toMatchObject({ bloqueado: 'N', client_id_bloqueo: '', fecha_hora_bloqueo: '' });
  // The save above gave the task back through bloqueado 'N', so another device may now start it.
  expect((await start('RONDA')).status).toBe(200);
});

it('a reading is made as often as it is needed, or once where it is due once', async () => {
  const create = (code: string) =>
    audit('POST', `Capitulo/create-dynamic-chapter/1/1/${code}/${day()}`, {}).then(({ status }) => status);
  const repetitions = async (code: string) =>
    (await listed(code)).map(({ idRepeticion, isMock }) => (isMock ? 'new' : idRepeticion));

  // The template comes first as 'new', followed by the two repetitions that the data begins with.
  expect(await repetitions('303')).toEqual(['new', 0, 1]);
  expect(await create('303')).toBe(200);
  expect(await repetitions('303')).toEqual(['new', 0, 1, 2]);
  await save('303', { lectura: [{ codigo: '1', valor: 3, correcto: 'S', cumplimentado: 'S' }] }, 'DEMO', 2);
  // Each entry has two records to do; the save went to repetition 2, so only the last count falls
  // to 1.
  expect((await listed('303')).map(({ cant_tareas }) => cant_tareas)).toEqual([2, 2, 2, 1]);

  expect(await repetitions('207')).toEqual(['new']);
  expect(await create('207')).toBe(200);
  // This chapter is due once: its reading has taken the template's place, so the next attempt
  // answers 404.
  expect(await repetitions('207')).toEqual([0]);
  expect(await create('207')).toBe(404);
});

it('photos belong to their record', async () => {
  const files = `CapituloLectura/Registro/files/1/1/205/${day()}`;
  const send = async (name: string, content: string) => {
    const form = new FormData();
    // Latin-1 turns '\xff' into the single byte FF; as UTF-8 it would become two bytes and no
    // longer begin like a JPEG.
    form.append(name, new Blob([Buffer.from(content, 'latin1')]), name);
    const address = `${office().apiUrl}/api/plugins/tov_audit/Gestion/${files}/1?api_key=clave-api-demo`;
    return (await fetch(address, { method: 'POST', body: form })).json() as Promise<unknown>;
  };
  // The upload address leaves out the repetition, which then counts as 0 and stands in the path
  // before the file name.
  const path = `/imgs/registros_lectura/1/1/205/${day()}/1/0/filtro 1.jpg`;
  const served = async () => (await fetch(office().apiUrl + encodeURI(path))).status;

  expect(await send('filtro.jpg', '<script>')).toEqual({ error: 'El fichero «filtro.jpg» no es una imagen' });
  expect(await send('../../filtro 1.jpg', '\xff\xd8\xff\xe0')).toEqual([path]);
  // Sending the same name again must not list the photo twice.
  expect(await send('filtro 1.jpg', '\xff\xd8\xff\xe0')).toEqual([path]);
  expect(await served()).toBe(200);

  const remove = (record: string) => audit('PUT', `${files}/${record}/0`, { filename: 'filtro 1.jpg' });
  // Record 2 has one photo of another name, so nothing is deleted and the photo of record 1 is
  // still served.
  expect((await remove('2')).reply).toHaveLength(1);
  expect(await served()).toBe(200);
  expect((await remove('1')).reply).toEqual([]);
  expect(await served()).toBe(404);
});

// The real clock comes back even after a failed test, so no later test runs at the faked hour.
afterEach(() => vi.useRealTimers());
it.each(['00:05', '12:00', '23:55'])('at %s one task is due, one later and one was missed', (hour) => {
  vi.setSystemTime(`2026-03-28T${hour}:00`);
  const now = Date.now();
  // The chapters are built after the clock is set, so times reckoned from now follow the faked
  // hour. Each pair tells whether the window has opened and whether it is still open.
  const windows = auditChapters()
    .filter(({ codigo, restaurante }) => restaurante === '1' && ['101', '104', '105'].includes(codigo))
    .map(({ hora_minima, hora_maxima }) => [Date.parse(hora_minima) <= now, Date.parse(hora_maxima) >= now]);
  // In list order: open now, not yet open, and already closed. The hours near midnight check
  // windows that may cross into another day.
  expect(windows).toEqual([
    [true, true],
    [false, true],
    [true, false],
  ]);
});
