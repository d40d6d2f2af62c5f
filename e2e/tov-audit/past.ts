/*
 * Finds and works the parts of the page for past tasks, for the specs that look back. Dates are
 * strings such as 2024-03-07, from which year, month and day are cut by position.
 */
import type { Page } from '@playwright/test';

import { type App, expect } from '../app.ts';

export const list = (page: Page) => page.locator('app-past-tasks');
/**
 * Only the start of the button's name has to match. The name goes into the pattern as it is, so it
 * must hold no characters with a meaning there.
 */
export const chapter = (page: Page, name: string) =>
  list(page).getByRole('button', { name: new RegExp(`^${name}`) });
export const search = (page: Page) => page.getByRole('button', { name: 'Buscar tareas históricas' });
export const calendar = (page: Page) => page.locator('app-date-picker');

export async function openCalendar(page: Page, field: string, on: string): Promise<void> {
  await page.getByRole('button', { name: field }).click();
  await calendar(page)
    .getByRole('button', { name: on.slice(0, 4), exact: true })
    .click();
  // nth counts from 0: for 2024-03-07, 03 gives index 2.
  await calendar(page)
    .locator('.months button')
    .nth(Number(on.slice(5, 7)) - 1)
    .click();
}

/**
 * Number turns 07 into 7, and exact keeps 7 from also matching 17 or 27.
 */
export const dayIn = (page: Page, on: string) =>
  calendar(page)
    .locator('.days')
    .getByRole('button', { name: String(Number(on.slice(8))), exact: true });

export async function pickDay(page: Page, field: string, on: string): Promise<void> {
  await openCalendar(page, field, on);
  await dayIn(page, on).click();
  // The next field can be tapped only when the calendar is out of the way.
  await expect(calendar(page)).toHaveCount(0);
}

/** What was done from one day to another is looked for; of one alone without `to`. */
export async function pickDays(page: Page, from: string, to = from): Promise<void> {
  await pickDay(page, 'F. inicial', from);
  await pickDay(page, 'F. final', to);
}

export async function openHistory(app: App, page: Page): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Histórico de tareas' }).click();
}
