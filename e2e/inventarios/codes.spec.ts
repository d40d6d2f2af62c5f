/*
 * Tests what reading a code does to an inventory: short codes, packs, long codes with lot and
 * weight, codes of weighed pieces, and seals. Requests are held back, refused or robbed of their
 * answer by way of `office` and the helpers for lost answers, and then the page and the office
 * must agree on one count. `countOf` and `locksOf` show the office's side, while "sin enviar" on
 * the page shows what still waits. Several tests switch to offline and back, since a piece read in
 * both modes may count just once.
 */
import type { Page } from '@playwright/test';

import { articleEan, ean13, lotCode } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { answer, expect, question, scan, scanArticle, test, told } from '../app.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { countInventory, countOf, find, lineOf, locksOf, openInventory, row, workOn } from './inventories.ts';

test.use({ viewport: { width: 390, height: 844 } });

const EVERYDAY = '801';
const WITH_LOTS = '803';
const BY_PIECE = '805';
/**
 * `ean13` is given twelve digits; the thirteenth of such a code is the check digit. This code
 * belongs to two yoghurts, the next one to a pack of six beers.
 */
const SHARED = ean13('841234575002');
const SIX_PACK = ean13('841234565001');

const lineDialog = (page: Page) => page.locator('app-inventory-info-modal');
const sealDialog = (page: Page) => page.locator('app-inventory-seals-modal');
/**
 * The article's row has to be on the page already, so the tests look it up with `find` first.
 */
async function openSeals(page: Page): Promise<void> {
  await row(page, 'Lomo de atún').click();
  await expect(sealDialog(page)).toBeVisible();
}
const picker = (page: Page) => page.locator('app-popover');

/** Each reading of its code counts at once. */
function countByPiece(office: BackOffice, inventory: string, article: string): void {
  // Changes the line in the office, and is therefore called before the inventory is opened.
  lineOf(office, inventory, article).inventariar_unitariamente = 'S';
}

test('pieces that are read quickly all count, with what their labels say', async ({ app, office, page }) => {
  countByPiece(office, EVERYDAY, '5001');
  countByPiece(office, EVERYDAY, '28');
  await openInventory(app, page, EVERYDAY);
  // A GS1 code: after the article come 3103 with 002500, a net weight of 2.500 kg, and 37 with
  // 00000004, a count of 4.
  const box = `010${articleEan('28')}31030025003700000004`;
  await loseAnswer(page, '**/actualiza-linea-inventario/**');
  // While the counts are held back, the five readings pile up, which "5 sin enviar" confirms
  // before they go on.
  const goOn = office.holdBack(/actualiza-linea-inventario/);
  await scan(page, SIX_PACK, SIX_PACK, articleEan('5001'), box, SIX_PACK);
  await expect(page.getByText('5 sin enviar')).toBeVisible();
  goOn();
  // Three packs of 6 and one single bottle: 18 + 1 = 19. A count repeated because of the lost
  // answer would show as more, a dropped one as less.
  await expect(row(page, 'Cerveza tostada')).toContainText('19 Unidades');
  await expect(told(page, /Se ha sumado 6 unidad.*Cerveza tostada/s)).toBeVisible();
  expect(countOf(office, EVERYDAY, '5001')).toMatchObject({ unidades: 19 });
  expect(countOf(office, EVERYDAY, '28')).toMatchObject({ unidades: 8, RestoVta: 1, kgs: 14.9 });
});

test('pieces whose turn hadn’t come when the app ended are named, and those alone', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, BY_PIECE);
  const goOn = office.holdBack(/actualiza-linea-inventario/);
  await scanArticle(page, '22');
  await expect(page.getByText('1 sin enviar')).toBeVisible();
  await scanArticle(page, '24');
  await expect(page.getByText('2 sin enviar')).toBeVisible();
  // The first piece must have reached the office before the app is left. Otherwise neither would
  // be on its way, and both would have to be named.
  await expect.poll(() => office.requests.some(({ path }) => path.includes('actualiza-linea'))).toBe(true);
  // Ends the app with article 22 under way and article 24 still waiting for its turn.
  await page.goto('about:blank');
  goOn();
  // Awaited before the restart, so that the app, when it asks, finds this piece counted.
  await expect.poll(() => countOf(office, BY_PIECE, '22').unidades).toBe(1);
  await app.restart();
  await expect(question(page, 'no llegó al servidor')).toContainText(
    'Hamburguesa de ternera 180 g: 1 Unidades',
  );
  await answer(page, 'no llegó al servidor', 'OK');
  await expect(told(page, 'Paletilla de cordero')).toBeVisible(); // that one was counted
  // No further question may follow the one about the piece that never got through.
  await expect(question(page)).toHaveCount(0);
  expect(countOf(office, BY_PIECE, '24').unidades).toBe(0);
});

test('others get an inventory that was left once its last piece has been counted', async ({
  app,
  office,
  page,
}) => {
  countByPiece(office, EVERYDAY, '5001');
  await openInventory(app, page, EVERYDAY);
  const goOn = office.holdBack(/actualiza-linea-inventario/);
  await scan(page, SIX_PACK, SIX_PACK);
  await expect(page.getByText('2 sin enviar')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-inventories li', { hasText: EVERYDAY })).toBeVisible();
  // Time in which the lock could wrongly be given up. It has to stay while two pieces wait, or
  // somebody else could take the inventory before they are counted.
  await page.waitForTimeout(300);
  expect(locksOf(office, EVERYDAY)).toEqual(['O']);
  goOn();
  await expect.poll(() => locksOf(office, EVERYDAY)).toEqual([]);
  // Two packs of 6, both counted although the page had been left.
  expect(countOf(office, EVERYDAY, '5001').unidades).toBe(12);
});

test('a piece whose answer was lost counts once, though it is read again offline', async ({
  app,
  office,
  page,
}) => {
  countByPiece(office, EVERYDAY, '5001');
  await openInventory(app, page, EVERYDAY);
  // The page hears of an error although the office has the count, so whoever holds the piece will
  // read it again.
  const reconnect = await loseConnection(page, '**/actualiza-linea-inventario/**');
  await scan(page, SIX_PACK);
  await expect(told(page, 'Error al grabar el lote de la etiqueta leída')).toBeVisible();
  await reconnect();
  await workOn(page, 'offline');
  // The same piece once more: the row shows 6 and not 12, because this reading is matched with the
  // one whose answer was lost. The reading after it is a new piece and adds another 6.
  await scan(page, SIX_PACK);
  await expect(row(page, 'Cerveza tostada')).toContainText('6 Unidades');
  await scan(page, SIX_PACK); // the next one
  await expect(row(page, 'Cerveza tostada')).toContainText('12 Unidades');
  await workOn(page, 'online');
  expect(countOf(office, EVERYDAY, '5001').unidades).toBe(12);
});

test('a piece that was produced here counts by its weight, unless the server refuses it', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, BY_PIECE);
  // Refuses the counts until `end()` is called. The article's own request is held back as well, so
  // that three readings are waiting before the first refusal comes.
  const end = office.answer(/actualiza-linea-inventario/, { error: 'Almacén cerrado' }, 409);
  const goOn = office.holdBack(/\/74$/);
  // Of the twelve digits, the last five are the weight in grams: 01250 becomes 1,250 and 00800
  // becomes 0,800. Equal pieces are put together in the message, hence "2 x" for the first.
  await scan(page, ean13('260007401250'), ean13('260007400800'), ean13('260007401250'));
  await expect(page.getByText('3 sin enviar')).toBeVisible();
  goOn();
  const missing = told(page, 'Error al grabar el lote de la etiqueta leída');
  await expect(missing).toContainText(/Almacén cerrado.*2 x Entrecot.* 1,250.*Entrecot.* 0,800/s);
  end();
  await scan(page, ean13('260007401250'), ean13('260007400800'));
  // 1.25 + 0.8 = 2.05 kg, from the two pieces read after the refusal had ended; the refused ones
  // add nothing.
  await expect(row(page, 'Entrecot')).toContainText('2,050');
  await expect(missing).toBeVisible(); // who reads on at once hasn't seen it yet
  expect(countOf(office, BY_PIECE, '74')).toMatchObject({ unidades: 2, kgs: 2.05 });
  // Readings made right after the message leave its list as it was. After this pause one does
  // cross a piece off, so "2 x" 1,250 becomes a single one.
  await page.waitForTimeout(3100);
  await scan(page, ean13('260007401250'));
  await expect(missing).toContainText(/cerrado\s+Entrecot.* 1,250.*Entrecot.* 0,800/s); // one of each is left
});

test('a code of two articles asks which one, and the next code goes first', async ({ app, office, page }) => {
  // With this the chosen yoghurt counts 1 at once instead of opening its line.
  countByPiece(office, EVERYDAY, '5003');
  await openInventory(app, page, EVERYDAY);
  await scan(page, SHARED);
  await expect(picker(page).getByRole('button', { name: /^Yogur/ })).toHaveCount(2);
  await app.checkAccessibility();
  // A code that no article has still closes the choice, so the shared code before it is dropped
  // without counting anything.
  await scan(page, '7000000000000');
  await expect(picker(page)).toHaveCount(0);
  await expect(told(page, '"7000000000000" no está asignado a ningún artículo')).toBeVisible();

  await scan(page, SHARED);
  await picker(page).getByRole('button', { name: 'Yogur de limón' }).click();
  await expect(row(page, 'Yogur de limón')).toContainText('1 Unidades');
  expect(countOf(office, EVERYDAY, '5002').unidades).toBe(0);

  // A deactivated article can still be counted: its line opens along with the notice.
  await scanArticle(page, '20');
  await expect(lineDialog(page)).toBeVisible();
  await expect(told(page, 'este artículo está desactivado')).toBeVisible();
});

test('the next code takes the place of a line that nobody has counted yet, and of no other', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, EVERYDAY);
  await scanArticle(page, '62');
  await expect(lineDialog(page)).toContainText('(62)');
  // Nothing has been entered for article 62 yet, so its dialog makes room without a question.
  await scanArticle(page, '25');
  await expect(lineDialog(page)).toContainText('(25)');
  await lineDialog(page).getByRole('button', { name: 'Cerrar' }).click();
  await scan(page, SIX_PACK); // while the one before is still on its way out
  await expect(lineDialog(page)).toContainText('(5001)');

  const packages = lineDialog(page).getByLabel('6 x Unidades');
  await expect(packages).toBeFocused();
  // Once a quantity is entered, the line is no longer given up for the next code: reading 25 now
  // brings a notice. The 2 packs of 6 make the 12 units that are checked at the end.
  await packages.fill('2');
  await scanArticle(page, '25');
  await expect(told(page, 'Ya está abierta una pantalla de edición de línea')).toBeVisible();
  // Keeps the saving of the line waiting, so that the next code comes while it is still under way.
  // That code must neither get lost nor disturb the saving: its line opens afterwards, and the 12
  // units are in the office.
  const letGo = office.holdBack(/ValidacionInventario.*5001\/1$/);
  await lineDialog(page).getByRole('button', { name: 'OK' }).click();
  await scanArticle(page, '25');
  await expect(page.locator('app-busy .cover')).toBeVisible();
  letGo();
  await expect(lineDialog(page)).toContainText('(25)');
  expect(countOf(office, EVERYDAY, '5001').unidades).toBe(12);
});

test('where lots are controlled only long codes count, also one that leaves the lot out', async ({
  app,
  office,
  page,
}) => {
  countByPiece(office, WITH_LOTS, '64');
  await openInventory(app, page, WITH_LOTS);
  // The short code is refused although this article counts by piece: control of lots goes first.
  await scanArticle(page, '64');
  await expect(told(page, "Es necesario leer el código de barras 'largo'")).toBeVisible();
  await scan(page, lotCode({ articulo: '64', lote: 'LONJA-0915', peso: 3.2, num_det: 0 }));
  await expect(told(page, /Se ha sumado 1 unidad/)).toBeVisible();
  expect(countOf(office, WITH_LOTS, '64').lotes).toEqual([{ lote: 'LONJA-0915', unidades: 1, kgs: 3.2 }]);
  // 3103 with 002500 gives a weight of 2.5 kg. Without a lot the piece isn't counted at once; its
  // line opens and has to be confirmed.
  await scan(page, `010${articleEan('58')}3103002500`); // the lot is in the second code of its label
  await lineDialog(page).getByRole('button', { name: 'OK' }).click();
  await expect(lineDialog(page)).toHaveCount(0);
  expect(countOf(office, WITH_LOTS, '58')).toMatchObject({ unidades: 6, kgs: 16.05 });
  // Article 70 opens with its short code in this same inventory, so the demand for long codes
  // depends on the article.
  await scanArticle(page, '70');
  await expect(lineDialog(page)).toBeVisible();
});

test('each seal counts once, whatever becomes of the answer', async ({ app, office, page }) => {
  await openInventory(app, page, BY_PIECE);
  await find(page, 'clasificado');
  await openSeals(page);
  await scan(page, 'BR730000');
  // The first number is the weight in kilos, the second the number of seals.
  await expect(sealDialog(page).locator('output')).toHaveText(['4,620', '1']);
  await app.checkAccessibility();
  await scan(page, 'BR730000');
  await expect(told(page, 'Ya se ha leído el mismo precinto')).toBeVisible();
  // Slashes and dots have a meaning of their own in addresses, yet the code has to be looked up,
  // and repeated in the message, just as it was read.
  await scan(page, 'BR7/../1');
  await expect(
    told(page, 'No se ha encontrado ningún artículo con el precinto leído (BR7/../1)'),
  ).toBeVisible();

  await loseAnswer(page, '**/busca-precinto/**');
  // The answer for BR730001 is lost, and the seal after it is still read: 4.62 + 5.14 = 9.76 kg
  // with 2 seals.
  await scan(page, 'BR730001', 'BR730002');
  await expect(sealDialog(page).locator('output')).toHaveText(['9,760', '2']);
  await expect(sealDialog(page).getByRole('alert')).toContainText('Error de lectura: BR730001');
  // Reading the failed seal again adds its 3.88 kg, which makes 13.64, and clears the alert.
  await scan(page, 'BR730001');
  await expect(sealDialog(page).locator('output')).toHaveText(['13,640', '3']);
  await expect(sealDialog(page).getByRole('alert')).toHaveCount(0);
  await sealDialog(page).getByRole('button', { name: 'OK' }).click();
  await expect(row(page, 'Lomo de atún')).toContainText('3 Unidades');
  expect(countOf(office, BY_PIECE, '43')).toMatchObject({ unidades: 3, kgs: 13.64 });
});

test('a seal whose answer was lost counts once, though it is read again offline', async ({
  app,
  office,
  page,
}) => {
  await openInventory(app, page, BY_PIECE);
  await find(page, 'clasificado');
  await openSeals(page);
  await loseAnswer(page, '**/busca-precinto/**');
  await scan(page, 'BR730000');
  await expect(sealDialog(page).getByRole('alert')).toContainText('BR730000');
  // Confirmed although the alert still names the seal, so its fate is open when the inventory goes
  // offline.
  await sealDialog(page).getByRole('button', { name: 'OK' }).click();
  await workOn(page, 'offline');
  await openSeals(page);
  // BR730000 may have been counted by the office already. Read again offline, it must still come
  // to 1, so that both seals together make 2.
  await scan(page, 'BR730000', 'BR730001');
  await expect(sealDialog(page).locator('output').last()).toHaveText('2');
  await sealDialog(page).getByRole('button', { name: 'OK' }).click();
  await expect(row(page, 'Lomo de atún')).toContainText('2 Unidades');
  await workOn(page, 'online');
  expect(countOf(office, BY_PIECE, '43').unidades).toBe(2);
});

test('with letters twice as large names have room, and what seals come to is in sight', async ({
  app,
  page,
}) => {
  await app.open();
  // The style belongs to the loaded document and would be lost on a reload, so it is added after
  // the app has opened. Doubling the root's size enlarges whatever is measured in rem.
  await page.addStyleTag({ content: ':root { font-size: 200%; }' });
  await countInventory(app, BY_PIECE);
  await find(page, 'clasificado');
  const name = row(page, 'Lomo de atún').locator('strong');
  // About half of the 390 pixels that this window is wide.
  expect((await name.boundingBox())!.width).toBeGreaterThan(190);
  await openSeals(page);
  // A ratio of 1 asks for the whole number to be visible without scrolling, not just an edge of
  // it.
  for (const total of await sealDialog(page).locator('output').all())
    await expect(total).toBeInViewport({ ratio: 1 });
});

test('seals that are read offline are still counted once the rest has been sent', async ({
  app,
  office,
  page,
}) => {
  // Expects different seals, since the dialog's number must equal how many were passed. That
  // number begins anew whenever the dialog opens and leaves out what was counted before. The
  // closing is awaited so that the row can be used again.
  const read = async (...seals: string[]) => {
    await openSeals(page);
    await scan(page, ...seals);
    await expect(sealDialog(page).locator('output').last()).toHaveText(String(seals.length));
    await sealDialog(page).getByRole('button', { name: 'OK' }).click();
    await expect(sealDialog(page)).toHaveCount(0);
  };
  await openInventory(app, page, BY_PIECE);
  await find(page, 'clasificado');
  await read('BR730000');
  await workOn(page, 'offline');
  // Adds a piece by its article code, without a seal and so without a weight.
  await scanArticle(page, '43');
  // BR730000 was counted online already. The dialog says 2 for its two readings, but the row comes
  // to 3: the two seals and the piece without one.
  await read('BR730000', 'BR730001');
  await expect(row(page, 'Lomo de atún')).toContainText('3 Unidades');
  await workOn(page, 'online');
  // 4.62 + 3.88 = 8.5 kg from the two seals; the third piece adds to the units but not to the
  // weight.
  expect(countOf(office, BY_PIECE, '43')).toMatchObject({ unidades: 3, kgs: 8.5 });
});
