/*
 * Drives the list of purchase orders in a real browser against a back office whose data and log of
 * requests the tests reach through `office`. A test changes `office.data` or the device's settings
 * before `app.open`, walks from the menu to the list, and then checks what the page shows or what
 * the last request asked for. Failures and slow replies are staged with `office.answer` and
 * `office.holdBack`, which hand back the function that ends them. Texts are matched as the Spanish
 * interface shows them.
 */
import type { Page } from '@playwright/test';

import { choose, expect, question, scrollOn, test, told } from '../app.ts';

const heading = (page: Page, name: string) => page.getByRole('heading', { name });
/**
 * A text given to `hasText` matches any part of the button, whatever the case: 'Semana' finds
 * 'Semana 12' and also 'Carne de la semana'.
 */
const order = (page: Page, name: string) => page.locator('app-providers-orders button', { hasText: name });

test('300 orders come page by page, narrowed down by what is asked for, also after a failure', async ({
  app,
  page,
  office,
}) => {
  // An existing order serves as the pattern, so the copies have whatever other fields the list or
  // the back office may read.
  const [some] = office.data.purchaseOrders;
  if (!some) throw new Error('The demo has no orders');
  // Gives the orders 7001 'Semana 1' to 7300 'Semana 300', all of one provider and one delivery
  // date, so that both filters below keep them together.
  for (let at = 1; at <= 300; at++) {
    const fields = { numped: String(7000 + at), nombre: `Semana ${at}`, restaurante: '3', proveedor: '12' };
    office.data.purchaseOrders.push({ ...some, ...fields, en_historico: 'N', fec_entrega: '2031-02-03' });
  }
  // Filters the log anew at each call, so a later call also sees the requests made in between.
  const lists = () => office.requests.filter(({ path }) => path === 'api/ElementoGestion/PedidoCompra');
  await app.open();
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await expect(order(page, 'Fruta y verdura diaria')).toBeVisible();

  const provider = page.getByRole('textbox', { name: 'Proveedor' });
  // Key by key, 50 ms apart, since filling the field in one go would not show whether each letter
  // sets off a request.
  await provider.pressSequentially('dehesa', { delay: 50 });
  await expect(order(page, 'Fruta y verdura diaria')).toHaveCount(0);
  // The next page of all orders may still come while somebody types.
  const names = lists().flatMap(({ query }) => query['filtro_nombre_proveedor'] || []);
  // A request for 'd' or 'dehe' would add a second member to the set, so this holds only if the
  // app waits for the end of the typing. Requests without a provider were dropped above by the
  // empty array.
  expect(new Set(names)).toEqual(new Set(['dehesa']));

  await page.getByRole('button', { name: 'Filtros' }).click();
  await page.getByRole('button', { name: /^Fecha entrega/ }).click();
  await page.getByRole('button', { name: 'Años siguientes' }).click();
  await page.getByRole('button', { name: '2031' }).click();
  await page.getByRole('button', { name: 'febrero' }).click();
  // Checked here while the days of February are still on offer, and once more below when the date
  // is set and the panel is closed.
  await app.checkAccessibility();
  // Without `exact` the name '3' would also match 13, 23 and 30.
  await page.getByRole('button', { name: '3', exact: true }).click();
  // Has to be gone before the rows are counted, as its name contains 'semana' and would make them
  // 301.
  await expect(order(page, 'Carne de la semana')).toHaveCount(0);
  await page.getByRole('button', { name: 'Filtros' }).click();
  await expect(page.getByRole('button', { name: 'Fecha entrega: 03/02/2031' })).toBeVisible();
  await app.checkAccessibility();

  const rows = order(page, 'Semana');
  const lastOffset = () => lists().at(-1)?.query['offset'];
  // Pages hold 15 orders, so offset 15 is the second one. Nothing beyond it may be asked for until
  // somebody scrolls.
  await expect.poll(lastOffset, 'one page ahead, the rest is out of sight').toBe('15');
  // The wheel acts on what lies under the pointer, so the pointer has to be over the list first.
  await rows.first().hover();
  // From here on the list's requests fail with 503 until `mend` is called, and the pages that have
  // come stay as they are.
  const mend = office.answer('api/ElementoGestion/PedidoCompra', { error: 'Sin memoria' }, 503);
  await page.mouse.wheel(0, 20_000);
  await expect(told(page, 'Sin memoria')).toBeVisible();
  // Comes before the click on 'Reintentar', or the repeated request would meet the same 503.
  mend();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await scrollOn(rows, 300);
  await expect(rows.last()).toContainText('Semana 300');

  // Counts from 0, so this is the 201st row, far beyond the first pages. Coming back to it takes
  // more than reloading the start of the list.
  await rows.nth(200).click();
  await expect(page.locator('app-ware-validation')).toBeVisible();
  await page.goBack();
  await expect(rows.nth(200)).toBeInViewport();
  // The last page of 300 orders begins at 300 - 15 = 285. The row is looked for again after that,
  // because pages that arrive later must not push it out of sight.
  await expect.poll(lastOffset).toBe('285');
  await expect(rows.nth(200)).toBeInViewport();

  await provider.fill('cárnicas');
  // Waits until the old 300 rows have given way, otherwise the next check could look at the list
  // from before the filter.
  await expect(rows).not.toHaveCount(300);
  // The list stood at the 201st row; a new question has to show its results from the top.
  await expect(rows.first()).toBeInViewport();
});

test('a reception that was begun waits, goes on or begins anew, as the person says', async ({
  app,
  page,
}) => {
  await app.open();
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  const basics = order(page, 'Básicos de obrador');
  const equalise = page.getByRole('button', { name: /^Igualar a lo pedido/ });
  // Without an answer this expects the order to open straight away: a question in between would
  // keep the heading from appearing. It also waits for the lines, so that the progress read
  // afterwards is that of a loaded order.
  const open = async (answer?: 'Sí' | 'No') => {
    await basics.click();
    if (answer) await question(page).getByRole('button', { name: answer }).click();
    await expect(heading(page, 'Validación de mercancía')).toBeVisible();
    await expect(equalise.first()).toBeVisible();
  };
  const progress = page.getByText(/^\d+ de \d+ líneas/);
  await open();
  await expect(progress).toHaveText(/^0/);
  // Takes a line whose button can be pressed, as some may be disabled; one press moves the
  // progress from 0 to 1.
  await equalise.and(page.locator(':enabled')).first().click();
  await expect(progress).toHaveText(/^1/);
  await page.goBack();

  await basics.click();
  await expect(question(page)).toBeVisible();
  await page.goBack(); // closes the question
  await expect(question(page)).toBeHidden();
  await expect(heading(page, 'Recepción pedidos de proveedor')).toBeVisible();

  await open('Sí');
  await expect(progress).toHaveText(/^1/);
  await page.goBack();
  await open('No');
  await expect(progress).toHaveText(/^0/);
  await page.goBack();
  // After 'No' nothing was entered, so there is nothing to ask about and the order opens without a
  // question.
  await open();

  // The browser's back doesn't lead to a page that was left with the arrow.
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(basics).toBeVisible();
  // A single step back has to reach the menu. If the arrow had left the order in the history, this
  // would open it again.
  await page.goBack();
  await expect(page.locator('app-menu')).toBeVisible();
});

test('another restaurant has its own users and orders, and the menu is in the own one whatever leads there', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  const tile = page.getByRole('button', { name: 'Validar pedidos de compra' });
  const lastList = () =>
    office.requests.findLast(({ path }) => path === 'api/ElementoGestion/PedidoCompra')?.query;
  // Three ways to leave the list: the browser's back, the arrow and a restart of the app. Each
  // round starts at the menu and has to end there, since the next one begins with a tap on the
  // tile.
  for (const goBack of [
    () => page.goBack(),
    () => page.getByRole('button', { name: 'Volver' }).click(),
    () => app.restart(),
  ]) {
    await tile.click();
    await expect(order(page, 'Fruta y verdura diaria')).toBeVisible();
    await choose(page, 'Restaurante', 'Casa Marina Puerto');
    await page.getByRole('button', { name: '4 - lucia' }).click();
    await expect(page.getByText('Usuario: 4 - lucia')).toBeVisible();
    await expect(order(page, 'Fruta Puerto')).toBeVisible();
    // The last two parts of `user_pedido` follow the choice just made: restaurant 2 and user 4.
    expect(lastList()).toMatchObject({ restaurante: '2', user_pedido: '1_2_4' });

    await goBack();
    await expect(page.locator('app-menu')).toBeVisible();
    await page.getByRole('button', { name: 'Finalizar producción' }).click();
    await expect(page.getByRole('button', { name: 'Joan Ferrer Puig' })).toBeVisible(); // of the device's own
    await page.goBack();
  }
  await tile.click();
  // The user picked for the other restaurant is forgotten as well, so the list is back with the
  // device's own.
  await expect(page.getByText('Usuario: 1 - demo')).toBeVisible();
});

test('no order opens before it is known who receives it', async ({ app, page, office }) => {
  const users = 'api/ElementoGestion/TipoUsuario/ZantivoSeleccionUsuarios/all';
  // Set before the app opens, so that the users cannot have been loaded earlier.
  const mend = office.answer(users, { error: 'Sin memoria' }, 503);
  await app.open();
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  const fruit = order(page, 'Fruta Puerto');
  const asked = () => office.requests.filter(({ path }) => path === users).length;
  // The choice of the restaurant may already have asked for the users, so the click is measured
  // against the count so far: one request more, no matter how many came before.
  const before = asked();
  await fruit.click();
  await expect.poll(asked).toBe(before + 1);
  await expect(told(page, 'Sin memoria')).toBeVisible();
  await expect(fruit).toBeVisible();

  mend();
  // Keeps the reply waiting so that 'Cargando' stays long enough to be seen; `release` lets it
  // through.
  const release = office.holdBack(users);
  await fruit.click();
  await expect(page.getByRole('status').getByText('Cargando')).toBeVisible();
  release();
  await page.getByRole('button', { name: '4 - lucia' }).click();
  // Clicked again now that the user is known; the request that follows has to carry that user.
  await fruit.click();
  await expect(heading(page, 'Validación de mercancía')).toBeVisible();
  expect(office.requests.findLast(({ path }) => path.includes('PedidoCompra'))?.query).toMatchObject({
    user_pedido: '1_2_4',
  });
});

test('in its own restaurant a device lists the orders for its warehouse, until told otherwise', async ({
  app,
  page,
  office,
}) => {
  // `splice` changes the array inside the account itself; assigning to the destructured name would
  // leave the data untouched.
  for (const { usuario, restaurantes } of office.data.accounts) {
    if (usuario.nombre === 'rosa') restaurantes.splice(0, restaurantes.length, '1');
  }
  const own = { almacen: '2', nombre: 'Almacén de secos' };
  office.configureDevice('DEMO', { almacen_configurado: own, almacen_seleccionado: own });
  await app.open('rosa');
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await page.getByRole('button', { name: '3 - rosa' }).click();
  await page.getByRole('textbox', { name: 'Contraseña' }).fill('rosa');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(order(page, 'Básicos de obrador')).toBeVisible();
  // An order of this warehouse is visible by now, so the count of 0 is not that of a list still
  // loading.
  await expect(order(page, 'Fruta y verdura diaria')).toHaveCount(0);
  // The button names the filter in force, and a press on it takes the filter away.
  await page.getByRole('button', { name: 'Almacén: Almacén de secos' }).click();
  await expect(order(page, 'Fruta y verdura diaria')).toBeVisible();
});

test('a delivery note that the provider has sent before is refused, and one without a number too', async ({
  app,
  page,
  office,
}) => {
  // With 'A' the number is asked for as soon as the order is tapped, before any goods are shown.
  office.data.parameters['tov_zantivo_momento_pedir_num_albaran_proveedor_validacion_pedidos'] = 'A';
  const [known] = office.data.deliveryNotes;
  await app.open();
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await order(page, 'Carne de la semana').click();
  const number = page.getByLabel('Nº de albarán del proveedor');
  const next = page.getByRole('button', { name: 'Siguiente' });
  await expect(number).toBeFocused();
  // Blanks alone count as no number, so the step cannot be taken.
  await number.fill('  ');
  await expect(next).toBeDisabled();
  await app.checkAccessibility();
  // If the data held no note, 'undefined' would be typed here, and the refusal expected below
  // would not come.
  await number.fill(String(known?.numalb_prov));
  await next.click();
  await expect(question(page)).toContainText('ya ha sido introducido previamente');
  await question(page).getByRole('button', { name: 'OK' }).click();
  await expect(number).toBeFocused();

  // The text typed is A "7" \ 1: quotes and a backslash, which break where a value is put into an
  // address or JSON unescaped.
  await number.fill('A "7" \\ 1');
  await next.click();
  await expect(heading(page, 'Validación de mercancía')).toBeVisible();

  // What was typed holds, whatever becomes of the app.
  await expect(page.getByRole('button', { name: 'Validar Pedido' })).toBeVisible();
  await app.restart();
  await page.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await order(page, 'Carne de la semana').click();
  await question(page).getByRole('button', { name: 'Sí' }).click();
  await expect(heading(page, 'Validación de mercancía')).toBeVisible();
  // The number travels in the address of the page, encoded, hence the decoding before the
  // comparison.
  expect(decodeURIComponent(page.url())).toContain('deliveryNote=A "7"');
});

test('who only notes incidents has the orders for that, and none to receive', async ({
  app,
  page,
  office,
}) => {
  const permissions = office.data.permissions['1'];
  // Leaves the demo user one permission. Were it missing from the data, the list would be empty
  // and the menu would lack the button pressed below.
  office.data.permissions['1'] =
    permissions?.filter(({ idOpcionMenu }) => idOpcionMenu === 'ORDER_INCIDENT_ENTRY') ?? [];
  await app.open();
  await page.getByRole('button', { name: 'Entrada incidencias pedidos' }).click();
  await order(page, 'Carne de la semana').click();
  const dialog = page.getByRole('dialog', { name: 'Entrada incidencias pedidos' });
  await expect(dialog).toBeVisible();
  await page.goBack();
  await expect(dialog).toBeHidden();
  // Goes to the address directly, past the menu, to show that hiding the button is not all that
  // keeps the page closed.
  await app.goTo('/providers-orders/');
  await expect(told(page, /permiso/i)).toBeVisible();
});
