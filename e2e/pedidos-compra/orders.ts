import type { Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import type { App } from '../app.ts';

/** The orders that the demo user finds first lie in this restaurant; backoffice/README.md says what each is for. */
const RESTAURANT = '3';

export const orderOf = ({ data }: BackOffice, number: string) =>
  data.purchaseOrders.find(({ numped }) => numped === number)!;
/** What has been delivered of an order, the last note at the end. */
export const notesOf = ({ data }: BackOffice, number: string) =>
  data.deliveryNotes.filter(({ numped }) => numped === number);
/** The lots of an article in the restaurant's stock. */
export const lotsOf = ({ data }: BackOffice, article: string) =>
  data.lots.filter(({ restaurante, articulo }) => restaurante === RESTAURANT && articulo === article);

/** From the menu or the list of orders to the goods of one. */
export async function openOrder(page: Page, number: string): Promise<void> {
  const [menu, list] = [page.locator('app-menu'), page.locator('app-providers-orders')];
  await menu.or(list).filter({ visible: true }).first().waitFor();
  if (!(await list.isVisible()))
    await menu.getByRole('button', { name: 'Validar pedidos de compra' }).click();
  await list.getByRole('button', { name: `Código: ${number}` }).click();
}

export const tile = (page: Page, name: string) => page.locator('app-menu').getByRole('button', { name });
/** A provider or a template, with which an order begins. */
export const source = (page: Page, name: string) => page.locator('.source', { hasText: name });

/** To an order for the restaurant's kitchen: of one provider, unless `from` says otherwise, and `/true` for many. */
export const makeOrder = (app: App, from = ';provider_id=14') =>
  app.goTo(
    `/create-purchase-order${from};warehouse=6;warehouse_name=Cocina;restaurant_id=${RESTAURANT};empresa=1;restaurant_name=La%20Marina`,
  );

/** A line of an order that is being made. */
export const newLine = (page: Page, name: string) => page.locator('[appNewLineRow]', { hasText: name });

export const endOrder = (page: Page) => page.getByRole('button', { name: 'Finalizar Pedido' }).click();
