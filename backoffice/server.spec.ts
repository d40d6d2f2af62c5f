/*
 * Tests the back office from outside, with real HTTP requests, and steers it through the object
 * that startBackOffice returns: that object expires tokens, loads the scale, queues labels, and
 * fakes failures and delays. Each test gets an office of its own, started before it and closed
 * after it. Most expectations compare whole replies, so a field too many fails as well as one that
 * is missing.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { labelJobs } from './equipment/label-jobs.ts';
import { startBackOffice, type BackOffice } from './server.ts';

const KEY = 'api_key=clave-api-demo';
let backOffice: BackOffice;

beforeEach(async () => {
  // Port 0 lets the system pick a free one, so the address has to be read from the office each
  // time.
  backOffice = await startBackOffice({ port: 0 });
});
afterEach(() => backOffice.close());

/**
 * A body makes it a POST, even an empty object; without one it is a GET. The reply has to be JSON,
 * or reading it throws.
 */
async function call(path: string, body?: unknown) {
  const response = await fetch(`${backOffice.apiUrl}/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'Content-Type': 'application/json' },
    body: body ? JSON.stringify(body) : undefined,
  });
  return { status: response.status, reply: await response.json() };
}

/**
 * The demo's users have their name as password.
 */
async function login(name = 'demo') {
  return (await call(`api/Auth/login/?${KEY}&user=${name}&password=${name}`)).reply.token as string;
}

describe('who may ask', () => {
  // Each row holds a path, the status and the whole reply; the path becomes the test's title. An
  // unknown device gets an empty list from one call but a 401 from the other.
  it.each([
    ['api/AppDevice/all?auth_token=NADA', 200, []],
    ['api/AppDevice/Config/all?auth_token=NADA', 401, { error: 'auth_token no válido' }],
    [`api/Auth/login/?${KEY}&user=demo&password=mal`, 401, { error: 'La contraseña no es válida' }],
    [
      `api/Auth/login/?${KEY}&user=x&password=x`,
      401,
      { error: 'El nombre de usuario indicado no está registrado' },
    ],
    ['api/ElementoGestion/Restaurante/all?&t=1', 401, { error: 'Falta la clave de la API' }],
    ['api/ElementoGestion/Restaurante/all?api_key=otra', 401, { error: 'La clave de la API no es válida' }],
    [`api/ElementoGestion/Almacen/1/1/77?${KEY}`, 404, { error: "No existe el elemento ''Almacen''" }],
  ])('%s', async (path, status, reply) => {
    expect(await call(path)).toEqual({ status, reply });
  });

  it('refuses an expired token until the request is repeated with a new one after it', async () => {
    const old = await login();
    // Ends the first token; the login further down comes after this and so yields a valid one.
    backOffice.expireTokens();
    const path = `api/ElementoGestion/Restaurante/1?token=${old}&t=1`;
    expect(await call(path)).toMatchObject({
      status: 401,
      reply: { error: 'La sesión del usuario ha caducado' },
    });
    // The address now carries token twice, the old one first, so the last one has to count.
    expect(await call(`${path}&token=${await login()}`)).toMatchObject({
      status: 200,
      reply: { codigo: '1' },
    });
  });
});

it('keeps what a device saves and gives it back as texts with their types', async () => {
  // One value of each kind: text, number, true, false, an object, and a key whose type comes with
  // the request.
  const values = {
    cod_restaurante: '2',
    max_qty_articles_in_inventories: 900,
    picking_by_route: true,
    use_cam_as_barcode_reader: false,
    almacen_configurado: { almacen: '4', nombre: 'Cocina Puerto' },
    nuevo: '7',
  };
  // Types are sent for two of the keys only; the others must come back with a type all the same.
  await call(`api/AppDevice/Config/saveconfig/1/1/1?${KEY}`, {
    values,
    param_data: { picking_by_route: { tipo_parametro: '1' }, nuevo: { tipo_parametro: '2' } },
  });

  const { reply } = await call('api/AppDevice/Config/all?auth_token=DEMO');
  const saved = reply.filter(({ clave }: { clave: string }) => clave in values);
  // Compared as sets because the order of the settings doesn't matter. True and false come back as
  // 1 and 0, and the object as JSON text.
  expect(new Set(saved)).toEqual(
    new Set([
      { clave: 'cod_restaurante', valor: '2', tipo_parametro: '2' },
      { clave: 'max_qty_articles_in_inventories', valor: '900', tipo_parametro: '0' },
      { clave: 'picking_by_route', valor: '1', tipo_parametro: '1' },
      { clave: 'use_cam_as_barcode_reader', valor: '0', tipo_parametro: '0' },
      {
        clave: 'almacen_configurado',
        valor: '{"almacen":"4","nombre":"Cocina Puerto"}',
        tipo_parametro: '2',
      },
      { clave: 'nuevo', valor: '7', tipo_parametro: '2' },
    ]),
  );
  // The saved restaurant must also appear in the record of the device itself.
  expect((await call('api/AppDevice/all?auth_token=DEMO')).reply).toMatchObject([{ restaurante: '2' }]);
});

it('answers the lists of a login in one reply, each by its own query', async () => {
  // The names are parted by a comma and a space, and one of them is unknown. Each list has its own
  // query, which may be empty.
  const { reply } = await call(`api/Sistema/Config/Zantivo/get-app-params?${KEY}`, {
    parametros: 'idioma, desconocido, mostrar_coste',
    entidades: JSON.stringify({
      TipoMerma: '',
      Impresoras: {
        empresa: '1',
        restaurante: '1',
        where: 'TipoImpresora=6 OR TipoImpresora=7',
        order_by: 'nombre desc',
        atributos_devolver: 'codigo, TipoImpresora',
      },
    }),
  });
  // Arrays have to agree in length here, so the unknown parameter must be left out and not
  // answered with a blank.
  expect(reply).toMatchObject({
    Config: [
      { clave: 'idioma', valor: '1' },
      { clave: 'mostrar_coste', valor: 'S' },
    ],
    TipoMerma: backOffice.data.wasteTypes,
  });
  // Exact, so only the two attributes asked for may appear, though the sorting goes by a name that
  // isn't among them.
  expect(reply.Impresoras).toEqual([
    { codigo: '1', TipoImpresora: '7' },
    { codigo: '2', TipoImpresora: '6' },
    { codigo: '3', TipoImpresora: '6' },
  ]);
});

it('gives the weight of each piece once and says what else the scale wants', async () => {
  // Looks at scale 1 unless another is named, which is the one that the pan below belongs to.
  const weigh = async (scale = '1') =>
    (await call(`api/Perifericos/Balanza/peso/1/1/${scale}?${KEY}`)).reply as object;
  const pan = backOffice.scale('1');
  const refused = (error: string, peso: number) => ({ Exception: expect.any(String), error, peso });

  pan.put(1.25);
  expect(await weigh()).toEqual({ peso: 1.25 });
  pan.shake();
  // A refusal still tells the weight on the pan.
  expect(await weigh()).toEqual(refused('Espere a que se estabilice el peso.', 1.25));
  pan.put(1.3);
  // The 1.25 was given out and the pan has not been empty since, so even a different weight is
  // refused.
  expect(await weigh()).toEqual(refused('Retire el producto de la balanza antes de pesar de nuevo.', 1.3));
  pan.empty();
  expect(await weigh()).toEqual(refused('Ponga producto en la balanza.', 0));
  // Nobody has to look while the pan is empty.
  pan.put(0.4);
  // Emptying the pan before this made the next piece count as new.
  expect(await weigh()).toEqual({ peso: 0.4 });

  pan.fail('La balanza no responde');
  expect(await weigh()).toEqual(refused('La balanza no responde', 0));
  // Scale 4 has an error of its own, which shows that the failure above belongs to scale 1.
  expect(await weigh('4')).toEqual(refused('El servidor no tiene conectada esta balanza.', 0));
});

it('answers labels with the next POST that succeeds, filled in and in their encodings', async () => {
  const [article] = backOffice.data.articles;
  // The later fields win, so the two texts at the end replace those of the article and the
  // production. They hold the characters that are special in a label: a caret starts a command,
  // and an underscore starts an escape.
  const record = {
    ...article,
    ...backOffice.data.productions[0],
    desc_corta: 'Menú ^XZ',
    codigo_lote: 'A_1',
  };
  // Three labels are asked for and two jobs expected, so the third must yield none. In the first,
  // the caret becomes _5E and the underscore _5F, their hexadecimal codes; otherwise the ^XZ in
  // the name would end the label early.
  const jobs = labelJobs(backOffice.data, '1', ['1', '2', '3'], record);
  expect(jobs).toMatchObject([
    {
      codigo: '1',
      ip: '127.0.0.1',
      encoding: 'utf8',
      data: expect.stringMatching(/FDMenú _5EXZ\^.*FDA_5F1\^/),
    },
    { codigo: '2', encoding: 'cp1252' },
  ]);

  backOffice.printOnNextReply(jobs);
  const saving = () => call(`api/AppDevice/Config/saveconfig/1/1/1?${KEY}`, { values: {} });
  // Makes the saving fail while the jobs are waiting; the failed reply must neither carry them nor
  // use them up.
  const repair = backOffice.answer(/saveconfig/, { error: 'Sin memoria' });
  expect((await saving()).reply).toEqual({ error: 'Sin memoria' });
  repair();
  expect((await saving()).reply).toEqual({ ok: true, impresiones_ip: jobs });
  // The jobs went out with the reply before, so they must not be printed twice.
  expect((await saving()).reply).toEqual({ ok: true });
});

describe('the catalogue', () => {
  const names = 'desc_corta, codigo';
  // Mixes both kinds of quotes and has spare spaces, which the reading of conditions must put up
  // with.
  const bought = `situacion != "B" and  tipo_articulo != 'V' `;

  // The codes are compared in order, so the sorting is tested too. A search takes words in any
  // order, in part and without accents: "JAMON croq" finds article 25, the croquetas de jamón.
  // With active_only off, article 20 joins it.
  it.each([
    [
      { where: `familia = "2" and subfamilia = "6" and ${bought}` },
      ['39', '81', '82', '83', '40', '41', '42'],
    ],
    [{ where: `${bought} and maeart.codigo = 25`, filtro_articulo: '' }, ['25']],
    [{ where: bought, filtro_articulo: 'JAMON croq', limit: '100' }, ['25']],
    [{ filtro_articulo: 'croquetas', active_only: 'false' }, ['25', '20']],
    [{ limit: '2' }, ['21', '22']],
  ])('%j', async (query, codes) => {
    // The row's query is spread last, so it can turn active_only off.
    const asked = new URLSearchParams({ active_only: 'true', atributos_devolver: names, ...query });
    const { reply } = await call(`api/ElementoGestion/Articulo/1?${KEY}&${asked}`);
    expect(reply.map(({ codigo }: { codigo: string }) => codigo)).toEqual(codes);
  });

  it('tells of recipes and costs only when asked', async () => {
    // Only the first equals sign parts name from value, so the condition arrives as codigo=28.
    const path = `api/ElementoGestion/Articulo/1?${KEY}&where=codigo=28&atributos_devolver=codigo`;
    expect((await call(path)).reply).toEqual([{ codigo: '28' }]);
    expect((await call(`${path}&get_if_has_escandallo=true&get_ultimo_coste=true`)).reply).toEqual([
      { codigo: '28', tiene_escandallo: true, ultimo_coste: '2.1500' },
    ]);
  });

  it('counts the articles in use of each subfamily, and has a picture for each', async () => {
    const { reply } = await call(`api/ElementoGestion/Subfamilia/families-subfamilies?${KEY}&empresa=1`);
    const counts = reply.flatMap(({ subfamilias }: { subfamilias: { articles_count: string }[] }) =>
      subfamilias.map(({ articles_count }) => Number(articles_count)),
    );
    const inUse = backOffice.data.articles.filter(({ situacion }) => situacion === 'A');
    // The counts are texts and were turned into numbers above; their sum agrees only if no article
    // in use is left out or counted twice.
    expect(counts.reduce((sum: number, count: number) => sum + count)).toBe(inUse.length);
    // A subfamily without articles is listed too, with 0.
    expect(counts).toContain(0);

    // Articles without a large picture are skipped; the others are asked for both sizes.
    const addresses = inUse.flatMap(({ foto_grande, path_imagen }) =>
      foto_grande ? [path_imagen, `/imgs/articulos_grande/${foto_grande}`] : [],
    );
    for (const address of [...addresses, '/images/skins_frontoffice/default/fondos/COLOR4.bmp']) {
      const picture = await fetch(backOffice.apiUrl + address);
      // The address stands on both sides so that a failure shows which picture it was.
      expect([address, picture.headers.get('Content-Type')]).toEqual([address, 'image/svg+xml']);
    }
  });
});

it('names a call that it does not know, to the caller and on the console', async () => {
  // Catches the message for the check below and keeps it out of the test's output.
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { status, reply } = await call(`api/ElementoGestion/Inventado/all?${KEY}`);
  expect([status, reply.error]).toEqual([404, expect.stringContaining('ElementoGestion/Inventado/all')]);
  expect(log).toHaveBeenCalledWith(expect.stringContaining('ElementoGestion/Inventado/all'));
  log.mockRestore();
});

it('plays the bad days: a failure, a late reply, a server gone and back', async () => {
  const path = 'api/ElementoGestion/Restaurante/1';
  // Takes an exact path or, as further down, a pattern, and stays in force until the returned
  // function is called.
  const repair = backOffice.answer(path, { error: 'Sin memoria' }, 503);
  expect(await call(`${path}?${KEY}`)).toEqual({ status: 503, reply: { error: 'Sin memoria' } });
  repair();

  const release = backOffice.holdBack(/Restaurante/);
  const arrived = vi.fn();
  // Not awaited, since it can't finish before the release.
  const late = call(`${path}?${KEY}`).finally(arrived);
  // A whole round trip to another address passes, which gives the held reply time to slip through
  // if it wasn't really held.
  await call(`api/ElementoGestion/AreasProduccion/all?${KEY}`);
  expect(arrived).not.toHaveBeenCalled();
  release();
  expect(await late).toHaveProperty('reply.codigo', '1');

  await backOffice.stop();
  // With the server gone there is no status to look at: the request itself fails.
  await expect(call(`${path}?${KEY}`)).rejects.toThrow();
  await backOffice.start();
  expect(await call(`${path}?${KEY}`)).toHaveProperty('status', 200);
});

it('serves the app: compressed files for good, its first page to people only', async () => {
  const appFolder = await mkdtemp(join(tmpdir(), 'app-'));
  await writeFile(join(appFolder, 'index.html'), 'first page');
  // Eight characters after the dash make this a name with a hash, which may be cached for good.
  await writeFile(join(appFolder, 'main-ABCD1234.js'), 'plain');
  // Not real Brotli data; that does no harm because the test looks only at the headers of this
  // reply.
  await writeFile(join(appFolder, 'main-ABCD1234.js.br'), 'br');
  const site = await startBackOffice({ port: 0, appFolder });
  const get = (path: string, Accept: string) =>
    fetch(`${site.url}${path}`, { headers: { Accept, 'Accept-Encoding': 'br' } });

  const script = await get('/main-ABCD1234.js', '*/*');
  expect(Object.fromEntries(script.headers)).toMatchObject({
    'content-encoding': 'br',
    'cache-control': expect.stringContaining('immutable'),
  });
  // The path ends in 1.5 and an encoded brace, so it has a dot like a file name, yet a person who
  // opens it must get the first page.
  const page = await get('/do-escandallo/%7B%22peso%22:1.5%7D', 'text/html');
  expect([await page.text(), page.headers.get('Cache-Control')]).toEqual(['first page', 'no-cache']);
  // Looks like a hashed script but isn't there. A 404 is wanted, as a page in its place would be
  // run as a script.
  expect((await get('/main-OLD00000.js', '*/*')).status).toBe(404);
  expect((await get('/api/AppDevice/all', 'application/json')).status).toBe(404);

  // The site stops before its folder is deleted.
  await site.close();
  await rm(appFolder, { recursive: true });
});
