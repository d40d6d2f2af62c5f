/*
 * Checks the records of food samples, which need an article, a time and sometimes a photo, and
 * whose second time may not be too long after the first. The four records come in pairs, hot then
 * cold, and the tests rely on that order when they pick stored records by index. Each test fills
 * in the form, saves and compares what the office holds under code 305. They differ in where the
 * time comes from: a button under a steered clock, the same button without a network, or a typed
 * field.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { CAMERA, expect, test, told } from '../app.ts';
import { form, openTask, readingOf, record, recordsOf, save, takeAlong, task, value } from './tasks.ts';

// CAMERA is spread first so that the viewport given here wins over one it might bring.
test.use({ ...CAMERA, viewport: { width: 390, height: 844 } });

const SAMPLES = 'Muestras testigo del bufé';
/**
 * These have to be the full names of the records, because record and value look for exact matches.
 */
const [HOT, HOT_LATER] = ['Plato caliente, al salir de la cocina', 'Plato caliente, en el bufé'];
const [COLD, COLD_LATER] = ['Plato frío, al salir de la cámara', 'Plato frío, en el bufé'];

const stamp = (page: Page, name: string) =>
  record(page, name).getByRole('button', { name: 'Registre hora validación' });

/**
 * The article is looked for in the whole page and not within the record, since the opened choices
 * are not part of the row.
 */
async function sample(page: Page, name: string, article: string): Promise<void> {
  await record(page, name).locator('ion-select').first().click();
  await page.getByRole('radio', { name: article }).click();
}

const timesOf = (office: BackOffice) =>
  readingOf(office, '305').lectura.map(({ hora_especifica_registro: time }) => time);
/**
 * Tells only the form, a date and a time with seconds and no zone, because the tests that use it
 * can't know the moment of the tap.
 */
const NOW = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/;

test('a sample has its article, its time and its photo', async ({ app, office, page }) => {
  // Must come before the app starts, so that its timers and dates run on the clock that is paused
  // later.
  await page.clock.install();
  await openTask(app, page, SAMPLES);
  await sample(page, COLD, 'Alioli');
  await value(page, COLD).fill('4');
  // Leaving the field ends the entry; the row can then say what else it lacks.
  await value(page, COLD).blur();
  await expect(record(page, COLD)).toContainText('Falta la hora');
  await expect(record(page, COLD)).toContainText('Falta una foto');
  await record(page, COLD).getByRole('button', { name: 'Hacer foto' }).click();
  await page.getByRole('button', { name: 'Hacer la foto' }).click();
  await page.locator('app-task-images-modal').getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('app-task-images-modal')).toBeHidden();
  await save(page).click();
  // A missing time prevents saving, and the message names the record. A missing photo doesn't: the
  // next test saves without one.
  await expect(told(page, 'Debe especificar la hora del registro')).toContainText(COLD);

  // The second tap of a wet hand comes in the next second.
  const end = new Date((await page.evaluate(() => Date.now())) + 10_000);
  // At 900 ms the 200 ms between the taps cross into the next second: 12:00:07.900 becomes
  // 12:00:08.100. The row must keep 12:00:07, the time of the first tap. The ten seconds added
  // above keep the pause ahead of the page's clock, which can't be set back.
  end.setMilliseconds(900);
  await page.clock.pauseAt(end);
  // dispatchEvent doesn't wait for the button to be ready as click does, so it also works while
  // the clock stands still.
  await stamp(page, COLD).dispatchEvent('click');
  await page.clock.runFor(200);
  await stamp(page, COLD).dispatchEvent('click');
  await page.clock.resume();
  // toTimeString uses the time zone of the test process, so the browser has to run in the same
  // one.
  await expect(record(page, COLD)).toContainText(end.toTimeString().slice(0, 8));
  await app.checkAccessibility();

  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  expect(recordsOf(office, '305')[2]).toBe('4,S,S');
  expect(readingOf(office, '305').lectura[2]).toMatchObject({
    articulo_seleccionado: { desc_corta: 'Alioli' },
    hora_especifica_registro: expect.stringContaining(`T${end.toTimeString().slice(0, 8)}`),
    imagenes: [expect.stringMatching(/foto-/)],
  });
});

test('times that were taken without a network arrive later, and only the photo is still to do', async ({
  app,
  office,
  page,
}) => {
  await app.open();
  await takeAlong(page);
  // Only the browser is cut off; the office keeps running and can take the data later. The tasks
  // have to be on the device by then.
  await page.context().setOffline(true);
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();
  await task(page, SAMPLES).click();
  for (const [first, later, typed] of [
    [HOT, HOT_LATER, '70'],
    [COLD, COLD_LATER, '4'],
  ] as const) {
    // The article is chosen for the first record of each pair only; the later one becomes complete
    // without a choice of its own.
    await sample(page, first, 'Alioli');
    for (const name of [first, later]) {
      await value(page, name).fill(typed);
      await stamp(page, name).click();
    }
  }
  await save(page).click();
  await expect(form(page)).toHaveCount(0);
  // Of the four records only the first cold one is left, for want of a photo. It is the '4,S,N'
  // that the server gets below.
  await expect(task(page, SAMPLES)).toContainText('Tareas 1');

  await page.context().setOffline(false);
  await page.getByRole('button', { name: 'Volver' }).click();
  await page.getByRole('button', { name: 'Enviar Datos' }).click();
  await expect(told(page, 'Tareas enviadas')).toBeVisible();
  expect(recordsOf(office, '305')).toEqual(['70,S,S', '70,S,S', '4,S,N', '4,S,S']);
  expect(timesOf(office)).toEqual([NOW, NOW, NOW, NOW].map((time) => expect.stringMatching(time)));
});

test('a sample that was taken too late asks for its remedy', async ({ app, office, page }) => {
  // Set before openTask starts the app. With this value the time is typed into a field, where the
  // other tests press a button.
  office.data.parameters['tov_audit_tipo_hora_registro'] = 'E';
  const time = (name: string) => record(page, name).getByRole('textbox', { name: 'Hora de la muestra' });
  await openTask(app, page, SAMPLES);
  await sample(page, HOT, 'Alioli');
  await value(page, HOT).click();
  // Enter leads from value to time and on to the next record: 70 at 12:05, 68 at 12:35:01, then 4
  // for the cold plate. From 12:05:00 to 12:35:01 it is 30 min 1 s, shown as 30.02 and just over
  // the limit of 30.
  for (const typed of ['70', '1205', '68', '1235,01', '4']) {
    await page.keyboard.type(typed, { delay: 30 });
    await page.keyboard.press('Enter');
  }
  await expect(record(page, HOT_LATER)).toContainText('Ha excedido el tiempo establecido máximo');
  await expect(record(page, HOT_LATER)).toContainText('(30 min. vs 30.02 min.)');
  await app.checkAccessibility();

  // From 12:06:00 to 12:35:01 it is 29 min 1 s, within the limit. Changing the first record must
  // clear the complaint in the second.
  await time(HOT).fill('1206'); // it was the first time that was wrong
  await time(HOT).press('Enter');
  await expect(record(page, HOT_LATER)).not.toContainText('Ha excedido');
  // There is no 25:75, so the field is marked as invalid and the time counts as missing.
  await time(HOT_LATER).fill('2575');
  await time(HOT_LATER).press('Enter');
  await expect(time(HOT_LATER)).toHaveAttribute('aria-invalid', 'true');
  await expect(record(page, HOT_LATER)).toContainText('Falta la hora');

  // Late again, and this time it stays so: from 12:06 to 12:50 it is 44 minutes, the figure stored
  // at the end.
  await time(HOT_LATER).fill('1250');
  await time(HOT_LATER).press('Enter');
  await record(page, HOT_LATER).getByRole('button', { name: 'Fecha' }).click();
  const calendar = page.locator('app-date-picker');
  await calendar.getByRole('button', { name: String(new Date().getFullYear() - 1) }).click();
  await expect(calendar.locator('.days button:enabled')).toHaveCount(0); // it offers no more than a month
  await calendar.getByRole('button', { name: 'Hoy' }).click();
  await record(page, HOT_LATER).getByRole('button', { name: 'Observaciones', exact: true }).click();
  await page.getByRole('textbox', { name: HOT_LATER, exact: true }).fill('Había cola');
  await page.getByRole('button', { name: 'Aceptar' }).click();

  // A slip in the time doesn't bring a sample of another day back to today.
  const day = record(page, COLD).getByRole('button', { name: 'Fecha' });
  await time(COLD).fill('1205');
  await day.click();
  // Takes a day that can be chosen and is not the current one; otherwise a fall back to today
  // would go unnoticed.
  await calendar.locator('.days button:enabled:not([aria-current])').first().click();
  await expect(calendar).toHaveCount(0);
  const chosen = await day.innerText();
  // First a time that doesn't exist, then a good one. Neither may touch the day chosen before.
  for (const typed of ['2575', '1210']) {
    await time(COLD).fill(typed);
    await time(COLD).press('Enter');
  }
  await expect(time(COLD)).toHaveValue('12:10:00');
  await expect(day).toHaveText(chosen);

  await value(page, COLD).fill('');
  await save(page).click();
  await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  // The late sample is stored as wrong but complete, because its observation stands in for a
  // remedy.
  expect(recordsOf(office, '305').slice(0, 2)).toEqual(['70,S,S', '68,N,S']);
  expect(readingOf(office, '305').lectura[1]).toMatchObject({
    registro_error_hora_especifica: true,
    hora_especifica_motivo_error: expect.stringContaining('(30 min. vs 44.00 min.)'),
    observaciones: 'Había cola',
  });
});
