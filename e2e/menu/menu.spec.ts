/*
 * Playwright tests for the menu, the page of tiles from which the parts of the app are opened.
 * They shape what the back office holds or answers, such as permissions, accounts and device
 * settings, and then check which tiles show and where a tap leads. Data that the menu is built
 * from has to be changed before `app.open`, while disturbances of later steps are set up after it.
 * Layout on phone and tablet, the exit, the desktop shell and taps or keys in quick succession are
 * covered too.
 */
import { expect, test, told } from '../app.ts';

test('each user sees the tiles they may use, and shortcuts of their own', async ({ page, app, office }) => {
  office.data.permissions['1']?.push({
    idOpcionMenu: 'PANEL/1',
    url: '/atajos/panel.html',
    icono: 'no-existe.svg',
    nombre_opcion: 'Panel de frío',
  });
  await app.open();
  const tiles = page.getByRole('main').getByRole('button');
  const tile = (name: string) => tiles.filter({ hasText: name });
  await expect(tile('Anular producción')).toBeVisible();
  await expect(tile('Etiquetar artículos compra')).toBeVisible();
  await expect(tile('Panel de frío')).toBeVisible();
  // Every tile has an icon, also a shortcut with one that the app doesn't know.
  const widths = () =>
    tiles.locator('svg').evaluateAll((icons) => icons.map((icon) => (icon as SVGSVGElement).getBBox().width));
  // Polled, since icons may be drawn after their tiles. The tiles have to be awaited first: for no
  // icons at all `Math.min()` gives Infinity, which would pass.
  await expect.poll(async () => Math.min(...(await widths()))).toBeGreaterThan(0);
  await app.checkAccessibility();

  await tile('Panel de frío').click();
  await expect(page.getByRole('heading', { name: 'Panel de frío' })).toBeVisible();

  await app.open('cocina');
  await expect(tile('Anular producción')).toBeVisible();
  // Comes after the check for a visible tile, because a menu that is still empty would satisfy it
  // too.
  await expect(tiles.filter({ hasText: /Etiquetar|Panel/ })).toHaveCount(0);
});

test('long names are readable on a phone', async ({ page, app, office }) => {
  const user = 'maria.fernandez@restaurantes.example';
  const warehouse = 'Cámara de producto terminado del Obrador Central';
  const device = 'Tablet del cuarto frío de pastelería';
  office.configureDevice('DEMO', { almacen_configurado: { almacen: '1', nombre: warehouse } });
  for (const { record } of office.data.devices) record.nombre = device;
  for (const account of office.data.accounts) {
    // `Object.assign` returns the account itself, so password and name change in one statement and
    // get the same text.
    if (account.usuario.nombre === 'demo') Object.assign(account, { password: user }).usuario.nombre = user;
  }
  await page.setViewportSize({ width: 390, height: 844 });
  await app.open(user);

  for (const name of [user, warehouse, device]) {
    await expect(page.getByText(name)).toBeInViewport({ ratio: 1 });
  }
  // An element whose content is wider than its box, say 400 pixels in 360, has text that is cut
  // off or runs over. Those with a `clientWidth` of 0, such as inline elements, have no width to
  // compare and are left out.
  const cut = await page
    .locator('header, header *, main button')
    .evaluateAll((all) =>
      all.filter((one) => one.scrollWidth > one.clientWidth && one.clientWidth).map((one) => one.textContent),
    );
  expect(cut).toEqual([]);
  await app.checkAccessibility();
});

test('on a phone each area is a tap away, and back leads to the tile that was opened', async ({
  page,
  app,
}) => {
  const tile = (name: string) => page.getByRole('main').getByRole('button', { name, exact: true });
  const today = tile('Tareas de hoy');
  const back = page.getByRole('button', { name: 'Volver' });
  await page.setViewportSize({ width: 390, height: 844 });
  await app.open();
  await tile('Escandallo').click();
  await back.click();
  // On a screen of this height the two tiles aren't in sight together, so both checks show that
  // the menu came back at the place of the opened tile and not at that of today's tasks.
  await expect(tile('Escandallo')).toBeInViewport();
  await expect(today).not.toBeInViewport();
  await page.getByRole('button', { name: 'Tareas', exact: true }).click();
  await expect(today).toBeInViewport({ ratio: 1 });
  await app.checkAccessibility();

  await today.click();
  await back.click();
  await expect(today).toBeInViewport({ ratio: 1 });

  await page.setViewportSize({ width: 1024, height: 768 }); // shows them all
  await expect(page.getByRole('navigation')).toBeHidden();
});

test('a bad line keeps nobody from the tiles for the name of a warehouse', async ({ page, app, office }) => {
  office.configureDevice('DEMO', { almacen_configurado: '-' });
  await app.open();
  const scale = page.getByRole('button', { name: 'Balanza' });
  await scale.click();
  // Set up after the first visit, which loads normally, and never released. Back on the menu such
  // requests stay without an answer, and the tile must still react within 5 seconds.
  office.holdBack(/Restaurante/);
  await page.getByRole('button', { name: 'Volver' }).click();
  await scale.click({ timeout: 5000 });
  await expect(page.getByRole('heading', { name: 'Lectura de balanza' })).toBeVisible();
});

test('who works in another restaurant reads its warehouse, and chooses none of this one', async ({
  page,
  app,
  office,
}) => {
  office.configureDevice('DEMO', { almacen_configurado: '*' });
  await app.open('lucia');
  await expect(page.getByText('Cocina Puerto')).toBeVisible();
  await page.waitForTimeout(300); // nothing happens; that takes its time
  // Had the app sent the person on to choose a warehouse, the address would have changed during
  // the wait.
  await expect(page).toHaveURL(/menu/);
});

test('who has no restaurant reads why no tasks come along', async ({ page, app, office }) => {
  // The server does name a restaurant for the user, 99, but the app has to treat it as none.
  office.answer(/Usuario\/Restaurante\/user/, [{ idRestauranteAsociado: '99' }], 200); // it has closed
  await app.open();
  await page.getByRole('button', { name: 'Recibir Datos' }).click();
  await expect(told(page, 'Su usuario no tiene ningún restaurante')).toBeVisible();
});

test('forty tiles are in sight together on a tablet', async ({ page, app, office }) => {
  office.data.permissions['1'] = Array.from({ length: 40 }, (_, at) => ({
    idOpcionMenu: `PANEL/${at}`,
    url: '/panel',
    icono: '',
    nombre_opcion: `Panel ${at}`,
  }));
  await page.setViewportSize({ width: 1024, height: 768 });
  await app.open();
  const tiles = page.getByRole('main').getByRole('button');
  await expect(tiles).toHaveCount(40);
  // The last tile lies furthest down, so if it is wholly in sight, the 39 before it fit as well.
  await expect(tiles.last()).toBeInViewport({ ratio: 1 });
  await app.checkAccessibility();
});

test('the exit asks first, and says what a browser leaves to the person', async ({ page, app }) => {
  await app.open();
  const exit = page.getByRole('button', { name: 'Salir' });
  const closed = page.getByText('Ya puede cerrar esta ventana.');
  await exit.click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  // Cancelling must close the question without any effect of the exit, and leave the button ready
  // to ask again.
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await expect(closed).toBeHidden();
  await exit.click();
  await page.getByRole('button', { name: 'Sí' }).click();
  await expect(closed).toBeVisible();
});

test('in the desktop shell the menu names the version, and yes closes the app', async ({ page, app }) => {
  // Runs in each new document before the app's own scripts, so the app finds the bridge from the
  // start. `window.sent` is the same array that `send` pushes to, which lets the test read the
  // messages later.
  await page.addInitScript(() => {
    const sent: string[] = [];
    const bridge = {
      version: '2.3.165',
      send: (channel: string) => sent.push(channel),
      // Subscribing gives back a function, so a caller that wants to unsubscribe has something to
      // call.
      on: () => () => undefined,
    };
    Object.assign(window, { sent, zantivoDesktop: bridge });
  });
  await app.open();
  await expect(page.getByText('Tablet obrador · 2.3.165')).toBeVisible();
  await page.getByRole('button', { name: 'Salir' }).click();
  await page.getByRole('button', { name: 'Sí' }).click();
  // Other messages may go over the bridge too, so the list is searched for this one and not
  // compared as a whole.
  await expect
    .poll(() => page.evaluate(() => (window as unknown as { sent: string[] }).sent))
    .toContain('close-app');
});

test('a double tap on a tile chooses nothing on the page behind it', async ({ page, app }) => {
  await app.open();
  const tile = await page.getByRole('button', { name: 'Producción', exact: true }).boundingBox();
  // Both taps go to fixed coordinates. A click on the locator would look for the tile again, but
  // the second tap has to hit whatever lies at that point by then.
  const [x, y] = [tile!.x + tile!.width / 2, tile!.y + 70];
  await page.mouse.click(x, y);
  await page.waitForTimeout(150); // two taps of one hand
  await page.mouse.click(x, y);
  await expect(page.getByRole('heading', { name: 'Selección de empleado' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Carmen' })).toHaveAttribute('aria-pressed', 'false');
});

test('on a slow line the first tap counts, and a page that can’t come leaves its tile free', async ({
  page,
  app,
}) => {
  const production = page.getByRole('button', { name: 'Producción', exact: true });
  const scale = page.getByRole('button', { name: 'Balanza' });
  const line = Promise.withResolvers<void>();
  await app.open();
  // Measured before the first tap, so the second can go to this spot without waiting until the
  // tile is free to be clicked, as a finger would.
  const other = (await page.getByRole('button', { name: 'Finalizar producción' }).boundingBox())!;
  const tapTwo = async () => {
    await production.click();
    await page.mouse.click(other.x + 20, other.y + 20);
  };
  // Holds the scripts back until `line` resolves, which keeps the opened page loading for as long
  // as the test needs.
  await page.route('**/*.js', async (route) => {
    await line.promise;
    await route.continue();
  });
  await tapTwo();
  await expect(page.getByRole('status').getByText('Cargando')).toBeVisible();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await tapTwo();
  // Lets go the scripts of the cancelled attempt and of the new one alike. The heading must be
  // that of the tile tapped first, not of the one tapped right after it.
  line.resolve();
  await expect(page.getByRole('heading', { name: 'Selección de empleado (Producir)' })).toBeVisible();

  await page.getByRole('button', { name: 'Volver' }).click();
  await page.unrouteAll();
  await page.route('**/*.js', (route) => route.abort());
  await scale.click();
  await expect(page.getByText('No puede establecerse conexión')).toBeVisible();
  // The failed load must not be remembered: the same tile, tapped again with the scripts within
  // reach, has to open its page.
  await page.unrouteAll();
  await scale.click();
  await expect(page.getByRole('heading', { name: 'Lectura de balanza' })).toBeVisible();
});

test('a server that ran out of memory while it answered says so', async ({ page, app, office }) => {
  await app.open();
  // Set up after the menu has loaded, for any path. The status is 200, so only the text of the
  // body tells the app that something went wrong.
  office.answer(/./, '<b>Fatal error</b>: Allowed memory size of 134217728 bytes exhausted', 200);
  await page.getByRole('button', { name: 'Producción', exact: true }).click();
  await expect(page.getByText('desbordamiento de memoria')).toBeVisible();
});

test('a scan presses no button that has the focus; a person’s Enter does', async ({ page, app }) => {
  await app.open();
  await page.getByRole('button', { name: 'Producción', exact: true }).focus();
  // The space in the middle and the line break at the end are both keys that press a focused
  // button. Typed without a delay, they come as quickly as from a scanner.
  await page.keyboard.type('8410 17\n');
  await page.waitForTimeout(300); // nothing happens; that takes its time
  await expect(page).toHaveURL(/menu/);
  // The wait above also separates this Enter from the burst of keys, so it counts as pressed by
  // hand.
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Selección de empleado' })).toBeVisible();
});
