/*
 * Looks back, in the browser, at what was recorded of a task on the three days before today. Each
 * test goes through lookBack, which picks the range, searches, opens one task and waits for its
 * first record, so that the checks after it meet a viewer that is filled. From there the day is
 * changed inside the viewer itself, without another search.
 */
import type { Page } from '@playwright/test';

import { written } from '../../backoffice/data/audit-records.ts';
import { day } from '../../backoffice/data/dates.ts';
import { type App, choose, expect, test } from '../app.ts';
import { chapter, openHistory, pickDays, search } from './past.ts';

const viewer = (page: Page) => page.locator('app-show-historic-task');
/**
 * The name has to match whole, because Playwright otherwise takes any group whose name merely
 * contains it.
 */
const record = (page: Page, name: string) => viewer(page).getByRole('group', { name, exact: true });
const records = (page: Page) => viewer(page).getByRole('group');

/** What was done of a task on the last three days. */
async function lookBack(app: App, page: Page, name: string): Promise<void> {
  await openHistory(app, page);
  await pickDays(page, day(-3), day(-1));
  await search(page).click();
  await chapter(page, name).click();
  await expect(records(page).first()).toBeVisible();
}

/**
 * Takes the days as a positive number: 2 becomes day(-2), written as the select offers it.
 */
const changeDay = (page: Page, ago: number) => choose(page, 'Fecha', written(day(-ago)));

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('one day after the other tells what was found, and what was done about it', async ({ app, page }) => {
    await lookBack(app, page, 'Cámaras y congeladores');
    // The viewer starts at the last day of the range, so yesterday is there before any day is
    // chosen.
    await expect(viewer(page)).toContainText(`${written(day(-1))} (100%)`);
    const fish = record(page, 'Cámara de pescados');
    // 5,5 lies above the upper limit of 2, so the record is marked wrong and names its remedy.
    await expect(fish).toContainText('5,5');
    await expect(fish).toContainText('De 0 a 2');
    await expect(fish).toContainText('Incorrecto');
    await expect(fish).toContainText('Ajustar el termostato');
    await app.checkAccessibility();

    const yesterday = await viewer(page).locator('ion-content').innerText();
    await changeDay(page, 2);
    await expect(viewer(page)).toContainText('(50%)');
    await expect(record(page, 'Expositor de postres')).toContainText('Sin cumplimentar');
    await changeDay(page, 1);
    // Waits until yesterday is drawn again. The comparison below reads the text once and would not
    // try again.
    await expect(fish).toContainText('5,5');
    expect(await viewer(page).locator('ion-content').innerText()).toBe(yesterday);

    // Nothing can be changed: each record has one thing to tap.
    await expect(viewer(page).locator('app-past-reading').getByRole('button')).toHaveCount(4);
    await expect(viewer(page).locator('app-past-reading input')).toHaveCount(0);
    await fish.getByRole('button', { name: 'Más información' }).click();
    await expect(page.locator('app-task-additional-info-modal')).toContainText('Ajustar el termostato');
  });
});

test.describe('on a tablet', () => {
  test.use({ viewport: { width: 1024, height: 768 } });

  test('what stayed open is shown as open, and of a finished task every phase', async ({ app, page }) => {
    await lookBack(app, page, 'Cocción y enfriamiento');
    await expect(records(page)).toHaveCount(4);
    await expect(viewer(page)).not.toContainText('Fase');
    await changeDay(page, 2);
    await expect(viewer(page)).toContainText('Fase 2');
    await expect(viewer(page)).toContainText('Correctos 0 de 2');
    await expect(records(page)).toHaveCount(2);
    // Both records of the open phase are unfilled, which agrees with the 0 of 2 above.
    await expect(records(page).filter({ hasText: 'Sin cumplimentar' })).toHaveCount(2);
  });

  test('what can’t be shown leaves the rest, and the other days', async ({ app, office, page }) => {
    // The spread copies the top level of each reading, so giving a copy another lectura leaves the
    // stored history as it was.
    const [mixed, unknown, empty] = office.data.auditHistory
      .filter(({ codigo, restaurante }) => codigo === '302' && restaurante === '1')
      .map((reading) => ({ ...reading, lectura_ptj_cumplimentados: 100 }));
    // Index 0 is falsy, so the first record alone gets the other format.
    mixed!.lectura = mixed!.lectura.map((one, at) => (at ? one : { ...one, formato: '3' }));
    // The keys are what the date select offers. Each day fails in its own way: one record, the
    // whole task, or no records.
    const days = {
      Lunes: mixed,
      Domingo: { ...unknown, formato: '11' },
      Sábado: { ...empty, lectura: undefined },
    };
    office.answer('api/plugins/tov_audit/Gestion/Capitulo/historical_task', days, 200);
    await lookBack(app, page, 'Ronda del autoservicio');
    await expect(record(page, 'Baño maría')).toContainText('código 1 no tiene un formato válido');
    await expect(record(page, 'Plato testigo')).toContainText('Correcto');
    await choose(page, 'Fecha', 'Domingo');
    await expect(viewer(page)).toContainText('Ronda del autoservicio no tiene un formato definido');
    await choose(page, 'Fecha', 'Sábado');
    await expect(viewer(page)).toContainText('no hay nada anotado');
    await choose(page, 'Fecha', 'Lunes');
    // Coming back finds all four records, the one with the message among them.
    await expect(records(page)).toHaveCount(4);
  });
});
