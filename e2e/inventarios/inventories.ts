import type { Locator, Page } from '@playwright/test';

import { counted } from '../../backoffice/goods/inventory-counts.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect } from '../app.ts';

/** Those of restaurant 3, which the demo user finds first; backoffice/README.md says what each is for. */
export const inventoryOf = ({ data }: BackOffice, number: string) =>
  data.inventories.find(({ codigo }) => codigo === number)!;

export const lineOf = (office: BackOffice, number: string, article: string) =>
  inventoryOf(office, number).lineas.find(({ articulo }) => articulo === article)!;

/** What the server has counted of an article. */
export const countOf = (office: BackOffice, number: string, article: string) =>
  counted(lineOf(office, number, article));

/** How devices hold it: 'O' online, 'S' alone, 'M' offline beside others. */
export const locksOf = (office: BackOffice, number: string) =>
  inventoryOf(office, number).bloqueos.map(({ tipo }) => tipo);

/** The page that counts it article by article. */
export const countInventory = (app: App, number: string, more = '') =>
  app.goTo(`/inventory-validation?empresa=1&restaurante=3&almacen=6&codigo=${number}${more}`);

export const mode = (page: Page) => page.locator('app-inventory-validation ion-toggle');

/** The same from the start of the app on, as far as codes can be read. */
export async function openInventory(app: App, page: Page, number: string): Promise<void> {
  await app.open();
  await countInventory(app, number);
  await expect(mode(page)).toBeVisible();
}

/** Goes on without the network, or with it again once all has been sent. */
export async function workOn(page: Page, how: 'offline' | 'online'): Promise<void> {
  await mode(page).click();
  const counting = page.locator('app-inventory-validation').filter({ visible: true });
  await expect(counting.getByText(`Modo ${how}`, { exact: true })).toBeVisible();
}

/** The article's row on the counting page. */
export const row = (page: Page | Locator, name: string) =>
  page.locator('[appInventoryRow]', { hasText: name });

export const find = (page: Page, text: string) =>
  page.locator('app-inventory-validation input[type=search]').fill(text);
