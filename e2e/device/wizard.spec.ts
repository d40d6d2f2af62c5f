/*
 * Drives the configuration form in the browser against a back office that runs within the test and
 * can be changed, delayed or made to fail. A typical test opens the app, goes to the form, alters
 * fields or the office's data, and saves. It then looks at two things: the values in the last save
 * request, and the restaurant and warehouse that a following write-off is booked to. The write-off
 * shows which configuration is really in force, whatever the form displays. Replies that are held
 * back or replaced must be set up before the tap that causes the request.
 */
import type { Page } from '@playwright/test';

import { addCompany } from '../../backoffice/additions/second-company.ts';
import { type BackOffice, startBackOffice } from '../../backoffice/server.ts';
import { expect, phonesBack, question, test, told } from '../app.ts';
import { loseAnswer, loseConnection } from '../lost-answers.ts';
import { form, save, takeAlong, task, value } from '../tov-audit/tasks.ts';
import { writeOff } from './write-off.ts';

/** Opens a choice of the form by its label and takes the options; a sheet closes at the first one. */
async function choose(page: Page, field: string, ...options: string[]): Promise<void> {
  // The kit lays the chosen text over the button that carries the name: the tap goes to both.
  const button = page.getByRole('button', { name: new RegExp(`^${field}(,|$)`) });
  // The name has to be the label alone or the label and a comma. So "Almacén" finds "Almacén,
  // Almacén de secos", but not a field whose longer label merely begins with that word.
  await page.locator('ion-select').filter({ has: button }).click();
  for (const option of options) {
    await page
      .getByRole('radio', { name: option })
      .or(page.getByRole('checkbox', { name: option }))
      .click();
  }
  // A choice of several options stays open until it is accepted. The visibility check answers at
  // once without waiting, so a choice that has already closed passes straight through.
  const accept = page.getByRole('alertdialog').getByRole('button', { name: 'Aceptar' });
  if (await accept.isVisible()) await accept.click();
}

/**
 * Takes the newest save request, as a test may save more than once. The result is undefined as
 * long as no save has reached the office, which some tests use as proof that nothing was sent.
 */
const savedValues = ({ requests }: BackOffice) =>
  (requests.findLast(({ path }) => path.includes('saveconfig'))?.body as { values: object } | undefined)
    ?.values;

/**
 * Returns right after the confirming tap. Whoever calls it must wait for the result on the form,
 * since the new configuration arrives later.
 */
async function changeToken(page: Page, token: string): Promise<void> {
  await page.getByRole('button', { name: 'Cambiar el token' }).click();
  await page.getByPlaceholder('Token').fill(token);
  await page.getByRole('button', { name: 'Sí' }).click();
}

test('the configuration is saved, told to the back office and read back', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/wizard');
  await expect(page.getByRole('button', { name: 'Código de restaurante, Obrador Central' })).toBeVisible();
  await page.getByRole('switch', { name: 'No volver a mostrar' }).first().click();
  await page.getByRole('button', { name: 'Ok' }).first().click();

  // The spaces are there on purpose: the saved value below is "COM3" without them. In the same way
  // the text "250" in the next field must arrive as a number.
  await page.getByLabel('Puerto serie de la balanza').fill(' COM3 ');
  await page.getByLabel('Cantidad máxima de artículos recuperados en inventarios').fill('250');
  await choose(page, 'Impresora', 'Ninguna');
  // Three options are tapped but the saved value is "1,3": the first one leaves no code of its own
  // in the list.
  await choose(page, 'Macrogrupo/s para la producción', 'Según el almacén', 'Cocina', 'Compra y venta');
  await page.getByRole('switch', { name: 'Realizar picking de pedidos por ruta' }).click();
  await choose(page, 'Almacén', 'Pedir al iniciar la APP');
  await choose(page, 'Tema', 'Oscuro');
  await choose(page, 'Tamaño de los iconos', 'Grande');
  await choose(page, 'Idioma', 'Français');
  // Theme and icon size show on the page before anything is saved. The language is checked in the
  // menu, after the save.
  await expect(page.locator('body')).toHaveClass(/dark-theme/);
  await expect(page.locator('body')).toHaveClass(/big-icon/);

  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  await expect(page.getByRole('button', { name: 'Terminer la production' })).toBeVisible();

  const saved = office.requests.find(({ path }) => path === 'api/AppDevice/Config/saveconfig/1/1/1');
  expect(saved?.query).toMatchObject({ api_key: 'clave-api-demo' });
  // Compares just the listed keys, so the request may hold more. Besides the values it carries a
  // description of each parameter, with its choices as JSON text.
  expect(saved?.body).toMatchObject({
    values: {
      PuertoBalanza: 'COM3',
      max_qty_articles_in_inventories: 250,
      printer: '0',
      macrogrupo_seleccionado: '1,3',
      picking_by_route: true,
      almacen_configurado: '*',
      theme: 'dark',
      'icon-size': 'big',
      app_language: 'fr',
    },
    param_data: {
      printer: {
        descripcion: 'Impresora',
        tipo_parametro: '2',
        valores: '{"0":"Ninguna","1":"Etiquetas obrador","2":"Albaranes expedición","3":"Albaranes en PDF"}',
        oculto: 'N',
      },
    },
  });

  await app.restart();
  // The warehouse was saved as "*", to be asked for at the start, so the app may stop at the
  // warehouse selection instead of the menu.
  await page.waitForURL(/menu|warehouse-selection/);
  await app.goTo('/wizard');
  await expect(page.getByLabel('Port série de la balance')).toHaveValue('COM3');
  await expect(page.getByRole('button', { name: 'Imprimante, Aucune' })).toBeVisible();
  // One hint is left with its switch; the one dismissed at the beginning stays away after the
  // restart.
  await expect(page.getByRole('switch', { name: 'Ne plus afficher' })).toHaveCount(1);
});

test('what the office changes meanwhile is on the form, and outlives a save', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  // Changed after the app has opened, so the form can show these values only by reading the
  // configuration again.
  office.configureDevice('DEMO', { printer: '2', almacen_configurado: '2', theme: 'dark' });
  await app.goTo('/wizard');
  await expect(page.getByRole('button', { name: 'Impresora, Albaranes expedición' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Almacén, Almacén de secos' })).toBeVisible();
  await expect(page.locator('body')).toHaveClass(/dark-theme/);

  // This change comes while the form is already open, so the form doesn't know of it when it
  // saves.
  office.configureDevice('DEMO', { default_preparer: '4' });
  await page.getByRole('switch', { name: 'Realizar picking de pedidos por ruta' }).click();
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  // The comparison is exact: just the switched field is sent. Had the form sent all its values, it
  // would have overwritten the preparer that the office set a moment ago.
  expect(savedValues(office)).toEqual({ picking_by_route: true });
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/1', almacen: '2' });

  await app.goTo('/wizard');
  await expect(page.getByRole('button', { name: 'Preparador por defecto, Joan' })).toBeVisible();
});

test('a device that moves takes nothing of its old restaurant along', async ({ app, office, page }) => {
  office.configureDevice('DEMO', { printer_label_reparto: '2' });
  await app.open();
  await app.goTo('/wizard');
  await choose(page, 'Código de restaurante', 'Introducir código de restaurante');
  await page.getByRole('textbox', { name: 'Introducir código de restaurante' }).fill('2');
  // Moving the focus away ends the input of the code, and with that the form takes over restaurant
  // 2.
  await page.getByLabel('Puerto serie').focus();
  // The scale falls back to "Cualquiera" when the restaurant changes. Waiting for this keeps the
  // next choice from being made among the scales of the old restaurant, or from being reset
  // afterwards.
  await expect(
    page.getByRole('button', { name: 'Balanza conectada en este dispositivo, Cualquiera' }),
  ).toBeVisible();
  await choose(page, 'Balanza conectada en este dispositivo', 'Cocina Puerto');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');

  // What belonged to the old restaurant is sent with an emptied value, even where nobody touched
  // the field: the label printer goes from "2" to "0". The scale is "5" because it was chosen
  // after the move.
  expect(savedValues(office)).toEqual({
    cod_empresa: '1',
    cod_restaurante: '2',
    almacen_configurado: '-',
    almacen_seleccionado: '-',
    almacenes_seleccionables: '',
    macrogrupo_seleccionado: '-',
    areas_produccion_seleccionadas: '-',
    central_order_client_code: '',
    printer: '0',
    printer_reparto: '0',
    printer_label_reparto: '0',
    default_preparer: '0',
    scale: '5',
  });
  // No warehouse is configured any more, yet the write-off needs one: in restaurant 1/2 it goes to
  // warehouse 4.
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/2', almacen: '4' });
  await app.goTo('/wizard');
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
});

test('what the office could not save is not in force, and what it has is', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/wizard');
  await choose(page, 'Código de restaurante', 'Casa Marina Mercado');
  // The office refuses each save with this error until the returned function is called.
  const mend = office.answer(/saveconfig/, { error: 'Sin memoria' }, 503);
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  // The refused choice stays on the form, so that it can be saved again, but the write-off below
  // still goes to restaurant 1.
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Mercado' })).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await question(page, 'Lo que ha anotado aquí no se guardará')
    .getByRole('button', { name: 'Salir' })
    .click();
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/1', almacen: '1' });
  mend();

  await app.goTo('/wizard');
  await choose(page, 'Código de restaurante', 'Casa Marina Puerto');
  const reconnect = await loseConnection(page, '**/saveconfig/**');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await reconnect();
  await page.getByRole('button', { name: 'Volver' }).click();
  // With the connection lost, nobody can tell whether the save arrived. The question therefore
  // says that this is unknown, instead of that the input won't be saved.
  await question(page, 'No se sabe si').getByRole('button', { name: 'Salir' }).click();
  // As long as the outcome is unknown the app goes on with the old restaurant. When the form is
  // opened again it shows Puerto.
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/1', almacen: '1' });

  await app.goTo('/wizard');
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  await choose(page, 'Código de restaurante', 'Casa Marina Mercado');
  // Here the answer gets lost, but the app still finds its way to the menu and works in the new
  // restaurant: the write-off goes to 1/3, warehouse 6.
  await loseAnswer(page, '**/saveconfig/**');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  await expect(page.locator('app-menu')).toContainText('Cocina Mercado');
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/3', almacen: '6' });
});

test('after a save that nobody knows of, what stands on the form holds', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/wizard');
  await choose(page, 'Código de restaurante', 'Casa Marina Mercado');
  const reconnect = await loseConnection(page, '**/saveconfig/**');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
  await reconnect();
  // This is the restaurant the device had at first. After a save of unknown outcome the form can't
  // leave it out as unchanged, because the office may already hold Mercado.
  await choose(page, 'Código de restaurante', 'Obrador Central');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  // Restaurant and printer are both sent although they equal the values from the start; otherwise
  // those of the lost save could remain in the office.
  expect(savedValues(office)).toMatchObject({ cod_restaurante: '1', printer: '1' });
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/1', almacen: '1' });
});

test('nobody leaves while a save or another token may move the device', async ({ app, office, page }) => {
  await app.open();
  await page.getByRole('button', { name: 'Asistente de configuración' }).click();
  await choose(page, 'Código de restaurante', 'Casa Marina Mercado');
  const answerSave = office.holdBack(/saveconfig/);
  await page.getByRole('button', { name: 'Guardar' }).click();
  // Waits until the save has reached the office, where its answer is held. Going back earlier
  // would test an ordinary form with changes, not a save under way.
  await expect.poll(() => savedValues(office)).toBeDefined();
  await page.goBack();
  await phonesBack(page);
  await page.waitForTimeout(500); // nothing happens; that takes its time
  // Neither way back may leave the page or even ask, since the answer can still move the device to
  // another restaurant.
  await expect(question(page)).toHaveCount(0);
  await expect(page).toHaveURL(/wizard$/);
  answerSave();
  await page.waitForURL('**/menu');
  await expect(page.locator('app-menu')).toContainText('Cocina Mercado');

  await page.getByRole('button', { name: 'Asistente de configuración' }).click();
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Mercado' })).toBeVisible();
  const answerToken = office.holdBack(/Config\/all/);
  await changeToken(page, 'PUERTO');
  // The first pause gives the token change time to begin, the second gives a wrong step back time
  // to show.
  await page.waitForTimeout(500);
  await page.goBack();
  await page.waitForTimeout(500);
  await expect(page).toHaveURL(/wizard$/);
  answerToken();
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
});

test('what is read for a page that has been left moves nobody', async ({ app, office, page }) => {
  await app.open();
  // The office moves the device, but the answer that would tell the app is held back until the
  // page has been left.
  office.configureDevice('DEMO', { cod_restaurante: '2', almacen_configurado: '-' });
  const answer = office.holdBack(/Config\/all/);
  await app.goTo('/wizard');
  await expect(page.locator('app-wizard')).toBeVisible();
  await page.goBack();
  await page.waitForURL('**/menu');
  // The wait has to begin before the answer is released, or a quick response could pass unnoticed.
  const read = page.waitForResponse(/get-app-params/);
  answer();
  await read;
  // The late answer has arrived, and the write-off is still booked to the old restaurant and
  // warehouse.
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/1', almacen: '1' });
});

test('whom the office moves meanwhile looks at the form before it is saved', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await app.goTo('/wizard');
  await choose(page, 'Impresora', 'Albaranes expedición');
  await choose(page, 'Sonido', '4');
  // The office moves the device while two changes are open on the form. The printer belongs to the
  // old restaurant and gives way to the office's "5"; the sound doesn't depend on the place and is
  // kept.
  office.configureDevice('DEMO', {
    cod_restaurante: '2',
    almacen_configurado: '-',
    almacen_seleccionado: '-',
    printer: '5',
    scale: '5',
  });
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(told(page, 'se ha cambiado en el BackOffice')).toBeVisible();
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Impresora, Etiquetas Puerto' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Sonido, 4' })).toBeVisible();
  // The first tap on save sent nothing. It brought the new state onto the form, so that the user
  // sees it before saving.
  expect(savedValues(office)).toBeUndefined();

  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  // The second save sends what is left of the user's own changes; the dropped printer isn't among
  // them.
  expect(savedValues(office)).toEqual({ beep_type: '4' });
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/2', almacen: '4' });
});

test('another company begins without a restaurant', async ({ app, office, page }) => {
  // Has to come before the app opens, so that the second company is there whenever the app asks
  // for data.
  addCompany(office.data);
  await app.open();
  await app.goTo('/wizard');
  const company = page.getByLabel('Código de empresa', { exact: true });
  await expect(page.getByRole('button', { name: 'restaurante, Obrador Central' })).toBeVisible();
  await company.fill('2');
  await page.getByRole('button', { name: 'Guardar' }).click();
  // The message names the field that is missing: the restaurant of company 1 isn't carried over to
  // company 2, and without one the save stops.
  await expect(told(page, 'Código de restaurante')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Introducir código de restaurante' })).toHaveValue('');

  await company.fill('1');
  // Leaving the field takes over company 1 again, and with it the restaurant and the warehouse
  // from before come back.
  await page.getByLabel('Puerto serie').focus();
  await expect(page.getByRole('button', { name: 'restaurante, Obrador Central' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Almacén, Cámara de producción' })).toBeVisible();
});

test('a login that is refused after a save says why, and nothing else', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/wizard');
  await choose(page, 'Balanza conectada en este dispositivo', 'Plataforma de recepción');
  await page.getByRole('button', { name: 'Volver' }).click();
  await question(page, 'no se guardará').getByRole('button', { name: 'Seguir aquí' }).click();

  // The save itself goes through; it is the login following it that gets the 403.
  office.answer(/Auth\/login/, { error: 'El usuario está dado de baja' }, 403);
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/login');
  await expect(told(page, 'El usuario está dado de baja')).toBeVisible();
  // The scale has been saved by now, so the way to the login must not ask about lost input.
  await expect(question(page)).toHaveCount(0);
  expect(savedValues(office)).toEqual({ scale: '2' });
});

test('an address that is wrong or where nobody answers changes nothing', async ({ app, office, page }) => {
  await app.open();
  await app.goTo('/wizard');
  const address = page.getByLabel('URL del servidor');
  const saveAddress = page.getByRole('button', { name: 'Guardar' });
  await expect(address).toHaveValue(office.apiUrl);

  // An address without a scheme is turned down on the form, with one message at the field and one
  // for the whole.
  await address.fill('localhost/Marbelo');
  await saveAddress.click();
  await expect(page.getByText('Por favor escriba una URL válida')).toBeVisible();
  await expect(page.getByText('Alguna de las URL introducidas no es válida')).toBeVisible();
  await app.checkAccessibility();

  await address.fill('http://localhost:1/Marbelo/user.html');
  await saveAddress.click();
  await expect(page.getByText('No puede establecerse conexión con el servidor').first()).toBeVisible();
  await expect(address).toHaveValue('http://localhost:1/Marbelo');

  await page.goBack();
  await expect(page.getByText('Lo que ha anotado aquí no se guardará')).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Salir' }).click();
  await page.waitForURL('**/menu');

  // The restart shows that the failed address wasn't kept either: the form has the old one again,
  // and no save ever reached the office.
  await app.restart();
  await page.waitForURL('**/menu');
  await app.goTo('/wizard');
  await expect(address).toHaveValue(office.apiUrl);
  expect(office.requests.filter(({ path }) => path.includes('saveconfig'))).toEqual([]);
});

test('what there is to choose from is loaded again, and by saving too', async ({ app, office, page }) => {
  // Opens the form while the restaurants can't be loaded. The choice then becomes a plain text
  // field with the code "1". The fault is lifted before returning, so that the next attempt
  // succeeds.
  const openWithoutLists = async () => {
    const mend = office.answer(/Restaurante/, { error: 'Sin memoria' }, 503);
    await app.goTo('/wizard');
    await expect(page.getByText('No se han podido cargar los datos')).toBeVisible();
    await expect(page.getByRole('textbox', { name: 'Introducir código de restaurante' })).toHaveValue('1');
    mend();
  };
  await app.open();
  await openWithoutLists();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByRole('button', { name: 'Código de restaurante, Obrador Central' })).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();

  await openWithoutLists();
  // Saves without tapping "Reintentar" first: the save has to fetch the missing lists itself.
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  const saved = office.requests.find(({ path }) => path.includes('saveconfig'));
  // The device is in restaurant 1 and nobody chose Puerto, so its name can only come from the list
  // of restaurants sent along with the values.
  expect(JSON.stringify(saved?.body)).toContain('Casa Marina Puerto');
});

test('a known token brings the configuration of its device', async ({ app, office, page }) => {
  office.configureDevice('DEMO', { theme: 'dark' });
  await app.moveToShell();
  await app.open();
  await app.goTo('/wizard');
  const token = page.getByLabel('Token de la configuración', { exact: true });

  await page.getByRole('button', { name: 'Cambiar el token' }).click();
  // A workstation may have no others.
  await expect(page.locator('ion-modal').getByRole('button', { name: 'ñ' })).toBeVisible();
  await page.getByRole('button', { name: 'No', exact: true }).click();

  // No device has this token. The message appears and the old token stays in force.
  await changeToken(page, 'nadie');
  await expect(page.getByText('No se ha encontrado el dispositivo')).toBeVisible();
  await expect(token).toHaveValue('DEMO');
  await app.checkAccessibility();

  // A token of nothing but a space counts as no input: the dialog closes and DEMO stays.
  await changeToken(page, ' ');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(token).toHaveValue('DEMO');

  // Spaces are dropped, inside the word as well, and the letters become capitals: " puer to" gives
  // "PUERTO".
  await changeToken(page, ' puer to');
  await expect(token).toHaveValue('PUERTO');
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Impresora, Etiquetas Puerto' })).toBeVisible();
  // Nothing is saved here and no question comes up: a token's configuration is in force as soon as
  // it has been read.
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-menu')).toContainText('Cocina Puerto');
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/2', almacen: '4' });
});

test('what was changed and isn’t saved is asked about before another token', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await app.goTo('/wizard');
  await page.getByLabel('URL del servidor').fill('http://localhost:1/Marbelo');
  // The question about the unsaved address comes before the token can be typed. "Cancelar" ends it
  // there, so the input field doesn't appear.
  await page.getByRole('button', { name: 'Cambiar el token' }).click();
  await question(page, 'no se guardará').getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByPlaceholder('Token')).toHaveCount(0);

  await page.getByRole('button', { name: 'Cambiar el token' }).click();
  await question(page, 'no se guardará').getByRole('button', { name: 'Cambiar el token' }).click();
  await page.getByPlaceholder('Token').fill('PUERTO');
  await page.getByRole('button', { name: 'Sí' }).click();
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  // The typed address went with the other unsaved input, and the form shows the one in use again.
  await expect(page.getByLabel('URL del servidor')).toHaveValue(office.apiUrl);
});

test('a token that is changed changes the restaurant and the warehouse too', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await app.goTo('/wizard');
  await changeToken(page, 'PUERTO');
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByText('Tablet cocina Puerto')).toBeVisible();
  const place = await page.locator('app-menu .place strong').textContent();
  const sent = await writeOff(page, office);
  // Looks up the warehouse that the write-off was booked to and compares its name with the place
  // shown in the menu, so that what is displayed and what is booked can't differ.
  const warehouse = office.data.warehouses.find(
    ({ empresa, restaurante, almacen }) =>
      `${empresa}/${restaurante}` === sent.restaurante && almacen === sent.almacen,
  );
  expect(warehouse?.nombre).toBe(place);
});

test('a token without a configuration brings nothing of the old one', async ({ app, office, page }) => {
  // The device behind this token gets a restaurant but no configuration. The test stops here if
  // the data holds no such device.
  office.data.devices.find(({ record }) => record.token_config === 'NUEVO')!.record.restaurante = '2';
  await app.open();
  await app.goTo('/wizard');
  await changeToken(page, 'NUEVO');
  await expect(page.getByRole('button', { name: 'restaurante, Casa Marina Puerto' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Impresora, Ninguna' })).toBeVisible();
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  // Nobody edited a field, yet the neutral values are sent: "-" for no warehouse and "0" for
  // printer, preparer and scale. Nothing of DEMO may remain in them.
  expect(savedValues(office)).toMatchObject({
    cod_restaurante: '2',
    almacen_configurado: '-',
    printer: '0',
    default_preparer: '0',
    scale: '0',
  });
  expect(await writeOff(page, office)).toMatchObject({ restaurante: '1/2', almacen: '4' });
});

test('who holds audit tasks keeps the token by which they can be sent', async ({ app, office, page }) => {
  await app.open();
  await takeAlong(page);
  await app.goTo('/wizard');
  await page.getByRole('button', { name: 'Cambiar el token' }).click();
  // While tasks are held on the device, the tap doesn't open the input for a token.
  await expect(page.getByPlaceholder('Token')).toHaveCount(0);
  expect(office.requests.filter(({ query }) => query['auth_token'] === 'PUERTO')).toEqual([]);
});

test('who holds audit tasks keeps the server that waits for them, unless it has moved', async ({
  app,
  office,
  page,
}) => {
  // Port 0 lets the system pick a free port, so this second office doesn't collide with the first.
  const other = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  await app.open();
  await takeAlong(page);
  await app.goTo('/wizard');
  await page.getByLabel('URL del servidor').fill(other.apiUrl);
  await page.getByRole('button', { name: 'Guardar' }).click();
  // The other server does answer, but the old one can still be reached and waits for the tasks, so
  // the change is refused.
  await expect(told(page, 'envíe los datos de las tareas')).toBeVisible();
  await expect(page).toHaveURL(/wizard$/);

  // From here on the old server can't be reached. The same save now succeeds, and the tasks stay
  // on the device to be sent to the new address.
  await page.route(`${office.apiUrl}/**`, (route) => route.abort('connectionrefused'));
  await page.getByRole('button', { name: 'Guardar' }).click();
  await page.waitForURL('**/menu');
  await expect(page.getByRole('button', { name: 'Enviar Datos' })).toBeVisible();
  await other.close();
});

test('who may not configure the app is sent back to the menu', async ({ app, page }) => {
  // This user lacks the right to configure, so even the direct address leads back to the menu with
  // a message.
  await app.open('lucia');
  await app.goTo('/wizard');
  await expect(page.getByText('No tiene acceso a la configuración de la aplicación')).toBeVisible();
  await expect(page).toHaveURL(/menu$/);
});

test('people read what goes before tasks that were taken along are deleted', async ({
  app,
  office,
  page,
}) => {
  // Counts anew on each call, directly in the office's data: the chapters of restaurant 1 that are
  // marked as locked.
  const tasksHere = () =>
    office.data.auditChapters.filter(
      ({ restaurante, bloqueado }) => restaurante === '1' && bloqueado === 'S',
    );
  // The code 1234 comes first, then the question. It must name the one task with unsent data
  // before the user decides.
  const deleteData = async (what: string, answer: 'Sí' | 'No') => {
    await page.getByRole('button', { name: what }).click();
    for (const key of ['1', '2', '3', '4'])
      await page.getByRole('button', { name: key, exact: true }).click();
    await page.getByRole('button', { name: 'Aceptar' }).click();
    await question(page, 'Tareas con datos sin enviar: 1').getByRole('button', { name: answer }).click();
  };
  await app.open();
  await takeAlong(page);
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  await task(page, 'Cámaras y congeladores').click();
  // This value is saved on the device but not sent, which makes it the one task that the question
  // counts.
  await value(page, 'Cámara de carnes').fill('2');
  await save(page).click();
  await expect(form(page)).toHaveCount(0);
  await app.goTo('/wizard');

  await deleteData('Restablecer configuración', 'No');
  await expect(question(page)).toHaveCount(0);
  // After "No" the locks in the office are untouched. After "Sí" below, none is left for this
  // restaurant.
  expect(tasksHere().length).toBeGreaterThan(10);

  await deleteData('Borrar datos auditoría offline', 'Sí');
  await expect(told(page, 'Datos de auditoría borrados')).toBeVisible();
  expect(tasksHere()).toEqual([]);
});

test('only who knows the code makes the device a new one', async ({ app, page }) => {
  await app.open();
  await app.goTo('/wizard');
  await page.getByRole('button', { name: 'Restablecer configuración' }).click();
  const code = page.getByLabel('Contraseña:');
  await expect(code).toBeFocused();
  await app.checkAccessibility();

  // The last digit is wrong. The field is emptied afterwards, so the next attempt starts from
  // nothing.
  for (const key of ['1', '2', '3', '5']) await page.getByRole('button', { name: key, exact: true }).click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Clave incorrecta')).toBeVisible();
  await expect(code).toHaveValue('');

  // "Borrar" takes away just the last digit: 1235 becomes 123, and the 4 completes 1234. Had it
  // emptied the field, a lone 4 would be left and the code refused.
  for (const key of ['1', '2', '3', '5', 'Borrar', '4']) {
    await page.getByRole('button', { name: key, exact: true }).click();
  }
  // The Enter key has to do the same as the button "Aceptar".
  await code.press('Enter');
  await page.getByRole('button', { name: 'Sí' }).click();

  await page.waitForURL('**/token-config');
  await expect(page.getByLabel('URL del servidor')).toHaveValue('');
  // The reset must outlast a restart: the app again begins where a new device does, at the token
  // page.
  await app.restart();
  await page.waitForURL('**/token-config');
});
