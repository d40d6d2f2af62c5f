import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import type { App } from '../app.ts';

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
