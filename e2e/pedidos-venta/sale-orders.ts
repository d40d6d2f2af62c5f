import type { Locator, Page } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import type { App } from '../app.ts';

/** Of restaurant 1, the device's own; backoffice/README.md says what each is for. */
export const saleOrderOf = ({ data }: BackOffice, number: string) =>
  data.saleOrders.find(({ numped }) => numped === number)!;

/** The page that picks it; `more` adds to its address. */
export const pickOrder = (app: App, office: BackOffice, number: string, more = '') =>
  app.goTo(
    `/sell-order-validation?empresa=1&anyped=${saleOrderOf(office, number).anyped}&numped=${number}${more}`,
  );

/** The article's line on the page that picks it. */
export const line = (page: Page | Locator, name: string) =>
  page.locator('[appPickingRow]', { hasText: name });
