import type { Page } from '@playwright/test';

import { expect } from './app.ts';

/** The offline worker has the app's files once it serves them itself. */
export async function waitForWorker(page: Page): Promise<void> {
  await page.evaluate(() => navigator.serviceWorker.ready);
  await expect(async () => {
    await page.reload();
    expect(await page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
  }).toPass();
}
