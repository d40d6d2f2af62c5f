/*
 * Tests the recipe routes and the article pictures over HTTP, against an office started anew for
 * each test. The helpers read a recipe, build a new ingredient as an editor would, and save the
 * whole again. The tests then compare replies with each other, with what a production takes, or
 * with the office's own data, which `office()` gives direct access to. Codes such as '24' or '28'
 * refer to the demo data, so changing that data can change the expected names and amounts.
 */
import { expect, it } from 'vitest';
import { addCompany } from '../../additions/second-company.ts';
import { useOffice } from '../spec-office.ts';

const { office, call, production } = useOffice();

type Fields = Record<string, unknown>;

const RECIPES = 'Articulo/Escandallo';
const save = (article: string, body: unknown) => call('POST', `${RECIPES}/save-recipe/1/${article}`, body);
const read = async (article: string) => {
  const { reply } = await call('GET', `${RECIPES}/recipe/1/${article}`);
  return reply as { recipe: Fields; ingredients: Fields[] };
};
const ingredient = async (article: string) => {
  const { reply } = await call('GET', `${RECIPES}/recipe/ingredient/1/${article}`);
  // The ingredient route says nothing of quantities, so a new line gets them here. They are
  // numbers, as the save route expects, while the store keeps text.
  const taken = { extra_info: '', tipo_articulo: '', cant: 0.1, cant_neta: 0.1, merma: 0, coste: '0' };
  return { ...(reply as Fields), ...taken };
};

it.each([
  ['21', '2.50', '16.0875'],
  ['121', '1.00', '1.8000'], // parsley has no price for its weight, but a cost
])('the recipe of %s is the same after it was saved as it was opened', async (article, base, coste) => {
  const before = await read(article);
  expect(before.recipe).toMatchObject({ codigo: article, cantidad_escandallo_base: base });
  expect(before.ingredients[0]).toMatchObject({ coste });
  // Reading gives the base as text and saving takes a number. '2.50' goes out as 2.5 and is stored
  // as '2.50' again, so the comparison below can be exact.
  const recipe = { ...before.recipe, cantidad_escandallo_base: Number(base) };
  expect((await save(article, { ...before, recipe })).status).toBe(200);
  expect(await read(article)).toEqual(before);
});

it('what is saved of a recipe is what the next production takes', async () => {
  const { recipe, ingredients } = await read('24');
  const [beef] = ingredients;
  // `turno` is no field that the recipe code knows. It is sent with the line, and with another
  // value in the recipe, to show that unknown fields are kept in both places.
  const changed = { ...beef, cant_neta: 0.2, merma: 0.01, cant: 0.21, extra_info: 'Muy fría', turno: 'M' };
  const lines = [await ingredient('73'), changed];
  await save('24', { recipe: { ...recipe, cantidad_escandallo_base: 2, turno: 'T' }, ingredients: lines });

  const saved = await read('24');
  expect(saved.recipe).toMatchObject({ cantidad_escandallo_base: '2.00', turno: 'T' });
  // Ingredients come back in the order they were sent, the new one first. The sent cost is not
  // what returns: 0.21 at 9.75 gives 2.0475.
  expect(saved.ingredients).toMatchObject([
    { art: '73', desc_tipo: 'Ud.' },
    { ...changed, coste: '2.0475' },
  ]);
  // The same lines as they are stored: 0.21 has become '0.210', and the new ingredient asks for
  // lot and weight because the stock has lots of it.
  expect((await call('GET', `${RECIPES}/1/24`)).reply).toMatchObject([
    { art_asociado: '73', tipo_cant: 'U', mostrar_lote: '1', mostrar_peso: '1' },
    { art_asociado: '55', cant: '0.210' },
  ]);
  const running = office().data.productions.find(({ articulo }) => articulo === '24')!;
  const key = `1/${running.restaurante}/${running.num_prod}/${running.num_lin}`;
  const taken = await production('GET', `escandallo/${key}/24?peso=10`);
  // The recipe is now for 2 and the production weighs 10, so amounts are taken five times: 0.21
  // becomes 1.050, and the loss of 0.01 becomes 0.05, given here as 50 thousandths.
  expect(taken.reply[1]).toMatchObject({ codigo: '55', cantidad_total_restar: '1.050', merma: '50' });
});

it('each company has its own articles and recipes', async () => {
  addCompany(office().data);
  // The first name is the article's own, from the article list; the others are its ingredients.
  // Code 28 therefore has to differ between the companies in both places.
  const names = async (company: string) => {
    const list = await call('GET', `Articulo/${company}?where=codigo = 28&get_if_has_escandallo=true`);
    const { reply } = await call('GET', `${RECIPES}/recipe/${company}/28`);
    const ingredients = (reply as { ingredients: Fields[] }).ingredients.map(({ desc_corta }) => desc_corta);
    return [...(list.reply as Fields[]).map(({ desc_corta }) => desc_corta), ...ingredients];
  };
  expect(await names('1')).toEqual([
    'Salsa de tomate casera',
    'Tomate triturado (lata 4 kg)',
    'Aceite de oliva virgen extra 5 l',
    'Azúcar',
  ]);
  expect(await names('2')).toEqual(['Chimichurri', 'Sebo de vaca']);
});

it('an article without a recipe has an empty one, for nothing yet', async () => {
  expect(await read('33')).toMatchObject({
    recipe: { codigo: '33', cantidad_escandallo_base: '0.00', preparacion: '' },
    ingredients: [],
  });
});

it.each([
  ['an article that nobody knows', '999', {}, 'No existe el artículo 999'],
  ['half a recipe', '28', { ingredients: undefined }, 'La receta ha llegado incompleta'],
  ['no quantity', '28', { base: 0 }, 'mayor que 0'],
  ['an ingredient that nobody knows', '28', { ingredients: ['999'] }, 'No existe el artículo 999'],
  ['the article itself', '28', { ingredients: ['28'] }, 'de sí mismo'],
  ['what it is an ingredient of', '28', { ingredients: ['21'] }, 'Albóndigas en salsa ya lleva Salsa'],
  ['an ingredient twice', '28', { ingredients: ['54', '60', '54'] }, 'está dos veces'],
])(
  'refuses %s',
  async (_, article, { base = 1, ...sent }: { base?: number; ingredients?: string[] }, text) => {
    // A key that is present but undefined counts as sent: `ingredients` then stays undefined and
    // JSON leaves it out, which makes the recipe incomplete. Cases without the key get one valid
    // ingredient, so that nothing but the fault under test can cause the refusal.
    const codes = 'ingredients' in sent ? sent.ingredients : ['54'];
    const ingredients = codes?.map((art) => ({ art, cant: 1, cant_neta: 1, merma: 0 }));
    // A copy is needed for comparing afterwards: a refused save must leave no line added, removed
    // or changed.
    const before = structuredClone(office().data.recipes);
    const { status, reply } = await save(article, {
      recipe: { cantidad_escandallo_base: base },
      ingredients,
    });
    expect(status).toBeGreaterThanOrEqual(400);
    expect(reply.error).toContain(text);
    expect(office().data.recipes).toEqual(before);
  },
);

it('a picture is there at once, until it is deleted', async () => {
  const send = async (name: string, content: string) => {
    const form = new FormData();
    // With latin1 each character becomes one byte. In UTF-8 '\x89' would take two, and the content
    // would no longer begin as a PNG does.
    form.append(name, new Blob([Buffer.from(content, 'latin1')]), name);
    const address = `${office().apiUrl}/api/ElementoGestion/Articulo/files/1/21?field=foto_grande&api_key=clave-api-demo`;
    // `call` sends JSON, so the form goes through `fetch` directly, which sets the multipart
    // content type with its boundary.
    return (await fetch(address, { method: 'POST', body: form })).json() as Promise<Fields>;
  };
  // The accent, the spaces and the percent sign check that the name survives both the upload and
  // the encoded address.
  const name = 'Albóndigas 100 %.png';
  expect(await send('menú.pdf', '%PDF-1.7')).toEqual({ error: 'El fichero «menú.pdf» no es una imagen' });
  expect(await send(name, '\x89PNG\r\n\x1a\n')).toEqual({});
  expect((await read('21')).recipe.foto_grande).toBe(name);
  const picture = await fetch(`${office().apiUrl}/imgs/articulos_grande/${encodeURIComponent(name)}`);
  expect([picture.status, picture.headers.get('Content-Type')]).toEqual([200, 'image/png']);

  // Deleting a picture means saving an empty name; in this route the article comes before the
  // company.
  await call('PUT', 'Articulo/21/1', { foto_grande: '' });
  expect((await read('21')).recipe.foto_grande).toBe('');
});
