/*
 * Drives the form of a single task by keyboard, on-screen keys, mouse and touch, and checks how
 * its records are judged. Each test opens its task with openTask and then reaches the rows by
 * their accessible names through value, mark and record. Tests that compare stored data go through
 * isSaved first and only then read recordsOf, whose strings join what was measured, how it was
 * found and whether it is complete. Several tests act clumsily on purpose, with double taps or a
 * row that moves under the pointer.
 */
import type { Page } from '@playwright/test';

import { choose, expect, test, told } from '../app.ts';
import { mark, openTask, record, recordsOf, save, value } from './tasks.ts';

/**
 * Waiting for the message matters: recordsOf reads the office's data once, without retrying, so a
 * comparison straight after the click could still see the old records.
 */
async function isSaved(page: Page): Promise<void> {
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
}

test('four fridges are four numbers, one after the other', async ({ app, page, office }) => {
  await openTask(app, page, 'Cámaras y congeladores');
  await value(page, 'Cámara de carnes').click();
  // Enter leads to the next fridge, so it is left out after 18: the focus has to stay on the
  // freezer, whose sign is still to be changed.
  for (const typed of ['3,7', '2', '18']) {
    await page.keyboard.type(typed, { delay: 90 });
    if (typed !== '18') await page.keyboard.press('Enter');
  }
  const freezer = record(page, 'Congelador de expedición');
  await expect(freezer).toContainText('De -25 a -18');
  // The two clicks must count as one change of sign. 18 becomes -18, just inside -25 to -18; a
  // second change would bring back 18 and the row would not say Correcto.
  await freezer.getByRole('button', { name: 'Cambiar el signo' }).dblclick(); // wet hands
  await expect(freezer).toContainText('Correcto');
  await page.keyboard.press('Enter');
  await page.keyboard.type('4,2');
  // Three presses up and one down turn the typed 4,2 into the 5 expected below. No Enter follows,
  // so saving has to include the field that was edited last.
  for (const key of ['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowDown']) await page.keyboard.press(key);
  await isSaved(page);
  expect(recordsOf(office, '101')).toEqual(['3.7,S,S', '2,S,S', '-18,S,S', '5,S,S']);
});

test('the keys on the wall tablet lead from fridge to fridge too', async ({ app, page, office }) => {
  await app.moveToShell();
  await openTask(app, page, 'Cámaras y congeladores');
  await value(page, 'Cámara de carnes').click();
  const keys = page.locator('app-keyboard-keys');
  // Enter is pressed after 3 and 1 but not after 20, because the sign is changed first: 2 and 0
  // make 20, then -20.
  for (const name of ['3', '< enter', '1', '< enter', '2', '0']) {
    await keys.getByRole('button', { name, exact: true }).click();
  }
  await page.getByRole('button', { name: 'Cambiar el signo: Congelador' }).click();
  await keys.getByRole('button', { name: '< enter' }).click();
  await expect(value(page, 'Expositor de postres')).toBeFocused();
  await isSaved(page);
  // The last fridge only got the focus. It is saved with neither value nor finding, and N says
  // that it is still to do.
  expect(recordsOf(office, '101')).toEqual(['3,S,S', '1,S,S', '-20,S,S', ',,N']);
});

test('each kind of record is found right or wrong, and asks for its remedy at once', async ({
  app,
  page,
  office,
}) => {
  await openTask(app, page, 'Ronda del autoservicio');
  const [bath, guard, plate] = ['Baño maría', 'Protector de estornudos', 'Plato testigo'];
  await value(page, bath).click();
  // Without Enter the 40 is still being edited, so it is the press of the mouse further down that
  // ends the entry and lets this row ask for its remedy.
  await page.keyboard.type('40', { delay: 90 });

  // The row above grows while the mouse is still down.
  const wrong = (await mark(page, 'Incorrecto', guard).boundingBox())!;
  // The place is measured before the press and kept. 150 ms with the button down give the rows
  // time to move, and the mark must be set although the release may no longer be over it.
  await page.mouse.move(wrong.x + 20, wrong.y + 20);
  await page.mouse.down();
  await page.waitForTimeout(150);
  await page.mouse.up();
  await expect(mark(page, 'Incorrecto', guard)).toHaveAttribute('aria-pressed', 'true');

  for (const name of [bath, guard]) {
    await expect(record(page, name)).toContainText('Falta la acción correctora o una observación');
  }
  // Either answer will do: the guard is settled by an observation, the bath below by a corrective
  // action.
  await record(page, guard).getByRole('button', { name: 'Observaciones', exact: true }).click();
  const comment = page.locator('app-task-comments-popover');
  await comment.getByRole('textbox').fill('Roto por un lado');
  await comment.getByRole('button', { name: 'Aceptar' }).click();
  await expect(record(page, guard)).not.toContainText('Falta');
  await choose(page, 'Acción correctora a aplicar', 'Seguir cociendo');
  await expect(record(page, bath)).not.toContainText('Falta');

  await value(page, plate).fill('4');
  await value(page, plate).press('Enter');
  await expect(record(page, plate)).toContainText('Falta el artículo');
  await choose(page, 'Artículo de muestreo', 'Alioli');
  await record(page, 'Aceite de la plancha').getByRole('button', { name: 'Dorado oscuro' }).click();
  await expect(record(page, 'Aceite de la plancha')).toContainText('Correcto');
  await app.checkAccessibility();

  await isSaved(page);
  // The guard has no value, only a mark, and is complete thanks to its observation. The colour
  // button of the oil stores 20.
  expect(recordsOf(office, '302')).toEqual(['40,N,S', ',N,S', '4,S,S', '20,S,S']);
});

test('what comes from the first of the group, or from a device, is not typed', async ({ app, page }) => {
  await openTask(app, page, 'Mesas frías');
  await expect(value(page, 'Mesa fría, cajón de pescado')).toBeDisabled();
  await value(page, 'Mesa fría, cuba central').fill('4');
  await value(page, 'Mesa fría, cuba central').press('Enter');
  // The drawer takes over the 4 typed for the central tub but is judged by limits of its own: the
  // same 4 ends as Incorrecto here.
  await expect(value(page, 'Mesa fría, cajón de pescado')).toHaveValue('4');
  await expect(record(page, 'Mesa fría, cajón izquierdo')).toContainText('Correcto');
  await expect(record(page, 'Mesa fría, cajón de pescado')).toContainText('Incorrecto');
});

test('a wet hand that taps twice takes no mark away', async ({ app, page }) => {
  await openTask(app, page, 'Limpieza del obrador');
  const correct = mark(page, 'Correcto', 'Mesas de trabajo');
  await correct.dblclick();
  await expect(correct).toHaveAttribute('aria-pressed', 'true');
  // After half a second a click counts as a tap of its own, and then it does take the mark away.
  await page.waitForTimeout(500);
  await correct.click();
  await expect(correct).toHaveAttribute('aria-pressed', 'false');
});

test.describe('with a finger', () => {
  // tap() needs hasTouch. The low viewport leaves little room, so a row that grows can easily push
  // the next field out of sight.
  test.use({ hasTouch: true, viewport: { width: 844, height: 390 } });

  test('a fridge that is too warm asks for its remedy at once, and the next field stays in sight', async ({
    app,
    page,
  }) => {
    await openTask(app, page, 'Cámaras y congeladores');
    await value(page, 'Cámara de carnes').tap();
    await page.keyboard.type('9');
    await page.keyboard.press('Enter');
    await expect(record(page, 'Cámara de carnes')).toContainText('Falta la acción correctora');
    await expect(value(page, 'Cámara de pescados')).toBeFocused();
    // A ratio of 1 asks for the whole field, not just an edge of it, after the row above has
    // gained its request for a remedy.
    await expect(value(page, 'Cámara de pescados')).toBeInViewport({ ratio: 1 });
  });
});
