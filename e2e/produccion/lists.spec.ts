/*
 * Walks through the lists of an employee's productions, from which they are ended, paused, resumed
 * or given other raw material. A test opens a list for one employee, taps a card, answers the
 * questions and then checks the address reached and the production in the office. The next page
 * gets its data as JSON in the last part of the address, so that part is decoded and compared too.
 * The scale plays a large role: idBalanza '0' means that a production holds none, and pausada
 * tells whether it is at rest.
 */
import type { Page } from '@playwright/test';

import { expect, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { articleOf, openProductions, productionOf } from './production.ts';

const P = 'api/ElementoGestion/Produccion';
const [END, PAUSE, RESUME] = ['Finalizar producción', 'Pausar producción', 'Reanudar producción'];
const [CARMEN, IKER, JOAN] = ['Carmen Ruiz', 'Iker Otxoa', 'Joan Ferrer'];

/**
 * The name need not be complete: a part of the card's text finds it, whatever its capitals.
 */
const card = (page: Page, name: string) =>
  page.locator('app-employee-productions').getByRole('button', { name });
/**
 * Exact, because a short answer such as 'No' would otherwise match any button that contains these
 * letters.
 */
const choose = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/** What the page was given that the address names. */
const given = (page: Page) =>
  JSON.parse(decodeURIComponent(new URL(page.url()).pathname.split('/').at(-1)!)) as Record<string, unknown>;

test('each production ends by its own road', async ({ app, office, page }) => {
  await app.open();
  await openProductions(page, END, IKER);
  await expect(card(page, 'Lomo de atún')).toContainText('PRODUCCIÓN PAUSADA');
  await expect(card(page, 'Lomo de atún')).toContainText('(Es selección)');
  await app.checkAccessibility();
  await page.getByLabel('Buscar producciones').fill('croquetas');
  await expect(card(page, 'Lomo de atún')).toBeHidden();
  await card(page, 'Croquetas').click();
  await expect(page).toHaveURL(/end-production\/validate-production/);
  expect(given(page)).toMatchObject({ num_prod: '1203', unidades: 12 });
  expect(given(page)).not.toHaveProperty('detalles'); // hundreds would make the address too long to load anew

  const { data } = office;
  // The article is gone from the office while production 1205 still refers to it, so the card and
  // the page after it must make do with what the production itself carries.
  data.articles = data.articles.filter(({ codigo }) => codigo !== '31'); // deleted, while Joan makes it
  await app.goTo('/menu');
  await openProductions(page, END, JOAN);
  // A double tap must open the next page once. With two entries in the history, the single step
  // back further down would not reach the list.
  await card(page, 'Tarta de queso').dblclick();
  await expect(page).toHaveURL(/end-production\/set-quantity-produced-labels/);
  const production_data = { production: { num_prod: '1205' }, etiquetar_piezas: true };
  expect(given(page)).toMatchObject({ production_data });

  // Joan's productions vanish while another page is open. The empty message after going back shows
  // that the list is fetched anew and not shown from memory.
  data.productions = data.productions.filter(({ codigo_empleado }) => codigo_empleado !== '4');
  await page.goBack();
  await expect(page.getByText('No hay producciones para este empleado.')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL(/menu/);
});

test('lots and names of 60 letters stay inside their cards', async ({ app, office, page }) => {
  const lote = 'PROVEEDOR'.padEnd(60, '-W0');
  // One space, and then 51 letters without a place to break the line: the hard case for a narrow
  // card.
  const nombre = 'Mercedes '.padEnd(60, 'Ñandú');
  for (const made of office.data.productions) Object.assign(made, { lote, lote_formateado: lote });
  for (const employee of office.data.employees) employee.nombre = nombre;
  // Counts the elements whose right edge lies beyond the window. Hidden pages that remain in the
  // document are left out by the visible filter.
  const outside = () =>
    page
      .locator('ion-content:visible *')
      .evaluateAll((all) => all.filter((one) => one.getBoundingClientRect().right > innerWidth).length);
  await page.setViewportSize({ width: 390, height: 844 });
  await app.open();
  await page.getByRole('button', { name: END }).click();
  await expect(page.getByRole('listitem').first()).toContainText(lote);
  expect(await outside()).toBe(0);
  // All employees bear the same name now, so position alone tells them apart. The last one is the
  // maker of the cheesecake.
  await page.getByRole('button', { name: nombre }).last().click();
  await expect(card(page, 'Tarta de queso')).toContainText(lote);
  expect(await outside()).toBe(0);
});

test('a production that a dead device holds on a scale is paused and ended from another', async ({
  app,
  office,
  page,
}) => {
  // Fetched once and read again after each step, since the office changes this same object.
  const held = productionOf(office, '1201');
  const refusal = page.getByRole('alertdialog', {
    name: 'Producción en uso en otro TPV, no puede finalizarla',
  });
  await app.open();
  await openProductions(page, END, CARMEN);
  await expect(card(page, 'Albóndigas')).toContainText('(PRODUCCIÓN EN USO EN OTRO TPV)');
  await card(page, 'Albóndigas').click();
  await refusal.getByRole('button', { name: 'Cancelar' }).click();
  await expect(refusal).toBeHidden();
  // Cancelling must leave the production running on its scale, so that the same question can come
  // up again.
  expect(held).toMatchObject({ pausada: 'N', idBalanza: '1' });

  await card(page, 'Albóndigas').click();
  await refusal.getByRole('button', { name: 'Pausar producción' }).click();
  await expect(page).toHaveURL(/end-production\/validate-production/);
  // The address must carry the state after the pause. The card was drawn while the scale was still
  // '1', and handing on that old copy would contradict the office.
  expect(given(page)).toMatchObject({ num_prod: '1201', idBalanza: '0' });
  expect(held).toMatchObject({ pausada: 'S', idBalanza: '0' });
});

test('who may pause nothing is told only that a production is in use', async ({ app, office, page }) => {
  const cooks = office.data.permissions['2']!;
  // Taken away before the app opens, so that it starts without the permission to pause.
  office.data.permissions['2'] = cooks.filter(({ idOpcionMenu }) => idOpcionMenu !== 'PAUSAR_PRODUCCION');
  await app.open('cocina');
  await openProductions(page, END, CARMEN);
  await card(page, 'Albóndigas').click();
  await expect(page.getByText('Producción en uso en otro TPV, no puede finalizarla')).toBeVisible();
  // Checked after the message has appeared: earlier, a dialog that is merely slow would also count
  // as hidden.
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('a pause whose answer is lost is asked for again', async ({ app, office, page }) => {
  await app.open();
  await openProductions(page, PAUSE, CARMEN);
  const meatballs = card(page, 'Albóndigas');
  await expect(meatballs).toBeVisible();
  await expect(card(page, 'Salsa de tomate')).toBeHidden(); // it is paused
  // The office may have paused the production although the app never heard of it. The card
  // therefore stays, and asking a second time must end like a first success.
  await loseAnswer(page, `**/${P}/pausa/**`);
  await meatballs.click();
  await choose(page, 'Sí');
  await expect(told(page)).toBeVisible();

  await meatballs.click();
  await choose(page, 'Sí');
  await expect(page.getByText('HA SIDO PAUSADA LA PRODUCCIÓN DE BALANZA "Mesa de producción"')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  expect(productionOf(office, '1201')).toMatchObject({ pausada: 'S', idBalanza: '0' });
});

test('a resumed production is weighed on and goes to its validation', async ({ app, office, page }) => {
  const pan = office.scale('1');
  pan.empty();
  const sauce = productionOf(office, '1202');
  // The meatballs let go of scale 1 here, because the sauce is to be resumed on it.
  productionOf(office, '1201').idBalanza = '0';
  const resume = async (scale: string) => {
    await card(page, 'Salsa de tomate').click();
    await choose(page, 'Sí');
    await choose(page, scale);
  };
  // Gives the part of each path from 'pausa' or 'continua' onwards, in the order of the requests.
  // Other requests yield an empty list, which flatMap drops.
  const asked = () =>
    office.requests.flatMap(({ path }) => /Produccion\/((pausa|continua).*)/.exec(path)?.[1] ?? []);
  articleOf(office, '28').lleva_etiqueta_peso = 'F'; // it gets its final labels once it is closed
  await app.open();
  await openProductions(page, RESUME, CARMEN);
  await expect(card(page, 'Salsa de tomate')).toBeVisible();
  await expect(card(page, 'Albóndigas')).toBeHidden(); // it runs
  await app.checkAccessibility();

  const letPass = office.answer(/continua/, { error: 'La balanza está en uso' }, 409);
  await resume('Envasado Epelsa');
  await expect(page.getByText('La balanza está en uso')).toBeVisible();
  letPass();
  await loseAnswer(page, `**/${P}/continua-produccion-pausada/**`);
  await resume('Mesa de producción');
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  expect(sauce).toMatchObject({ pausada: 'N', idBalanza: '1' });
  // The last number is the scale. The first request was refused for scale 3. The single choice of
  // scale 1 then made the other three: a resume whose answer was lost, a pause to return to a
  // known state, and the resume once more.
  expect(asked()).toEqual([
    'continua-produccion-pausada/1/1/1202/1/28/3',
    'continua-produccion-pausada/1/1/1202/1/28/1',
    'pausa/1/1/1202/1/28', // it may run by now
    'continua-produccion-pausada/1/1/1202/1/28/1',
  ]);

  pan.put(2.5);
  await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText('1');
  await page.getByRole('button', { name: 'Finalizar producción' }).click();
  await choose(page, 'Sí');
  await expect(page).toHaveURL(/end-production\/validate-production/);
  // The screen counted 1 piece at this sitting, but the validation gets 7: pieces weighed before
  // the pause count as well.
  expect(given(page)).toMatchObject({ num_prod: '1202', unidades: 7 });
  expect(sauce.detalles.at(-1)).toMatchObject({ peso: '2.500', detalle_fake: 'S' });
});

test('a production whose app died at the scale is taken up again in one step, and left paused', async ({
  app,
  office,
  page,
}) => {
  const pan = office.scale('1');
  // Emptied before the scale page opens, as the app waits for product to be put on and must not
  // find something lying there.
  pan.empty();
  await app.open();
  await openProductions(page, RESUME, CARMEN);
  await card(page, 'Albóndigas').click();
  await expect(page.getByRole('alertdialog')).toContainText('se quedó en la balanza Mesa de producción');
  // One yes is enough. The production still holds scale 1, so no scale has to be chosen.
  await choose(page, 'Sí');
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  pan.put(2.5);
  await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText('1');
  const held = productionOf(office, '1201');
  expect(held).toMatchObject({ pausada: 'N', idBalanza: '1', unidades: '6' });

  await page.goBack(); // the scale would stay taken
  await expect(page.getByText('¿Quiere pausar la producción definitivamente?')).toBeVisible();
  // Going back a second time closes the question without answering it, and the weighing page
  // stays. It takes a third step back and a yes to pause the production and free the scale.
  await page.goBack();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await expect(page.locator('app-leer-peso-balanza')).toBeVisible();
  await page.goBack();
  await choose(page, 'Sí');
  await expect(page).toHaveURL(/menu/);
  expect(held).toMatchObject({ pausada: 'S', idBalanza: '0' });
});

test('a production that is not weighed goes on without a scale', async ({ app, office, page }) => {
  await app.open();
  await openProductions(page, RESUME, JOAN);
  await card(page, 'Tarta de queso').click();
  // Declining leaves the list as it was, so the same card can be tapped again.
  await choose(page, 'No');
  await card(page, 'Tarta de queso').click();
  await choose(page, 'Sí');
  await expect(page.getByText('HA SIDO REANUDADA LA PRODUCCIÓN CON EL NÚMERO DE LOTE')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  expect(productionOf(office, '1205')).toMatchObject({ pausada: 'N', idBalanza: '0' });
});

test('an address that is opened directly asks for the employee first', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/modify-materia-prima');
  // Set up after the page has opened but before the employee is chosen, since that choice triggers
  // the fetch. It has to be lifted before the retry is tapped.
  const failing = office.answer(`${P}/all`, { error: 'Sin memoria' }, 503);
  await page.locator('.choices').getByRole('button', { name: IKER }).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  failing();
  await choose(page, 'Reintentar');
  await expect(card(page, 'Croquetas')).toBeVisible();
  await expect(card(page, 'Lomo de atún')).toBeHidden(); // its ingredients are sealed pieces
  await card(page, 'Croquetas').click();
  await expect(page.getByText('JS-3307')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Guardar materia prima' })).toBeVisible();
});
