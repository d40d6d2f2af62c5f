/*
 * Reads codes into the picking page of a sale order and checks that what was read is counted on
 * the right line, whatever is open on the screen and however late the server answers. Codes are
 * built from an article and a lot, go in through scan, and the page asks the server about them;
 * tests hold back, delay or fail those answers. The outcome is read from the messages, from the
 * line dialog and, after sending, from the office's own data. Changes to that data and held
 * answers have to be in place before the page asks for them.
 */
import type { Page } from '@playwright/test';

import { articleEan, lotCode } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, type App, expect, question, scan, test, told } from '../app.ts';
import { loseAnswer } from '../lost-answers.ts';
import { line, pickOrder, saleOrderOf } from './sale-orders.ts';

test.use({ viewport: { width: 390, height: 844 } });

const WITH_LOTS = '6003';
const BY_WEIGHT = '6002';
const FOR_PEOPLE = '6010';
/**
 * The page's questions to the server about a code, whatever the code is.
 */
const CODES = '**/Articulo/CodigoEAN/**';

/** The label of a piece, or of several. */
const label = (articulo: string, cantidad?: number) =>
  lotCode({ articulo, lote: `OB-${articulo}01`, peso: 0, num_det: 0, cantidad });
const sendOrder = (page: Page) => page.getByRole('button', { name: 'Validar Pedido' });
const lineDialog = (page: Page) => page.locator('app-line-validation-modal');

/** Forty pieces and boxes of three articles, as they come to hand. */
function fortyCodes(office: BackOffice): string[] {
  // 27 single pieces are read for this line. Other tests here see it ask for 12, and a count above
  // what is ordered is refused.
  saleOrderOf(office, WITH_LOTS).lineas[0]!.unidPedidas = '27.000';
  const pieces = (articulo: string, count: number) => Array.from({ length: count }, () => label(articulo));
  const boxes = [label('25', 6), label('25', 6)];
  // 27 codes for article 24, 3 + 2 for 25 and 8 for 77 make the forty.
  const [first, ...others] = [pieces('24', 27), [...pieces('25', 3), ...boxes], pieces('77', 8)];
  // Takes one code of each article in turn: 24, 25, 77, 24, 25, 77 and so on. Article 25 runs out
  // after five rounds and 77 after eight; the empty array then adds nothing, and the rest are all
  // of article 24. So neighbouring codes mostly belong to different lines at first, and to the
  // same one at the end.
  return first.flatMap((code, at) => [code, ...others.flatMap((codes) => codes[at] ?? [])]);
}

/** What the server has of the order, by its lots. */
const pickedOf = (office: BackOffice) =>
  saleOrderOf(office, WITH_LOTS).lineas.map(({ unidValidadas, cajasValidadas, lotes }) => ({
    picked: [unidValidadas, cajasValidadas].map(Number),
    lots: lotes.map(({ lote, unidServidas, cajasServidas }) => [lote, +unidServidas, +cajasServidas]),
  }));
/**
 * Units first, then boxes, as pickedOf returns them. A label for six counts as one box and not as
 * six units, hence 3 and 2 for article 25.
 */
const FORTY = [
  { picked: [27, 0], lots: [['OB-2401', 27, 0]] },
  { picked: [3, 2], lots: [['OB-2501', 3, 2]] },
  { picked: [8, 0], lots: [['OB-7701', 8, 0]] },
];

/**
 * Passes through the list of orders first, so that the page's back button has somewhere to lead.
 * It waits for the Hamburguesa line, so it suits only orders that have one; the tests for other
 * orders open them themselves.
 */
async function startPicking(app: App, office: BackOffice, page: Page, number = WITH_LOTS): Promise<void> {
  await app.open();
  await app.goTo('/sell-orders');
  await pickOrder(app, office, number);
  await expect(line(page, 'Hamburguesa')).toBeVisible();
}

test('an order is picked by forty codes, as fast as they can be read', async ({ app, office, page }) => {
  const codes = fortyCodes(office);
  expect(codes).toHaveLength(40);
  await startPicking(app, office, page);
  await scan(page, ...codes);
  await expect(page.getByText('3 de 3 líneas')).toBeVisible();
  await expect(told(page)).toHaveCount(1); // the last one, and nothing that went wrong
  await expect(lineDialog(page)).toHaveCount(0);
  await sendOrder(page).click();
  await expect(told(page, 'Pedido validado')).toBeVisible();
  expect(pickedOf(office)).toEqual(FORTY);
  // The lot's stock goes by pieces: 3 single ones and 2 boxes of 6 take 15 from it.
  expect(office.data.lots.find(({ lote }) => lote === 'OB-2501')!.unidades).toBe('225');
});

test('on a slow line, where answers overtake each other and get lost, all of them are sent', async ({
  app,
  office,
  page,
}) => {
  const codes = fortyCodes(office);
  await startPicking(app, office, page);
  let asked = 0;
  await page.route(CODES, async (route) => {
    // Waits of 200, 900, 700, 500, 300, 1000 ms and so on, never above 1000. The third request
    // goes on before the second although it was asked later, which is how answers come in the
    // wrong order.
    await new Promise((resolve) => setTimeout(resolve, 200 + ((asked++ * 700) % 900)));
    await route.fallback();
  });
  await loseAnswer(page, CODES);
  await scan(page, ...codes);
  // Codes must still be waiting when the order is sent; otherwise the test would not show that
  // sending waits for them.
  await expect(page.getByText(/Procesando... \d+/)).toBeVisible();
  await sendOrder(page).click();
  await expect(told(page, 'Pedido validado')).toBeVisible({ timeout: 15_000 });
  expect(pickedOf(office)).toEqual(FORTY);
});

test('the line of the last code stays in sight while something is missing there', async ({
  app,
  office,
  page,
}) => {
  await startPicking(app, office, page);
  await scan(page, label('24'));
  await expect(lineDialog(page)).toContainText('Hamburguesa');
  // Same article, other lot: the dialog stays on the line and shows the new lot. Both pieces count
  // there, which gives the 2 at the end.
  await scan(page, label('24').replace('OB-2401', 'OB-2402'));
  await expect(lineDialog(page)).toContainText('OB-2402');
  await scan(page, label('77', 7));
  await expect(lineDialog(page)).toContainText('Salmón');
  await expect(lineDialog(page)).toHaveCount(1);
  // The eighth of 8. With nothing missing on the last code's line, the dialog closes, though
  // Hamburguesa is still short.
  await scan(page, label('77'));
  await expect(lineDialog(page)).toHaveCount(0);
  await expect(told(page, /Salmón.*8 de 8/s)).toBeVisible();
  await expect(line(page, 'Hamburguesa')).toContainText(/Uds. validadas:\s*2/);
});

test('a line that is tapped while that of a code opens takes its place', async ({ app, office, page }) => {
  await startPicking(app, office, page);
  // The tap has to fall in the moment when the dialog enters the document. A click by Playwright
  // would come later and would wait until nothing covers the line, so the page itself watches for
  // the dialog and taps.
  await page.evaluate(() => {
    const tap = () => document.querySelector<HTMLElement>('[appPickingRow] .main')!.click();
    new MutationObserver((_, observer) => {
      if (!document.querySelector('ion-modal')) return;
      // Before the tap, because the tap opens a dialog too and would set off the observer again.
      observer.disconnect();
      tap();
    }).observe(document.body, { childList: true, subtree: true });
  });
  await scan(page, label('77'));
  await expect(lineDialog(page).getByRole('heading', { name: 'Hamburguesa' })).toBeVisible();
  await expect(lineDialog(page)).toHaveCount(1);
});

test('a code whose answer is late leaves what somebody has opened since', async ({ app, office, page }) => {
  await startPicking(app, office, page, '6001');
  // Answers about codes wait from here until goOn is called, so the line below is opened by hand
  // while the code is still unanswered.
  let goOn = office.holdBack(/CodigoEAN/);
  await scan(page, label('24'));
  await line(page, 'Aceite').locator('.main').click();
  await expect(lineDialog(page).getByLabel('Unidades validadas')).toBeFocused();
  goOn();
  await expect(told(page, /Hamburguesa.*1 de 10/s)).toBeVisible();
  // Typed at the keyboard and not into a given field, so it also shows that the late answer has
  // not taken the focus away. The line break confirms.
  await page.keyboard.type('3\n');
  await expect(lineDialog(page)).toHaveCount(0);
  await expect(line(page, 'Aceite')).toContainText('Uds. validadas: 3');

  goOn = office.holdBack(/CodigoEAN/);
  await scan(page, label('24'));
  await page.getByRole('button', { name: 'Peso balanza: Patata' }).click();
  await expect(page.locator('app-select-balanza')).toBeVisible();
  goOn();
  await expect(told(page, /Hamburguesa.*2 de 10/s)).toBeVisible();
  await expect(page.locator('app-select-balanza')).toBeVisible();
});

// The one piece of Calabacín is there, but its weight is 0,000: the message is a warning and no
// line counts as done.
test('what is complete but has no weight is not done', async ({ app, office, page }) => {
  await app.open();
  await pickOrder(app, office, BY_WEIGHT);
  await line(page, 'Patata').locator('.main').click();
  await lineDialog(page).getByRole('button', { name: 'Aceptar' }).click();
  await expect(question(page, 'Es obligatorio indicar un peso')).toBeVisible();
  await scan(page, articleEan('68')); // the next one comes to hand before anybody answers
  await expect(told(page, /Calabacín.*1 de 1 - 0,000/s)).toHaveClass(/warning/);
  await answer(page, 'Es obligatorio indicar un peso', 'EN OTRO MOMENTO');
  await expect(page.getByText('0 de 2 líneas')).toBeVisible();
});

test('a lot that is being typed stays, and what is read meanwhile counts', async ({ app, office, page }) => {
  await startPicking(app, office, page);
  await line(page, 'Hamburguesa').getByRole('button', { name: 'Hamburguesa' }).first().click();
  await lineDialog(page).getByRole('button', { name: 'Añadir lote manualmente' }).click();
  const lot = lineDialog(page).getByLabel('interno');
  await lot.fill('202');
  await scan(page, label('77', 5));
  await expect(told(page, /Salmón.*5 de 8/s)).toBeVisible();
  await scan(page, label('24'));
  await expect(told(page, /Hamburguesa.*1 de 12/s)).toBeVisible();
  // The reader's characters must not end up in the field that is being filled in, and the counted
  // codes must not redraw it empty.
  await expect(lot).toHaveValue('202');
  await page.goBack();
  await expect(question(page, 'no se guardará')).toBeVisible();
  await scan(page, label('24'));
  await expect(told(page, /Hamburguesa.*2 de 12/s)).toBeVisible();
  await answer(page, 'no se guardará', 'Seguir aquí');
  await expect(lineDialog(page)).toHaveCount(1);
});

test('a code goes into the crate of the person for whom goods are picked', async ({ app, office, page }) => {
  await app.open();
  await pickOrder(app, office, FOR_PEOPLE, '&origin=tasks-today');
  await page.getByRole('button', { name: 'Comedor de primaria' }).click(); // eight, the others six
  await scan(page, label('81', 8));
  await expect(told(page, /Natillas.*8 de 8/s)).toBeVisible();
  // The eight before have filled this person's line, so one more finds nothing open, even though
  // the others' goods are not picked.
  await scan(page, label('81'));
  await expect(told(page, 'Ya han sido validadas todas las líneas')).toBeVisible();
});

test('without a network what was read before is known, and the rest is to be read again', async ({
  app,
  context,
  office,
  page,
}) => {
  await startPicking(app, office, page);
  await scan(page, label('77'));
  await expect(lineDialog(page)).toContainText('Salmón');
  await context.setOffline(true);
  // One piece of 77 was read with a network, and these seven bring it to 8 of 8 without one.
  // Articles 24 and 25 are new to the page and can't be looked up. The message lists them with the
  // later one on top and equal codes added up as 2 x.
  await scan(page, label('24'), label('24'), label('25', 6), ...Array<string>(7).fill(label('77')));
  await expect(told(page, 'No puede establecerse conexión')).toContainText(
    /\d+ - OB-2501 - 6 Uds\n2 x \d+ - OB-2401/,
  );
  await expect(told(page, /Salmón.*8 de 8/s)).toBeVisible();
});

test('who reads on learns which codes were not taken', async ({ app, office, page }) => {
  office.data.parameters['permitir_stock_negativo'] = 'NT';
  await startPicking(app, office, page);
  // Only the plain article code of 77 meets the broken server; the labels with a lot are still
  // answered.
  const end = office.answer(new RegExp(`CodigoEAN/1/${articleEan('77')}`), { error: 'Sin memoria' }, 503);
  const nearlyGone = label('24', 3).replace('OB-2401', 'OB-2402');
  // Five codes in one go: server error, article not in the order, 9 where 8 are ordered, 3 from a
  // lot with 2 left, and at last a good one. Each refusal has its own message, and none keeps the
  // last code from counting.
  await scan(page, articleEan('77'), articleEan('60'), label('77', 9), nearlyGone, label('77', 8));
  await expect(told(page, `Sin memoria\n${articleEan('77')}`)).toBeVisible();
  await expect(told(page, 'Código de barras no encontrado en el pedido')).toContainText(articleEan('60'));
  await expect(told(page, /permitida \(9 Unidades\).*Salmón/s)).toBeVisible();
  await expect(told(page, 'Hay menos unidades en stock (2 Uds)')).toContainText('Hamburguesa');
  await expect(told(page, /Salmón.*8 de 8/s)).toBeVisible();
  end();
});

test('a code whose answer is late changes no other order, and opens nothing over a question', async ({
  app,
  office,
  page,
}) => {
  await startPicking(app, office, page);
  let goOn = office.holdBack(/CodigoEAN/);
  await scan(page, label('24'));
  await sendOrder(page).click();
  goOn();
  await expect(question(page, 'no se ha validado completamente')).toBeVisible();
  // The check for no dialog would pass at once, before a late one could open, so it gets half a
  // second to appear.
  await page.waitForTimeout(500);
  await expect(lineDialog(page)).toHaveCount(0);
  await answer(page, 'no se ha validado completamente', 'Cancelar');
  await expect(line(page, 'Hamburguesa')).toContainText(/Uds. validadas:\s*1/);

  goOn = office.holdBack(/CodigoEAN/);
  await scan(page, label('24'));
  await page.locator('app-sell-order-validation').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-sell-orders')).toBeVisible();
  await pickOrder(app, office, '6001');
  await expect(line(page, 'Hamburguesa')).toBeVisible();
  // The answer belongs to the order that was left. Order 6001 has a Hamburguesa line as well, so a
  // count put there by mistake would show; instead the lot is named as one to read again.
  goOn();
  await expect(told(page, 'OB-2401 no se ha anotado. Léala otra vez')).toBeVisible();
  await expect(line(page, 'Hamburguesa')).toContainText(/Uds. validadas:\s*0/);
});
