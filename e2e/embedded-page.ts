import type { Page } from '@playwright/test';

import { expect } from './app.ts';

/** The back-office page inside, once it can be tapped: right after a page has come the app passes over taps. */
export async function embeddedPage(page: Page) {
  const embedded = page.frameLocator('iframe');
  await expect(embedded.getByText('nombre_usuario')).toBeVisible();
  await expect(page.locator('app-busy .cover')).toHaveCount(0);
  return embedded;
}

/** What the page inside has been told by its address, in this order. */
export async function embeddedQuery(page: Page): Promise<[string, string][]> {
  const address = await page.locator('iframe').getAttribute('src');
  return [...new URL(address ?? '').searchParams];
}
