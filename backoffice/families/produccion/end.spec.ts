/*
 * Follows productions from their first pieces to their end, over HTTP, and checks after each step
 * what lies in the stock. `stock` gives the kilos and units of a lot as text, and `production`
 * sends a request and gives back its status and reply. Where a request has to be refused, `keep`
 * takes a picture of the records beforehand and compares it afterwards. The amounts follow from
 * one step to the next, so the order of the calls within a test matters.
 */
import { describe, expect, it, vi } from 'vitest';
import { startLabelPrinter } from '../../equipment/label-printer.ts';
import { useOffice } from '../spec-office.ts';

const { office, call, production, stock } = useOffice();

const find = (number: string) => office().data.productions.find(({ num_prod }) => num_prod === number)!;
/** Tells whether anything has changed since. */
const keep = () => {
  const state = () => {
    const { productions, producedSubproducts, lots } = office().data;
    return { productions, producedSubproducts, lots };
  };
  // The copy is needed because `state` hands out the live records: without it they would be
  // compared with themselves and always be equal.
  const before = structuredClone(state());
  return () => expect(state()).toEqual(before);
};

it('a production ends once, and what it gave lies in the stock until it is taken back', async () => {
  const { lote, lote_formateado } = find('1201');
  await production('GET', 'finalizar/1/1/1201/1/21?peso_real=12.5&peso_etiquetado=12.48');
  expect(find('1201')).toMatchObject({ finalizada: 'S', idBalanza: '0' });
  // The stock gets the real weight of 12.5, not the 12.48 on the labels.
  expect(stock(lote)).toEqual(['12.500', '5']);

  const unchanged = keep();
  // Each of these has to be refused with the same exception, and so has a new piece; `unchanged`
  // then covers the five attempts together.
  for (const action of ['finalizar', 'finalizar-orden-fabricacion', 'pausa', 'continua-produccion-pausada']) {
    expect(await production('GET', `${action}/1/1/1201/1/21`)).toMatchObject({
      status: 409,
      reply: { error: expect.stringMatching(/^ProduccionYaFinalizadaException: La producción 1201_1/) },
    });
  }
  expect((await production('POST', 'Detalle/1/1/1201/1/0/21', { peso: 1, unidades: 1 })).status).toBe(409);
  unchanged();

  // For this production the short `lote` is unknown here and `lote_formateado` is the one that
  // works, although `stock` is asked by the short one.
  expect((await production('GET', `anular/1/1/21/${lote}/2.5`)).status).toBe(404);
  await production('GET', `anular/1/1/21/${lote_formateado}/2.496`);
  // 12.500 less the label of 2.496 leaves 10.004, and one of the five units goes with it.
  expect(stock(lote)).toEqual(['10.004', '4']);
  await production('DELETE', '1/1/1201/1/21');
  // The lot isn't removed with its production: it stays in the list with nothing in it.
  expect(stock(lote)).toEqual(['0.000', '0']);
  // The raw material is back too: 30.650 is what this lot holds when the production takes nothing
  // from it.
  expect(stock('TR-5510')).toEqual(['30.650', '5']);
});

it('a production takes pieces while it is paused, and none once it has ended', async () => {
  const records = [
    ['POST', 'Detalle/1/1/1204/1/0/32', { peso: 1, unidades: 1, detalle_fake: 'S' }],
    ['POST', 'Subproducto/Detalle/1/1/1204/1/0/75', { peso: 1, unidades: 1 }],
    ['POST', 'Detalle/precinto/1/1/1204/1/32/BR730000', {}],
    ['DELETE', 'Detalle/seleccion/1/1/1204/1/1/32/BR730010', {}],
  ] as const;
  // The same four requests are sent twice, before the end and after it. They go one after the
  // other, since they change the same production.
  const answers = async () => {
    const statuses: number[] = [];
    for (const [method, path, body] of records) statuses.push((await production(method, path, body)).status);
    return statuses;
  };
  // If the production weren't paused to begin with, the four answers of 200 would prove nothing
  // about a pause.
  expect(find('1204').pausada).toBe('S');
  expect(await answers()).toEqual([200, 200, 200, 200]);
  await production('GET', 'finalizar/1/1/1204/1/32');
  const unchanged = keep();
  expect(await answers()).toEqual([409, 409, 409, 409]);
  unchanged();
});

it('an order of manufacture is labelled after its end, and then closed for good', async () => {
  const printer = await startLabelPrinter();
  // The printers are all pointed at the one started here, so that whatever is printed arrives in
  // `printer.labels`.
  for (const record of office().data.printers) record.ip = printer.host;
  const { lote } = find('1218');
  await production(
    'GET',
    'finalizar-orden-fabricacion/1/1/1218/1/80?unidades=4&peso=9.5&numlabels=2&idImpresora=1',
  );
  // The labels travel over a connection of their own, so the test waits for them instead of
  // counting at once.
  await vi.waitFor(() => expect(printer.labels.map(({ bytes }) => String(bytes))).toHaveLength(2));
  // The label names the whole 9.500 kg, not the half that two labels might suggest.
  expect(String(printer.labels[0]?.bytes)).toContain('9.500 kg');
  await printer.close();

  const waiting = async () => {
    const where =
      'where=ifnull(pendiente_cierre_definitivo,"") = "S"&produccionesByAreaProd=true&detalles=true';
    const { reply } = await production('GET', `all?empresa=1&restaurante=1&${where}`);
    // The reply groups the productions under keys, so the groups are joined before the numbers are
    // read.
    return Object.values(reply as Record<string, { num_prod: string }[]>)
      .flat()
      .map(({ num_prod }) => num_prod);
  };
  expect(await waiting()).toContain('1218');

  const label = { unidades: 1, detalle_fake: 'N', idImpresora: '1', idEtiqueta: '1' };
  for (const peso of [4.6, 4.7]) await production('POST', 'Detalle/1/1/1218/1/0/80', { ...label, peso });
  expect((await production('GET', 'pausa/1/1/1218/1/80')).status).toBe(200); // frees the scale
  // The two final labels add up to 9.3 kg and 2 units, but what was stated at the end goes on
  // counting until the close.
  expect(find('1218')).toMatchObject({ peso: '9.500', unidades: '4' });

  const close = (real: string) =>
    production(
      'GET',
      `cerrar-definitivamente-produccion/1/1/1218/1/80?peso_etiquetado=9.3&unidades_etiquetadas=2&${real}`,
    );
  // A real weight without real units is refused, and the stock keeps the stated 9.500 and 4.
  expect((await close('peso_real=9&unidades_reales=0')).status).toBe(400);
  expect(stock(lote)).toEqual(['9.500', '4']);
  // With both real amounts at 0 the labelled ones take over: 4.6 and 4.7 make 9.300, in 2 units.
  expect((await close('peso_real=0&unidades_reales=0')).status).toBe(200);
  expect(stock(lote)).toEqual(['9.300', '2']);
  await production('GET', `anular/1/1/80/${lote}/4.7`);
  // 9.300 less the annulled label of 4.7 leaves the other one, 4.600.
  expect(stock(lote)).toEqual(['4.600', '1']);
  expect(await waiting()).not.toContain('1218');
  // Closing works once: the production no longer waits for it, so a second attempt is a conflict.
  expect((await close('peso_real=0&unidades_reales=0')).status).toBe(409);
});

it('pieces of a fixed weight are made in one go, of the oldest goods in stock', async () => {
  const { reply } = await production('POST', '1/1/1/24', {
    idBalanza: 0,
    codigo_empleado: '4',
    lote: 'MI-LOTE',
  });
  // The number of the new production is known from the reply alone, and the later paths are built
  // on it.
  const key = `1/1/${reply.num_prod}/1`;
  const { reply: recipe } = await production('GET', `escandallo/${key}/24?peso=6&unidades=6`);
  // Six pieces of 0.18 kg weigh 1.080, and the 0.030 of `merma_restar` on top make 1.110.
  expect(recipe).toMatchObject([{ codigo: '55', cantidad_total_restar: '1.110', merma_restar: '0.030' }]);

  const detail = { unidades: 6, cantidad_etiquetas_imprimir: 6, peso: 1.08, idImpresora: '1' };
  const { reply: printed } = await production('POST', `Detalle/${key}/1/24`, detail);
  expect(printed.impresiones_ip).toHaveLength(6);
  // The weight is shared out among the labels: 1.08 over 6 gives 0.180 each.
  expect(printed.impresiones_ip[0].data).toContain('0.180 kg');
  // No lot is named here, so the goods come from the oldest one: 6.150 less 1.110 leaves 5.040.
  await production('POST', `MateriaPrima/${key}/55/24`, { ...recipe[0], cantidad_restada: '1.110' });
  expect(stock('TR-5498')).toEqual(['5.040', '2']);

  await production('GET', `finalizar/${key}/24`);
  await production('GET', 'anular/1/1/24/MI-LOTE/0.18');
  // Annulling one label of 0.18 takes a single piece out of 1.080, which leaves 0.900 and 5 units.
  expect(stock('MI-LOTE')).toEqual(['0.900', '5']);
});

describe('what a production gives besides', () => {
  const details = async () => {
    // Box 0 stands for no box and is sorted as 999, so those details come last, as '0/7' does
    // below.
    const order = ' case when num_caja=0 then 999 else num_caja end, num_det';
    const key = 'empresa=1&restaurante=1&num_prod=1214&num_lin=1';
    const { reply } = await production('GET', `Subproducto/Detalle/all?${key}&articulo=75&order_by=${order}`);
    return (reply as { num_caja: string; num_det: string }[]).map(
      ({ num_caja, num_det }) => `${num_caja}/${num_det}`,
    );
  };
  const record = (body: object) => production('POST', 'Subproducto/Detalle/1/1/1214/1/0/75', body);
  const total = () => {
    const found = office().data.producedSubproducts.find(({ art_asociado }) => art_asociado === '75');
    return [found?.pesoVolRestado, found?.unidRestadas];
  };

  it('goes into boxes, with its tares and its labels', async () => {
    const { reply } = await record({ unidades: 1, peso: 0.6, idImpresora: '1' });
    expect(reply).toMatchObject({ num_caja: '2', impresiones_ip: [{}] });
    // A tare has a negative weight and no units, and it gets no label.
    expect(await record({ unidades: 0, peso: -0.18, es_tara: 'S' })).toMatchObject({
      reply: { impresiones_ip: [] },
    });
    expect(await details()).toEqual(['1/1', '1/2', '1/3', '1/4', '2/5', '2/6', '0/7']);
    // The details weighed 2.580 before; 0.6 more and 0.18 of tare less make 3.000.
    expect(total()).toEqual(['3.000', '5']);

    const { reply: box } = await production('POST', 'Subproducto/Detalle/relabel-box/1/1/1214/1/6/75', {});
    expect(box.impresiones_ip).toHaveLength(1);

    await production('DELETE', 'Subproducto/Detalle/multiple/1/1/1214/1/75', {
      body: [{ num_det: '2' }, { num_det: '6' }],
    });
    // The total falls by 0.4 and not by the 0.6 just weighed, because detail 2 is a tare and gives
    // 0.2 back when it goes.
    expect(total()).toEqual(['2.600', '4']);
    expect(await details()).not.toContain('1/2');
  });

  it('is in the stock once the production has ended', async () => {
    await production('GET', 'finalizar/1/1/1214/1/74');
    // What came besides shares the lot code of the production, so one code finds three records,
    // each under its own article.
    const lots = office().data.lots.filter(({ lote }) => lote === find('1214').lote);
    expect(lots.map(({ articulo, kgs }) => [articulo, kgs])).toEqual([
      ['74', '4.880'],
      ['75', '2.580'],
      ['76', '2.000'],
    ]);
  });
});

it('the lots of an ingredient are corrected together, and take what is stated at the end', async () => {
  const key = '1/1/1201/1/55/21';
  const lots = { art_asociado: '55', lotes: ['TR-5510', 'TR-5498'], pesos: [6, 2], units: [0, 0] };
  await production('POST', 'update-materia-prima/1/1/1201/1/21', { materia_prima: [lots] });
  await production('PUT', `MateriaPrima/Lote/multiple/${key}`, {
    body: [
      { num_lote: '1', pesoVolRestado: 5, unidRestadas: 0 },
      { num_lote: '2', pesoVolRestado: null, unidRestadas: 0 },
    ],
  });
  // The first lot goes from 6 kg taken to 5, and `null` for the second counts as 0, so it has its
  // 6.150 back in full.
  expect([stock('TR-5510')[0], stock('TR-5498')[0]]).toEqual(['25.650', '6.150']);
  await production('POST', `MateriaPrima/${key}`, { cantidad_restada: 6.5, cantidad_merma_real: 0.25 });
  // Of the 6.5 kg stated, 5 are already taken from the first lot; the missing 1.5 comes from the
  // second, 6.150 less 1.5. The waste of 0.25 isn't taken on top.
  expect([stock('TR-5510')[0], stock('TR-5498')[0]]).toEqual(['25.650', '4.650']);
  const { reply } = await production('GET', '1/1/1201/1/21?devolver_detalle=true&atributos_devolver=codigo');
  // `length` checks how many pieces there are without spelling them out.
  expect(reply).toMatchObject({
    articulo: { codigo: '21' },
    detalle: { length: 5 },
    materia_prima: [{ articulo: '55', articulo_produccion: '21', cantidad_merma_real: '0.250' }],
  });
});

describe('refuses and leaves everything as it was', () => {
  // The goods weigh 2.580, so this tare would leave nothing.
  const tare = { unidades: 0, peso: -2.58, es_tara: 'S' };
  // Number 1 exists and 99 doesn't: the request must fail as a whole, without annulling the first
  // on the way.
  const unknown = { body: [{ num_det: '1' }, { num_det: '99' }] };
  it.each([
    ['the end of an order that nobody started', 'GET', 'finalizar/1/1/1206/1/26', undefined, 409],
    [
      'labels without a printer',
      'GET',
      'finalizar-orden-fabricacion/1/1/1218/1/80?peso=9&numlabels=1',
      undefined,
      404,
    ],
    [
      'to close a production that runs',
      'GET',
      'cerrar-definitivamente-produccion/1/1/1218/1/80',
      undefined,
      409,
    ],
    ['a label of an unknown lot', 'GET', 'anular/1/1/21/NO/2.496', undefined, 404],
    ['a piece without a weight', 'POST', 'Detalle/1/1/1202/1/0/28', { unidades: 1, peso: null }, 400],
    ['a piece that is not there', 'DELETE', 'Detalle/multiple/1/1/1201/1/21', unknown, 404],
    [
      'a piece of what came besides that is not there',
      'DELETE',
      'Subproducto/Detalle/multiple/1/1/1214/1/75',
      unknown,
      404,
    ],
    ['a tare as heavy as the goods', 'POST', 'Subproducto/Detalle/1/1/1214/1/0/75', tare, 400],
    [
      'a lot that it did not take',
      'PUT',
      'MateriaPrima/Lote/multiple/1/1/1201/1/55/21',
      { body: [{ num_lote: '1' }, { num_lote: '9' }] },
      404,
    ],
    [
      'an ingredient that is not in the recipe',
      'POST',
      'MateriaPrima/1/1/1201/1/85/21',
      { cantidad_restada: 1 },
      404,
    ],
  ])('%s', async (_, method, path, body, status) => {
    // The picture is taken before the request, so even a change made just before the refusal would
    // show.
    const unchanged = keep();
    expect(await production(method, path, body)).toMatchObject({
      status,
      reply: { error: expect.any(String) },
    });
    unchanged();
  });
});

it('the code of a label names its lot and weight, that of an article the article alone', async () => {
  const { reply } = await production('POST', 'Detalle/1/1/1202/1/0/28', {
    unidades: 1,
    peso: 2.485,
    idImpresora: '1',
  });
  // The pattern takes the text of the barcode out of the printer's commands: what stands between
  // `^FD` and `^FS`.
  const label = /BCN,90\^FH\^FD(\w+)\^FS/.exec(reply.impresiones_ip[0].data)?.[1] ?? '';
  const read = (code: string) =>
    call('GET', `Articulo/CodigoEAN/1/${code}?atributos_devolver=codigo,desc_corta`);
  const article = { codigo: '28', desc_corta: 'Salsa de tomate casera' };
  // `toEqual` allows no other fields: the two that were asked for, plus the lot and weight that
  // the label brings.
  expect((await read(label)).reply).toEqual({ ...article, lote: find('1202').lote, peso: 2.485 });
  // The 13 characters from the fourth on are the article's own code within the label; read alone,
  // they bring no lot or weight.
  expect((await read(label.slice(3, 16))).reply).toEqual(article);
});
