/*
 * Tests the label and barcode routes of a simulated office: finding productions, printing labels
 * again, scanning codes, free labels and the list of articles to code. Requests go through `call`
 * and `production`, while `office().data` gives direct access to the records behind them. Lots and
 * relative dates are computed from that data and from today, so the expectations don't go stale.
 */
import { expect, it } from 'vitest';
import { addArticles } from '../../additions/many-articles.ts';
import { day } from '../../data/dates.ts';
import { articleEan, lotCode } from '../../goods/lot-codes.ts';
import { useOffice } from '../spec-office.ts';

const { office, call, production } = useOffice();

const search = (query: Record<string, string>) => new URLSearchParams(query).toString();
const lotOf = (num_prod: string) =>
  office().data.productions.find((one) => one.num_prod === num_prod)?.lote ?? '';
/**
 * Turns a day such as 2027-03-09 into 09/03/2027, as labels show it.
 */
const written = (offset: number) => day(offset).split('-').reverse().join('/');
/**
 * Gives one list for each label, with the text of each field between ^FD and ^FS. The match is
 * lazy; a greedy one would run on to the last ^FS of the line.
 */
const texts = (reply: { impresiones_ip: { data: string }[] }) =>
  reply.impresiones_ip.map(({ data }) => [...data.matchAll(/\^FD(.*?)\^FS/g)].map(([, text]) => text));

it('the productions of a lot picker: those of a warehouse, by lot or by day, the newest first', async () => {
  const find = async (path: string, query: Record<string, string>) => {
    // The query is spread last, so a case can replace a default, as the one for restaurant 3 does.
    const asked = {
      empresa: '1',
      restaurante: '1',
      order_by: 'fecha desc, hora desc',
      limit: '20',
      ...query,
    };
    const { reply } = await production('GET', `${path}?${search(asked)}`);
    return (reply as { num_prod: string }[]).map(({ num_prod }) => num_prod);
  };
  const ended = 'almacen = 1 and finalizada = "S"';
  const since = `${ended} and fecha >= "${day(-3)}"`;
  // 1121 stands before 1130 because date and time decide the order, not the production number.
  expect(await find('all', { where: `${since} and articulo = 21` })).toEqual(['1121', '1130']);
  expect(await find('all', { where: `${ended} and articulo = 23 and lote = "${lotOf('1125')}"` })).toEqual([
    '1126',
    '1125',
  ]);
  expect(await find('all', { almacen: '2', where: 'articulo = 21' })).toEqual([]);
  expect(await find('get-producciones-subproducto/75', { where_produccion: since })).toEqual(['1127']);
  expect(await find('get-producciones-subproducto/75', { restaurante: '3' })).toEqual(['1047']);
});

it.each([
  ['the first weight that is valid', {}, ['Redondo de ternera asado en su jugo', '1.380 kg']],
  ['a weight and days', { peso: 2.5, dias_caducidad: 3 }, ['2.500 kg', `Caduca ${written(3)}`]],
  ['a date', { dias_caducidad: 3, fecha_caducidad: '2027-03-09' }, ['Caduca 09/03/2027']],
  ['a box, on another label', { es_etiqueta_totales: true, id_etiqueta: 2 }, ['CAJA', '1 unidades · Lote']],
  ['a subproduct', { subproducto_codigo: '75' }, ['Recortes de ternera para guiso', '0.640 kg']],
])('labels are printed anew with %s', async (_, wanted, found) => {
  // Each case overrides these defaults. With weight 0 the label falls back on a weight of the lot
  // itself, such as the 1.380 kg of the first case.
  const body = { num_etiquetas: 3, peso: 0, idImpresora: '1', id_etiqueta: 0, ...wanted };
  const { reply } = await production('POST', `reimprimir_etiquetas/1/1/${lotOf('1127')}`, body);
  const labels = texts(reply);
  expect(labels).toHaveLength(3);
  // Looks at the last of the three copies, so the wanted values must reach beyond the first. A
  // text may be just a part of its field.
  for (const text of found) expect(labels[2]).toContainEqual(expect.stringContaining(text));
});

it('a label that is printed anew is that of the piece that weighs as much', async () => {
  const { articulo, lote, detalles } = office().data.productions.find(({ num_prod }) => num_prod === '1127')!;
  const peso = 1.234;
  // The second piece gets the weight that is asked for, so the code must carry detail number 2;
  // number 1 would mean that the weight was not looked up.
  detalles[1]!.peso = String(peso);
  const body = { num_etiquetas: 1, peso, idImpresora: '1', id_etiqueta: 0 };
  const { reply } = await production('POST', `reimprimir_etiquetas/1/1/${lote}`, body);
  expect(texts(reply)[0]).toContain(lotCode({ articulo, lote, peso, num_det: 2 }));
});

it.each([
  ['an unknown lot', 'L/24 ñ', {}, 'No hay ninguna producción con el lote L/24 ñ'],
  ['no copies', '', { num_etiquetas: null }, 'El número de etiquetas no es válido'],
  ['what the lot has not given', '', { subproducto_codigo: 33 }, 'no ha salido Recortes de atún'],
])('no label is printed anew of %s', async (_, lot, wanted, error) => {
  // An empty lot in the table stands for the known one of production 1127. The encoding is needed
  // because the slash in "L/24 ñ" would otherwise split the path.
  const path = `reimprimir_etiquetas/1/1/${encodeURIComponent(lot || lotOf('1127'))}`;
  const { status, reply } = await production('POST', path, { num_etiquetas: 1, idImpresora: '1', ...wanted });
  expect([status >= 400, reply.error]).toEqual([true, expect.stringContaining(error)]);
});

it('a code that is scanned to label it again says whether it is of a subproduct, of which lot and weight', async () => {
  const scan = async (code: string) =>
    (await call('GET', `Articulo/CodigoEAN/1/${code}?atributos_devolver=codigo&check_si_es_subproducto=true`))
      .reply as unknown;
  // The code is built from a lot and a weight, and the scan must give back both along with the
  // article. The plain article code below carries neither.
  const label = lotCode({ articulo: '75', lote: lotOf('1127'), peso: 0.64, num_det: 1 });
  expect(await scan(label)).toEqual({ codigo: '75', is_subproducto: true, lote: lotOf('1127'), peso: 0.64 });
  expect(await scan(articleEan('21'))).toEqual({ codigo: '21', is_subproducto: false });
});

it('a free label has the text that was typed, whatever it holds, on any kind of label', async () => {
  // The uneven spaces and the `NaN` for the article belong to the request and must not upset the
  // result. The order expected below follows the names, hence codes that look unsorted.
  const offered = search({ where: " situacion='A'  and  impresora not in ('EPE')", order_by: 'nombre' });
  const { reply: labels } = await call('GET', `Impresion/Etiqueta/all?${offered}&idArticulo=NaN`);
  expect(labels.map(({ codigo }: { codigo: string }) => codigo)).toEqual(['2', '4', '1', '7', '5', '8']);

  const body = {
    nombre: 'Menú {del} día',
    tipo_etiqueta: '7',
    estado: '3',
    lote: '{lote}',
    fecha_caducidad: '09/03/2027',
    cantidad_etiquetas: 2,
    idImpresora: '1',
  };
  const print = (changes = {}) => call('POST', 'Impresion/Etiqueta/print/1/1', { ...body, ...changes });
  // `_7B` is the hex form of `{`, which the printer turns back into the character, so a typed
  // "{lote}" comes out as typed.
  const label = [
    'Menú {del} día',
    'DESCONGELADO: NO VOLVER A CONGELAR',
    'Lote _7Blote}',
    'Caduca 09/03/2027',
  ];
  expect(texts((await print()).reply)).toEqual([label, label]);
  // Each entry spoils one field of a body that is otherwise valid, so a refusal can only come from
  // that field.
  for (const wrong of [
    { nombre: ' ' },
    { estado: '9' },
    { cantidad_etiquetas: 1.5 },
    { fecha_caducidad: '' },
  ]) {
    expect((await print(wrong)).status).toBeGreaterThanOrEqual(400);
  }
});

it('the barcode list has a row for each article, narrowed by what texts contain', async () => {
  const find = async (query: Record<string, string>) => {
    const asked = search({ tipo_articulo: "'C','CV','V'", origin: 'asignacion_codigo_barras', ...query });
    // List and count get the same query, paging included, which shows whether the count ignores
    // the paging.
    const { reply: rows } = await call('GET', `Articulo/1?${asked}`);
    const { reply } = await call('GET', `Articulo/count/1?${asked}`);
    return {
      codes: (rows as { codigo: string }[]).map(({ codigo }) => codigo),
      count: reply.count as string,
    };
  };
  const missing = { only_without_barcode: 'true' };
  // Twelve articles lack a barcode: skipping ten leaves two on the page, while the count stays at
  // 12.
  expect(await find({ ...missing, offset: '10', limit: '30' })).toEqual({
    codes: ['111', '112'],
    count: '12',
  });
  // The filter is one phrase with its space, not separate words, and ignores case.
  expect(await find({ filtro_articulo: 'ROJO EN' })).toEqual({ codes: ['65'], count: '1' });
  // Two providers supply it.
  expect(await find({ filtro_articulo: 'agria' })).toEqual({ codes: ['59'], count: '1' });
  // Both filters match only a part of the provider's name and of its article code.
  expect(await find({ filtro_proveedor_nombre: 'guadalh', filtro_cod_art_prov: '-6' })).toMatchObject({
    codes: ['68', '69'],
  });
  // `%` is an ordinary character here, not a wildcard, so only names that contain it are found.
  expect(await find({ filtro_articulo: '%' })).toEqual({ codes: ['72', '122'], count: '2' });

  // With its new code article 111 leaves the list of those without one, which shrinks from 12 to
  // 11.
  await call('POST', 'Articulo/CodigoEAN/1/8400000000017/111', { unidades: 6 });
  expect((await find(missing)).codes).not.toContain('111');
  // Without `tipo_articulo` all kinds are searched. The row shows the code just given, as a list.
  const { reply } = await call('GET', `Articulo/1?origin=asignacion_codigo_barras&filtro_articulo=orujo`);
  expect(reply).toMatchObject([
    { cod_ean: ['8400000000017'], proveedor: '18', proveedor_nom_comerc: 'Vinos y Licores Aldana' },
  ]);

  // The 11 that are left and 1200 more make 1211. Limit 0 must return them all at once, not an
  // empty page.
  addArticles(office().data, 1200);
  const all = await find({ ...missing, limit: '0' });
  expect([all.codes.length, all.count]).toEqual([1211, '1211']);
});
