/*
 * Follows the ways from the menu to today's tasks, either opened directly or taken along on the
 * device. A test sets which questions the device asks, opens the app, answers them in order, and
 * then compares the address and the last summary request with what was chosen. The choices are
 * shared constants that are recognised by identity, both when the device is set up and when the
 * expected query is worked out. Later tests cover what interrupts such a way: restaurants without
 * zones, late or failed answers, and a password.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, choose, expect, test, told } from '../app.ts';

/** A page that asks, and what is chosen there. */
type Choice = readonly [title: string, choice: string];
/**
 * includes and === compare these arrays by reference, so the tests must pass these very constants.
 * An equal copy would switch no question on.
 */
const EMPLOYEE: Choice = ['Selección de empleado', 'Joan Ferrer Puig'];
const ZONE: Choice = ['Selección de zona', '2 - Cocina caliente'];
const USER: Choice = ['Selección de usuario', '2 - cocina'];

/**
 * Without exact, 'Tareas de hoy' would also match 'Recibir Datos (Tareas de Hoy)', as Playwright
 * then ignores case and accepts a part of the name.
 */
const tile = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const heading = (page: Page, title: string) => page.getByRole('heading', { name: title });

/** Opens the menu of a device that asks for these before today's tasks. */
async function open(app: App, office: BackOffice, asked: readonly Choice[], user?: string): Promise<void> {
  // The question for the employee is a parameter of the back office, the other two are settings of
  // the device. All are set before the app opens.
  office.data.parameters.tov_zantivo_pedir_empleado = asked.includes(EMPLOYEE) ? 'S' : 'N';
  office.configureDevice('DEMO', {
    task_today_select_area: asked.includes(ZONE),
    task_today_select_user: asked.includes(USER),
  });
  await app.open(user);
}

async function answerAll(page: Page, asked: readonly Choice[]): Promise<void> {
  for (const [title, choice] of asked) {
    // Waiting for the heading keeps a choice from being looked for on the page before. The
    // questions must be given in the order in which the pages come.
    await expect(heading(page, title)).toBeVisible();
    await page.getByRole('button').getByText(choice, { exact: true }).click();
  }
}

/** Whose tasks the server was asked for last, and where. */
function listed(office: BackOffice) {
  // Before the first such request the query is empty and the fields are undefined, so a poll can
  // go on instead of failing on a missing request.
  const { restaurante, zona, filtro_tipo_usuario, user_task_today, to_offline } =
    office.requests.findLast(({ path }) => path.endsWith('today-summary-recurring-by-user'))?.query ?? {};
  return { restaurante, zona, type: filtro_tipo_usuario, user: user_task_today, along: !!to_offline };
}

/**
 * The user's types travel in the address as JSON, so quotes and brackets have to be encoded.
 */
const TYPES = encodeURIComponent(JSON.stringify([[{ codigo: '2', nombre: 'Cocina', defecto: 'S' }]]));
// All eight combinations of the three questions. The employee leaves no trace in the address; a
// zone or a user adds /1/1, and a user also the types. The chosen zone itself shows only in the
// request.
for (const [asked, address] of [
  [[], '/tasks-today'],
  [[EMPLOYEE], '/tasks-today'],
  [[EMPLOYEE, USER], `/tasks-today/1/1/${TYPES}`],
  [[EMPLOYEE, ZONE], '/tasks-today/1/1'],
  [[EMPLOYEE, ZONE, USER], `/tasks-today/1/1/${TYPES}`],
  [[ZONE], '/tasks-today/1/1'],
  [[ZONE, USER], `/tasks-today/1/1/${TYPES}`],
  [[USER], `/tasks-today/1/1/${TYPES}`],
] as const) {
  const titles = asked.map(([title]) => title).join(', ') || 'no question';
  test(`today's tasks come after ${titles}`, async ({ page, app, office }) => {
    await open(app, office, asked);
    await tile(page, 'Tareas de hoy').click();
    await answerAll(page, asked);
    // Both sides are decoded, so it doesn't matter which characters the browser leaves escaped.
    await expect
      .poll(() => decodeURIComponent(new URL(page.url()).pathname))
      .toBe(decodeURIComponent(address));
    // With zone and user, for example, the request has zona 2, type 2 and user 1_1_2. With neither
    // it has zona 0, type 1 and no user.
    const hasUser = asked.some((one) => one === USER);
    await expect
      .poll(() => listed(office))
      .toEqual({
        restaurante: '1',
        zona: asked.some((one) => one === ZONE) ? '2' : '0',
        type: hasUser ? '2' : '1',
        user: hasUser ? '1_1_2' : undefined,
        along: false,
      });
  });
}

test('what is set in the configuration holds for the next tap', async ({ page, app, office }) => {
  await open(app, office, []);
  await page.getByRole('button', { name: 'Asistente de configuración' }).click();
  await page.getByRole('switch', { name: 'Al entrar en Tareas de hoy, seleccionar la zona' }).click();
  await page.getByRole('button', { name: 'Guardar' }).click();
  // The menu is not loaded anew after saving, so the tap has to go by the new setting.
  await tile(page, 'Tareas de hoy').click();
  await answerAll(page, [ZONE]);
  await expect(page).toHaveURL(/tasks-today\/1\/1$/);
});

for (const asked of [[], [ZONE], [ZONE, USER], [USER]]) {
  const titles = asked.map(([title]) => title).join(', ') || 'no question';
  test(`tasks are taken along after ${titles}, and today's are opened at once`, async ({
    page,
    app,
    office,
  }) => {
    // The question for the employee is switched on but not among the answers, because taking tasks
    // along doesn't ask it.
    await open(app, office, [EMPLOYEE, ...asked]);
    await tile(page, 'Recibir Datos (Tareas de Hoy)').click();
    // The restaurant is chosen before the other questions come.
    await page.getByRole('button', { name: 'Obrador Central' }).click();
    await answerAll(page, asked);
    await expect(told(page, 'BLOQUEO CORRECTO')).toBeVisible();
    await expect(page).toHaveURL(/menu/);
    const hasUser = asked.includes(USER);
    expect(listed(office)).toEqual({
      restaurante: '1',
      zona: asked.includes(ZONE) ? '2' : '0',
      type: hasUser ? '2' : '1',
      user: hasUser ? '1_1_2' : undefined,
      along: true,
    });

    // The address ends without a restaurant, whatever was asked before: with the tasks on the
    // device the questions don't come again.
    await tile(page, 'Tareas de hoy').click();
    await expect(page).toHaveURL(/tasks-today$/);
  });
}

test('who works in one restaurant takes its tasks along with one tap', async ({ page, app, office }) => {
  await open(app, office, [], 'cocina');
  // This user has a single restaurant, so the download starts without a list to choose from.
  await tile(page, 'Recibir Datos (Tareas de Hoy)').click();
  await expect(told(page, 'BLOQUEO CORRECTO')).toBeVisible();
  expect(listed(office)).toMatchObject({ restaurante: '1', type: '2', along: true });
});

test('a restaurant without zones is passed by, and nobody who comes back is sent on again', async ({
  page,
  app,
  office,
}) => {
  await open(app, office, [ZONE]);
  await tile(page, 'Tareas de hoy').click();
  await expect(page.getByRole('button', { name: ZONE[1] })).toBeVisible();
  // Without zones there is nothing to choose, so the page goes straight on to the tasks with zona
  // 0.
  await choose(page, 'Restaurante', 'Casa Marina Mercado');
  await expect(page).toHaveURL(/tasks-today\/1\/3$/);
  await expect.poll(() => listed(office)).toMatchObject({ restaurante: '3', zona: '0' });

  // Coming back must not send the user on again, or the way back would end at the tasks each time.
  // The page stays and says that there are no zones.
  await page.goBack();
  await expect(
    page.getByText('No se han recuperado zonas para el centro: Casa Marina Mercado'),
  ).toBeVisible();
  await app.checkAccessibility();
  await choose(page, 'Restaurante', 'Casa Marina Puerto');
  await page.getByRole('button', { name: '2 - Sala y terraza' }).click();
  await expect(page).toHaveURL(/tasks-today\/1\/2$/);
  await expect.poll(() => listed(office)).toMatchObject({ restaurante: '2', zona: '2' });
});

test('the tasks of a restaurant without zones are taken along whole', async ({ page, app, office }) => {
  await open(app, office, [ZONE]);
  const refuse = office.answer(/today-summary/, { error: 'Sin memoria' }, 503);
  await tile(page, 'Recibir Datos (Tareas de Hoy)').click();
  await page.getByRole('button', { name: 'Casa Marina Mercado' }).click();
  await expect(told(page, 'Sin memoria')).toBeVisible();
  // The failed download leaves the page open, and Siguiente tries it once more.
  refuse();
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await expect(told(page, 'BLOQUEO CORRECTO')).toBeVisible();
  await expect(page).toHaveURL(/menu/);
  // Query values are text, so this is the word null, whereas opening the tasks of this restaurant
  // directly sends 0.
  expect(listed(office)).toMatchObject({ restaurante: '3', zona: 'null' });

  await app.goTo('/zone-selection/menu');
  await expect(told(page, 'Ya se han descargado los datos')).toBeVisible();
});

test('zones that come late lead nobody away, and a failed list is no empty one', async ({
  page,
  app,
  office,
}) => {
  // With no zones at all, the answer would lead straight on to the tasks. That makes a late one
  // noticeable if it still moves a user who has gone back to the menu.
  office.data.zones.length = 0;
  await open(app, office, [ZONE]);
  const letThrough = office.holdBack(/Zona\/all/);
  await tile(page, 'Tareas de hoy').click();
  await expect(page.getByText('Cargando zonas')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/menu/);
  letThrough();
  await page.waitForTimeout(500); // nothing happens; that takes its time
  await expect(page).toHaveURL(/menu/);

  // A failed request must not pass for an empty list, which would send the user on. It stops at
  // the message, and only the real empty answer after the retry leads to the tasks.
  const refuse = office.answer(/Zona\/all/, { error: 'Sin memoria' }, 503);
  await tile(page, 'Tareas de hoy').click();
  await expect(page.getByText('No se ha podido cargar la lista.')).toBeVisible();
  refuse();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page).toHaveURL(/tasks-today\/1\/1$/);

  await app.goTo('/zone-selection/login');
  await expect(page).toHaveURL(/menu/);
});

test('the tasks of somebody else take their password', async ({ page, app, office }) => {
  await open(app, office, [USER]);
  await tile(page, 'Tareas de hoy').click();
  await page.getByRole('button', { name: '3 - rosa' }).click();
  const field = page.getByRole('textbox', { name: 'Contraseña' });
  await expect(field).toBeFocused();
  // The line break presses Enter, which submits the password.
  await page.keyboard.type('demo\n');
  await expect(page.getByText('Clave incorrecta')).toBeVisible();
  // The field is emptied after a wrong password, so the next try doesn't add to the old text.
  await expect(field).toHaveValue('');
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page).toHaveURL(/user-selection/);

  await page.getByRole('button', { name: '3 - rosa' }).click();
  await expect(field).toBeFocused();
  await page.keyboard.type('rosa\n');
  await expect(page).toHaveURL(/tasks-today/);
  // The request is made for the chosen user, 3, and not for the one who opened the app.
  await expect.poll(() => listed(office)).toMatchObject({ type: '3', user: '1_1_3' });
});
