/*
 * Walks through the write-off page from the menu and back, then reads what was sent from the
 * requests the back office has recorded.
 */
import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { expect, scanArticle, told } from '../app.ts';

export const MINCE = '55';

/** Writes off a little mince, begun at the menu: tells who did it, and out of whose stock. */
export async function writeOff(page: Page, office: BackOffice) {
  await page.getByRole('button', { name: 'Entrada de mermas' }).click();
  await expect(page.locator('app-mermas')).toBeVisible();
  await scanArticle(page, MINCE);
  const dialog = page.locator('app-mermas-input');
  await dialog.getByLabel('Cantidad').fill('0,1');
  await dialog.getByRole('button', { name: 'Rotura o caída' }).click();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(told(page, 'Merma registrada')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  // The last matching request is taken, so earlier write-offs in a test do no harm.
  const { path, body } = office.requests.findLast((request) => request.path.includes('/Merma/'))!;
  const { almacen, usuario } = body as { almacen: string; usuario: string };
  // The last two parts of the path, joined again: one that ends in /Merma/3/7 gives '3/7'.
  return { restaurante: path.split('/').slice(-2).join('/'), almacen, usuario };
}
