import type { Page } from '@playwright/test';

import { type App, expect } from '../app.ts';

export const save = (page: Page) => page.getByRole('button', { name: 'Guardar' });
export const accept = (page: Page) => page.getByRole('button', { name: 'Aceptar' });
/** What the recipe costs, below its ingredients. */
export const total = (page: Page) => page.locator('app-recipes-modal app-cost-total');

/** How much of the article the recipe gives. */
export const base = (page: Page) => page.getByLabel('Esta receta corresponde a');
export const row = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name });
/** To tap: how much is taken of it. */
export const ingredient = (page: Page, name: string) => row(page, name).getByRole('button').first();

/** As people do: from the list. Meatballs are made of minced beef, sauce, eggs and salt, for 2.5 kg. */
export async function openRecipe(app: App, page: Page, name = 'Albóndigas en salsa'): Promise<void> {
  await app.open();
  await page.getByRole('button', { name: 'Recetas' }).click();
  await page.getByRole('textbox', { name: 'Busca el artículo' }).fill(name.slice(0, 6));
  await page.getByRole('button', { name }).click();
  await expect(page.locator('app-recipes-modal').getByRole('heading', { name })).toBeVisible();
}

/** In the dialog that asks how much of an ingredient is taken. */
export async function enterQuantity(page: Page, net: string, waste = '0'): Promise<void> {
  const line = page.locator('app-article-edit');
  await line.getByLabel('Cant. Neta').fill(net);
  await line.getByLabel('Mermas').fill(waste);
  await line.getByRole('button', { name: 'Guardar' }).click();
  await expect(line).toHaveCount(0);
}
