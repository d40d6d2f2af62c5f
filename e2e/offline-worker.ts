import type { Page } from '@playwright/test';

import { expect } from './app.ts';

/** The offline worker has the app's files once it serves them itself. The app would fetch it in its first quiet moment. */
export async function waitForWorker(page: Page): Promise<void> {
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('service-worker.js');
    await navigator.serviceWorker.ready;
  });
  await expect(async () => {
    await page.reload();
    expect(await page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
  }).toPass();
}
