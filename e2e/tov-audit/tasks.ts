import type { Locator, Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, told } from '../app.ts';

/** Those of restaurant 1; backoffice/README.md says what can be tried with each. */
export const readingOf = ({ data }: BackOffice, code: string) =>
  data.auditChapters.find((one) => one.restaurante === '1' && one.codigo === code && !one.isMock)!;

/** What the server has of each record: what was measured or written, how it was found, and whether it is complete. */
export const recordsOf = (office: BackOffice, code: string) =>
  readingOf(office, code).lectura.map(({ valor, correcto, cumplimentado }) =>
    [valor, correcto, cumplimentado].join(),
  );

/** What the server was asked to save. */
export const savesOf = (office: BackOffice) =>
  office.requests.filter(({ path }) => path.includes('/save-task/'));

export const listTasks = (app: App) => app.goTo('/tasks-today/1/1');

export const task = (page: Page, name: string) =>
  page.locator('app-tasks-today').getByRole('button', { name: new RegExp(`^${name}`) });

export const form = (page: Page) => page.locator('app-edit-task');
export const save = (page: Page) => form(page).locator('ion-footer').getByRole('button', { name: 'Guardar' });
export const mark = (page: Page, word: string, record: string) =>
  form(page).getByRole('button', { name: `${word}: ${record}`, exact: true });
export const value = (page: Page, record: string) =>
  form(page).getByRole('textbox', { name: `Valor: ${record}`, exact: true });
/** A line of the task. */
export const record = (page: Page, name: string) => form(page).getByRole('group', { name, exact: true });

/** From the start of the app on. */
export async function openTask(app: App, page: Page, name: string, user = 'demo'): Promise<void> {
  await app.open(user);
  await listTasks(app);
  await task(page, name).click();
  await expect(form(page)).toBeVisible();
}

/** From the menu: the tasks of restaurant 1 go with the device. */
export async function pull(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Recibir Datos' }).click();
  await page.getByRole('button', { name: 'Obrador Central' }).click();
}

export async function takeAlong(page: Page): Promise<void> {
  await pull(page);
  await expect(told(page, 'Tareas en este dispositivo')).toBeVisible();
}

/** For `tapTwice`: the clock goes on only until this text is there. */
export const comes = (where: Locator, text: string) =>
  expect(async () => {
    await where.page().clock.runFor(20);
    await expect(where).toContainText(text, { timeout: 100 });
  }).toPass();
