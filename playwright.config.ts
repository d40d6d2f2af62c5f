import { defineConfig } from '@playwright/test';

import { findBrowser } from './scripts/browser.ts';

// The demo back office stands where its restaurant is, or for an hour a day it would have another date than the browsers.
process.env['TZ'] = 'Europe/Madrid';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 1 : 0, // what passes only then is listed as flaky: its race is to be mended
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: process.env['CI'] ? 'list' : 'line',
  use: {
    browserName: 'chromium',
    viewport: { width: 1024, height: 768 },
    locale: 'es-ES',
    timezoneId: process.env['TZ'],
    serviceWorkers: 'block', // the tests of the offline worker allow it
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
});
