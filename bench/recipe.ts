/*
 * Measures how long a typed weight takes to be drawn in a recipe with many ingredients and lots,
 * and sets it against a bare page of inputs with a sum. The back office's data is enlarged first,
 * before the app loads. The app is then led to the production, one ingredient's dialog is opened
 * and its last weight is typed into. The same page is afterwards overwritten with the plain
 * fields, so both are timed in one browser tab with the same texts.
 */
import type { Browser, Page } from '@playwright/test';

import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED, timeToType } from './typing.ts';

const LINES = 60;
const LOTS = 5;
/**
 * A weight typed key by key and deleted again. It ends empty, so every round after the first
 * starts from an empty field; 8 rounds of these 9 texts make 72 key presses.
 */
const WEIGHTS = ['1', '12', '12.', '12.3', '12.34', '12.3', '12', '1', ''];
const ROUNDS = 8;

/** Typing a weight into a long recipe that is full already, against the plainest fields with a total. */
export async function compareRecipe(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const production = office.data.productions.find(({ num_prod }) => num_prod === '1201')!;
  // The filter keeps the order of the data, so article 21 has to stand before 55 there for the two
  // names to fit.
  const [article, like] = office.data.articles.filter(({ codigo }) => ['21', '55'].includes(codigo));
  const ingredient = office.data.recipes.find(({ art_asociado }) => art_asociado === '55')!;
  const codes = Array.from({ length: LINES }, (_, index) => String(5000 + index));
  office.data.articles.push(
    ...codes.map((codigo) => ({ ...like!, codigo, desc_corta: `Ingrediente ${codigo}` })),
  );
  office.data.recipes = codes.map((art_asociado) => ({ ...ingredient, articulo: '21', art_asociado }));
  // The sums agree: 5 lots of 1.000 make the 5.000 of each ingredient.
  production.materia_prima = codes.map((articulo) => ({
    ...{ articulo, cantidad_restada: '5.000', unidades_en_articulos_peso: '5' },
    lotes: Array.from({ length: LOTS }, (_, index) => ({
      ...{ num_lote: String(index + 1), idRegistroLote: '0', lote: `L${articulo}-${index}` },
      ...{ pesoVolRestado: '1.000', unidRestadas: '1', num_det_materia_prima: '0' },
      ...{ cantidad_pesos: '1', pesos_desglose_json: '[1]', precinto: '', produccion_clave: '' },
    })),
  }));

  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  // The record travels in the address, so its long list of ingredients is left empty there.
  const record = encodeURIComponent(JSON.stringify({ ...production, articulo: article, materia_prima: [] }));
  await page.evaluate(
    (address) => {
      // Moves the loaded app to another address without loading the page anew.
      history.pushState(null, '', address);
      dispatchEvent(new PopStateEvent('popstate'));
    },
    `/produccion/select-ingredients-production;produccion=${record.replace(/[()]/g, escape)};is_edicion_materia_prima=true`,
  );
  // With 60 lines this is the ingredient 5030, from the middle of the list.
  await page.getByRole('button', { name: `Ingrediente ${codes[LINES / 2]}` }).click();
  await page.locator('ion-modal input[inputmode=decimal]').first().waitFor();
  const ours = await timeToWeigh(page);

  await page.setContent(`<output></output>${'<p><input inputmode="decimal" value="1"></p>'.repeat(LOTS)}`);
  await page.evaluate(() => {
    const fields = [...document.querySelectorAll('input')];
    const total = document.querySelector('output')!;
    // An empty field counts as 0 and "12." as 12, so the total stays a number at every step of the
    // typing.
    const add = () =>
      (total.value = String(fields.reduce((sum, { value }) => sum + Number(value.replace(',', '.')), 0)));
    for (const field of fields) field.addEventListener('input', add);
  });
  const plain = await timeToWeigh(page);
  await page.close();
  await office.close();
  return `A weight typed into a recipe of ${LINES} ingredients with ${LOTS} lots each, on a phone slowed ${SLOWED} times,
against the plainest fields, medians of ${ROUNDS * WEIGHTS.length} key presses:
  time until drawn   ${(ours / plain).toFixed(2)}   (${ours.toFixed(1)} ms to ${plain.toFixed(1)} ms)`;
}

/** In the last weight of the page. */
const timeToWeigh = async (page: Page) =>
  median((await timeToType(page, 'input[inputmode=decimal]', WEIGHTS, ROUNDS)).flat());
