import { setTimeout as wait } from 'node:timers/promises';
import { chromium, type BrowserContext, type Page } from 'playwright-core';

import { startingPage } from './waiting-page.ts';

type LaunchOptions = Parameters<typeof chromium.launchPersistentContext>[1];

export interface WindowOptions {
  /** The program file of an installed browser. */
  browser: string | undefined;
  /** Where the browser keeps what the app stores. */
  profile: string;
  headless?: boolean;
}

/** Opens a window without the browser's own bars. It shows nothing of the app at `origin` yet. */
export async function openWindow(
  origin: string,
  { browser, profile, headless = false }: WindowOptions,
): Promise<BrowserContext> {
  // The person's own screen and settings; a test sets its own.
  const asItIs = {
    viewport: null,
    colorScheme: null,
    reducedMotion: null,
    forcedColors: null,
    contrast: null,
  };
  const context = await launch(profile, {
    executablePath: browser,
    headless,
    // Whoever started the shell closes it.
    handleSIGHUP: false,
    handleSIGINT: false,
    handleSIGTERM: false,
    chromiumSandbox: process.getuid?.() !== 0, // it refuses to work for root
    args: [
      `--app=${startingPage}`,
      '--start-maximized',
      // A server in the house speaks plain http, and browsers keep much from pages that came that way, such as
      // the key that protects passwords.
      `--unsafely-treat-insecure-origin-as-secure=${origin}`,
      '--test-type', // no warning about the line above
    ],
    ...(!headless && asItIs),
  });
  // Left to the person: without a listener, each question would be answered with no.
  if (!headless) context.on('dialog', () => undefined);
  return context;
}

/** The browser of a shell that was killed ends a little later, and until then takes each start for its own. */
async function launch(profile: string, options: LaunchOptions): Promise<BrowserContext> {
  const end = Date.now() + 5000;
  for (;;) {
    try {
      return await chromium.launchPersistentContext(profile, options);
    } catch (error) {
      if (Date.now() > end) throw error;
      await wait(500);
    }
  }
}

/** Lets the app's windows notify and download, and marks them for who asks what browser they are. */
export async function equipWindows(context: BrowserContext, origin: string, mark: string): Promise<void> {
  const browser = await context.browser()!.newBrowserCDPSession();
  const { userAgent } = await browser.send('Browser.getVersion');
  const notifications = { permission: { name: 'notifications' }, setting: 'granted', origin } as const;
  await browser.send('Browser.setPermission', notifications);
  await browser.send('Browser.setDownloadBehavior', { behavior: 'default' });

  const equip = async (page: Page) => {
    const devTools = await context.newCDPSession(page);
    await devTools.send('Emulation.setUserAgentOverride', { userAgent: `${userAgent} ${mark}` });
  };
  context.on('page', (page) => void equip(page).catch(() => undefined)); // it may be closed already
  await Promise.all(context.pages().map(equip));
}

/** Ends the browser with the app's last window. What it gives closes both, and waits until they are gone. */
export function endWithApp(context: BrowserContext): () => Promise<void> {
  let end: Promise<void> | undefined;
  const endBrowser = () => (end ??= context.close().catch(() => undefined)); // it may be gone already
  // By itself it stays for a notification, or a document that somebody looked at.
  context.on('pageclose', () => void (appWindows(context).length || endBrowser()));
  return async () => {
    // A page that ends together with its browser has no time to free what it holds on the server.
    await Promise.all(context.pages().map((page) => page.close()));
    await endBrowser();
  };
}

/** Restores the app's windows and shows them above all others. Fails when there is none. */
export async function bringToFront(context: BrowserContext): Promise<void> {
  const pages = appWindows(context);
  if (!pages.length) throw new Error('The app is closed');
  for (const page of pages) {
    const devTools = await context.newCDPSession(page);
    const { windowId, bounds } = await devTools.send('Browser.getWindowForTarget');
    if (bounds.windowState === 'minimized') {
      await devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } });
    }
    await page.bringToFront();
  }
}

/** Without the documents that the app has opened and the browser's own pages. */
const appWindows = (context: BrowserContext) =>
  context.pages().filter((page) => !/^(blob|chrome|edge):/.test(page.url()));
