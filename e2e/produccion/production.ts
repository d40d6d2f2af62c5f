import type { Page } from '@playwright/test';

import { day } from '../../backoffice/data/dates.ts';
import { lotCode, type LabelledLot } from '../../backoffice/goods/lot-codes.ts';
import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, scan } from '../app.ts';

/** Some articles of the demo restaurant, by what makes them special. */
export const MEATBALLS = '21'; // weighed, from several ingredients
export const HAKE_PORTIONS = '30'; // labelled by the scale, from hake alone

export const startButton = (page: Page) => page.getByRole('button', { name: 'Iniciar producción' });
export const ingredient = (page: Page, name: string) =>
  page.getByRole('listitem').getByRole('button', { name });

export const articleOf = ({ data }: BackOffice, code: string) =>
  data.articles.find(({ codigo }) => codigo === code)!;
export const productionOf = ({ data }: BackOffice, number: string) =>
  data.productions.find(({ num_prod }) => num_prod === number)!;
/** The productions of an article that have been started today. */
export const productionsOf = ({ data }: BackOffice, articulo: string) =>
  data.productions.filter(
    (one) => one.articulo === articulo && one.pendiente_iniciar === 'N' && one.fecha === day(),
  );

/** Nothing is being weighed yet: each scale can be taken without a question. */
export function freeScales({ data }: BackOffice): void {
  for (const production of data.productions) production.idBalanza = '0';
}

/** The ingredients page, with the records that a choice gives it. */
export async function openIngredients(app: App, records: Record<string, unknown>): Promise<void> {
  const parameters = Object.entries(records).map(([name, record]) => {
    const text = encodeURIComponent(JSON.stringify(record)).replace(/[()]/g, escape);
    return `;${name}=${text}`;
  });
  await app.goTo(`/produccion/select-ingredients-production${parameters.join('')}`);
}

/** From the menu to the employee's productions, for what the tile says. */
export async function openProductions(page: Page, tile: string, employee: string): Promise<void> {
  // The page before may still be on its way out, with a button of the same name.
  await page.locator('app-menu').getByRole('button', { name: tile }).click();
  await page.locator('.choices').getByRole('button', { name: employee }).click();
}

/** Reads the label on a box of goods, as a hand scanner does. */
export const scanLabel = (
  page: Page,
  articulo: string,
  lote: string,
  peso: LabelledLot['peso'],
  num_det: LabelledLot['num_det'] = 0,
) => scan(page, lotCode({ articulo, lote, peso, num_det }));

/** Whoever reads that labels found no room goes on. */
export async function confirmLostLabels(page: Page): Promise<void> {
  const told = page.getByRole('alertdialog').filter({ hasText: 'Sin espacio' });
  // Where the finger has just said yes, the next tap is passed over for a moment.
  await expect(async () => {
    await told.getByRole('button', { name: 'OK' }).click({ timeout: 1000 });
    await expect(told).toBeHidden({ timeout: 1000 });
  }).toPass();
}

/** Reads the label on a box of hake. */
export async function scanHake(page: Page, peso: number): Promise<void> {
  await expect(page.getByText('Receta: 0,320 KGs')).toBeVisible();
  await scanLabel(page, '58', 'LONJA-0912', peso);
  await expect(page.getByText('LONJA-0912')).toBeVisible();
}

/** Hake portions are about to start with 2 kg. */
export async function fillHake({
  app,
  page,
  office,
}: {
  app: App;
  page: Page;
  office: BackOffice;
}): Promise<void> {
  await app.open();
  await openIngredients(app, { article: articleOf(office, HAKE_PORTIONS) });
  await scanHake(page, 2);
}
