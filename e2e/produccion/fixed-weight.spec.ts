/*
 * Runs the production of an article in one go: a quantity on the article's page, a summary, and
 * the confirmation that records and ends it. The production is opened on the server before the
 * summary shows, so giving up has to remove it again. Many of the tests break one step of that
 * chain by a lost answer, a refusal or the end of the app, and then check with produced that the
 * back office holds one complete production or none. The faults have to be set up before the click
 * that sends the request concerned.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, question, test, told } from '../app.ts';
import { killAt, loseAnswer, loseConnection } from '../lost-answers.ts';
import { articleOf, productionsOf } from './production.ts';

const P = 'api/ElementoGestion/Produccion';
const BUNS = '38';
const MILK = '57'; // bought, six litres a box

/**
 * Exact, because Playwright otherwise accepts a name that merely contains the text, in whatever
 * case.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const quantity = (page: Page) => page.getByLabel('Cantidad');
const summary = (page: Page) => page.locator('ion-modal');
/**
 * Its accessible name carries the number of labels, which is what the tests compare after
 * printing.
 */
const printQueue = (page: Page) => page.getByRole('button', { name: 'Cola de impresión' });
const ended = (page: Page) => told(page, 'Producción finalizada.');

/** The page of an article, as its tile opens it. */
async function openArticle(app: App, office: BackOffice, code: string, fields = {}): Promise<void> {
  // The fields given override those of the stored article, for this page only; the back office's
  // data stays as it is.
  const article = JSON.stringify({ ...articleOf(office, code), ...fields });
  // The whole article travels in the path as JSON. encodeURIComponent leaves round brackets as
  // they are, so escape turns them into %28 and %29 and none stands bare in the address.
  await app.goTo(
    `/produccion/etiquetas-peso-articulo/${encodeURIComponent(article).replace(/[()]/g, escape)}`,
  );
}

/** What counts of the productions of an article. */
const produced = (office: BackOffice, code = BUNS) =>
  productionsOf(office, code).map(({ finalizada, detalles, materia_prima }) => ({
    finalizada,
    units: detalles.filter(({ anulada }) => anulada !== 'S').map(({ unidades }) => unidades),
    ingredients: materia_prima.length,
  }));

test('buns are produced in one go, with their labels', async ({ app, page, office }) => {
  await app.open();
  await button(page, 'Producción').click();
  await page.getByRole('button', { name: 'Carmen Ruiz Ortega' }).click();
  await page.getByRole('button', { name: 'Masas' }).click();
  await page.getByRole('button', { name: 'Pan de hamburguesa' }).click();
  await expect(page.getByRole('heading', { name: 'Pan de hamburguesa' })).toBeVisible();
  await app.checkAccessibility();

  // The quantity is still 0, which is refused with a message and the focus on the field to be
  // filled.
  await button(page, 'Aceptar').click();
  await expect(page.getByText('Es necesario indicar la cantidad producida')).toBeVisible();
  await expect(quantity(page)).toBeFocused();
  await quantity(page).click(); // its 0 is selected, and stays so
  await page.keyboard.type('12');
  await expect(quantity(page)).toHaveValue('12');
  await page.getByLabel('Num. etiquetas a imprimir').fill('3');
  await button(page, 'Congelado').click();
  // The frozen state makes a measurement compulsory, so this attempt fails too and the summary
  // opens only after the temperature is filled in.
  await button(page, 'Aceptar').click();
  await expect(page.getByText('Ha seleccionado un estado que obliga a indicar una medición')).toBeVisible();
  await app.checkAccessibility();
  await page.getByLabel('Temperatura en el centro').fill('-18.5');
  await button(page, 'Aceptar').click();

  await expect(summary(page).getByRole('heading', { name: 'Resumen producción' })).toBeVisible();
  await expect(summary(page)).toContainText(/Cantidad\s+\(Unidades\)\s*12/);
  await expect(summary(page)).toContainText(/Estado\s*Congelado/);
  await expect(summary(page)).toContainText('Leche entera');
  await app.checkAccessibility();
  await button(page, 'Realizar produccion').click();
  await expect(ended(page)).toBeVisible();
  await expect(page).toHaveURL(/article-production-selection-visual/);
  // Three labels as typed, not one for each of the 12 units.
  await expect(printQueue(page)).toHaveAccessibleName(/3\s/);

  // Taking the rest apart proves that the two refused attempts opened no production of their own.
  const [production, ...others] = productionsOf(office, BUNS);
  expect(others).toEqual([]);
  // 12 units at 0.085 kg give 1.020. The state and the measurement are stored with the production,
  // the state also with its detail.
  expect(production).toMatchObject({
    ...{ codigo_empleado: '1', finalizada: 'S', estado_articulo: '2', valor_medicion_1: '-18.5' },
    detalles: [{ unidades: '12', peso: '1.020', estado_articulo: '2' }],
  });
  expect(production!.materia_prima.map(({ articulo }) => articulo)).toContain('57');
});

test('a summary that is cancelled leaves nothing behind but what was typed', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await openArticle(app, office, BUNS);
  await quantity(page).fill('4');
  // Both ways out of the summary have to do the same. The second round starts from the form as the
  // first one left it, without typing the quantity again.
  for (const goBack of [() => button(page, 'Cancelar').click(), () => page.goBack()]) {
    await button(page, 'Aceptar').click();
    await expect(button(page, 'Realizar produccion')).toBeVisible();
    // While the summary is open the production already exists, without units; this is what going
    // back has to remove.
    expect(produced(office)).toMatchObject([{ finalizada: 'N', units: [] }]);
    await goBack();
    await expect(summary(page)).toBeHidden();
    // Polled, since the summary may be gone from the page before the server has removed the
    // production.
    await expect.poll(() => produced(office)).toEqual([]);
    await expect(quantity(page)).toHaveValue('4');
  }
});

test('whoever leaves before the summary leaves nothing behind', async ({ app, page, office }) => {
  await app.open();
  await openArticle(app, office, BUNS);
  await quantity(page).fill('4');
  const letGo = office.holdBack(new RegExp(`^${P}/escandallo/`));
  await button(page, 'Aceptar').click();
  // Leaving makes sense here only once the production exists on the server; earlier there would be
  // nothing to clear away.
  await expect.poll(() => produced(office)).toHaveLength(1);
  await page.goBack();
  await expect(page).toHaveURL(/menu/);
  // The recipe arrives after its page has been left. It must neither open the summary nor keep the
  // production alive.
  letGo();
  await expect.poll(() => produced(office)).toEqual([]);
  await expect(summary(page)).toBeHidden();
});

test('bought goods get labels without a recipe', async ({ app, page, office }) => {
  office.data.parameters.zebra_pedir_cantidad_y_o_etiquetas = '1';
  await app.open();
  await openArticle(app, office, MILK);
  await quantity(page).fill('6');
  // Six boxes of six litres each. The production below still records 6 units, not 36.
  await expect(page.getByText('36 LIT')).toBeVisible();
  await button(page, 'Aceptar').click();
  await expect(summary(page).getByRole('heading', { name: 'Datos de las etiquetas' })).toBeVisible();
  await expect(summary(page)).not.toContainText('Escandallo');
  await button(page, 'Imprimir etiquetas').click();
  await expect(ended(page)).toBeVisible();
  expect(produced(office, MILK)).toEqual([{ finalizada: 'S', units: ['6'], ingredients: 0 }]);
  // No number of labels was typed, and there is one for each box.
  await expect(printQueue(page)).toHaveAccessibleName(/6\s/);
});

test.describe('a step that fails is done again, and none before it', () => {
  // Each entry becomes a test of its own; the path serves as a glob for the page and as a pattern
  // for the back office. The test asks for the name "recipe", so renaming that key changes when it
  // confirms.
  const STEPS = {
    recipe: `${P}/escandallo/`,
    detail: `${P}/Detalle/1/`,
    'raw material': `${P}/MateriaPrima/`,
  };

  // Stops at the summary, or at whatever keeps it from opening; the confirmation is left to the
  // caller.
  async function produce(app: App, page: Page, office: BackOffice): Promise<void> {
    await app.open();
    await openArticle(app, office, BUNS);
    await quantity(page).fill('4');
    await button(page, 'Aceptar').click();
  }
  const confirm = (page: Page) => button(page, 'Realizar produccion').click();
  // Exactly one production with one detail and three ingredients. A step recorded twice would show
  // as a second '4' or as more ingredients.
  const done = [{ finalizada: 'S', units: ['4'], ingredients: 3 }];

  for (const [name, path] of Object.entries(STEPS)) {
    test(`${name}: its answer is lost, then refused`, async ({ app, page, office }) => {
      const reconnect = await loseConnection(page, `**/${path}**`);
      await produce(app, page, office);
      // The recipe is fetched before the summary, so its failure comes first and the confirmation
      // follows after recovery. The other steps run only once the summary is confirmed.
      if (name !== 'recipe') await confirm(page);
      await expect(question(page)).toContainText('No puede establecerse conexión con el servidor');
      await reconnect();
      // The second failure differs from the first: the server now answers, with a refusal. The
      // question has to show that reason, and the step has to survive a further repetition.
      const end = office.answer(new RegExp(`^${path}`), { error: 'Base de datos ocupada' }, 503);
      await button(page, 'Reintentar').click();
      await expect(question(page)).toContainText('Base de datos ocupada');
      await app.checkAccessibility();
      end();
      await button(page, 'Reintentar').click();
      if (name === 'recipe') await confirm(page);
      await expect(page).toHaveURL(/menu/);
      expect(produced(office)).toEqual(done);
      await expect(printQueue(page)).toHaveAccessibleName(/1\s/);
    });
  }

  test('end: its answer is lost, and it is not ended again', async ({ app, page, office }) => {
    const reconnect = await loseConnection(page, `**/${P}/finalizar/**`);
    await produce(app, page, office);
    await confirm(page);
    await expect(question(page)).toContainText('No puede establecerse conexión con el servidor');
    await reconnect();
    await button(page, 'Reintentar').click();
    await expect(ended(page)).toBeVisible();
    expect(produced(office)).toEqual(done);
    // The first call took effect although its answer was lost, so trying again has to find the
    // production ended without sending this request a second time.
    expect(office.requests.filter(({ path }) => path.includes('/finalizar/'))).toHaveLength(1);
  });

  test('beginning: its answer is lost', async ({ app, page, office }) => {
    // Here nobody is asked anything: the summary still opens, and the comparison with done shows
    // that no second production was begun.
    await loseAnswer(page, `**/${P}/1/1/1/${BUNS}*`);
    await produce(app, page, office);
    await confirm(page);
    await expect(page).toHaveURL(/menu/);
    expect(produced(office)).toEqual(done);
  });

  test('beginning: the app ends before its answer', async ({ app, page, office }) => {
    // Nothing was labelled yet when the app ended, so the open production is removed without a
    // question.
    await killAt(app, page, `**/${P}/1/1/1/${BUNS}*`, () => produce(app, page, office));
    await expect.poll(() => produced(office)).toEqual([]);
    await expect(question(page)).toBeHidden();
  });

  test('detail: the app ends before its answer', async ({ app, page, office }) => {
    await killAt(app, page, `**/${P}/Detalle/1/**`, async () => {
      await produce(app, page, office);
      await confirm(page);
    });
    // The units were recorded before the app ended, so the production is not dropped. The label
    // may be missing, hence the question; answering it also completes the ingredients and the end.
    await expect(question(page)).toContainText('4 Uds de Pan de hamburguesa');
    await question(page).getByRole('button', { name: 'Imprimir la etiqueta' }).click();
    await expect.poll(() => produced(office)).toEqual(done);
    await expect(printQueue(page)).toHaveAccessibleName(/1\s/);
  });

  test('whoever gives up leaves nothing, even when it has to wait for the server', async ({
    app,
    page,
    office,
  }) => {
    // Blocks the recipe and a second group of paths, but not the beginning: that one goes to
    // 1/1/1/38, where the pattern wants another 1 in place of 38. So a production is opened, and
    // it cannot be removed until end is called.
    const end = office.answer(new RegExp(`^${P}/(escandallo/|1/1/\\d+/1/)`), 'Bad gateway', 502);
    await produce(app, page, office);
    await button(page, 'Cancelar').click();
    await expect(question(page)).toBeHidden();
    // The page is free again although the production is still on the server; its removal is
    // outstanding.
    expect(produced(office)).toHaveLength(1);
    end();
    await app.restart();
    // The app starts at its menu, so the article is opened only after that has happened.
    await page.waitForURL('**/menu*');
    await openArticle(app, office, BUNS);
    await quantity(page).fill('4');
    await button(page, 'Aceptar').click();
    await confirm(page);
    await expect(page).toHaveURL(/menu/);
    // Only the new production is left, so the abandoned one was removed after the restart.
    expect(produced(office)).toEqual(done);
  });
});

test('a production that cannot be ended stays open with its labels', async ({ app, page, office }) => {
  // The refusal is never lifted, so it holds for the whole test.
  office.answer(new RegExp(`^${P}/finalizar/`), { error: 'Falta el lote de la harina' }, 409);
  await app.open();
  await openArticle(app, office, BUNS);
  await quantity(page).fill('4');
  await button(page, 'Aceptar').click();
  await button(page, 'Realizar produccion').click();
  // The s flag lets the dot cross line breaks between the two parts of the message.
  await expect(question(page)).toContainText(/ya está grabada.*Falta el lote de la harina/s);
  await question(page).getByRole('button', { name: 'Cerrar' }).click();
  await expect(told(page, 'La producción sigue abierta.')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  // Unlike a cancelled summary, this production has recorded units and is kept, open, with its
  // ingredients.
  expect(produced(office)).toEqual([{ finalizada: 'N', units: ['4'], ingredients: 3 }]);
});

test('a production that somebody else has ended leads to the menu', async ({ app, page, office }) => {
  // The status is 409 as in the test before; only the text of the error tells the two cases apart.
  const error = 'ProduccionYaFinalizadaException: La producción ya estaba finalizada';
  office.answer(new RegExp(`^${P}/finalizar/`), { error }, 409);
  await app.open();
  // Puts the tiles into the history first, so arriving at the menu is not merely a step back to
  // where the app began.
  await app.goTo('/produccion/article-production-selection-visual');
  await expect(page.getByRole('button', { name: 'Masas' })).toBeVisible();
  await openArticle(app, office, BUNS);
  await quantity(page).fill('4');
  await button(page, 'Aceptar').click();
  await button(page, 'Realizar produccion').click();
  await expect(page.getByText('La producción ya estaba finalizada')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
});

test('an article without a label is not produced here', async ({ app, page, office }) => {
  await app.open();
  // Both fields have to be cleared: the label type and the additional labels.
  const none = { tipo_etiqueta_produccion: '0', produccion_etiquetas_adicionales: '' };
  await openArticle(app, office, BUNS, none);
  await expect(page.getByText('El artículo 38 no tiene ningúna etiqueta de producción')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
});
