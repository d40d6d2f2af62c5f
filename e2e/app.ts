import { AxeBuilder } from '@axe-core/playwright';
import { test as base, expect, type Locator, type Page } from '@playwright/test';

import { articleEan } from '../backoffice/goods/lot-codes.ts';
import { type BackOffice, startBackOffice } from '../backoffice/server.ts';
import { findBrowser } from '../scripts/browser.ts';

const APP_FOLDER = new URL('../dist/app/browser', import.meta.url).pathname;

/** The app as a person has it in front of them. */
export class App {
  private readonly page: Page;
  private readonly office: BackOffice;

  constructor(page: Page, office: BackOffice) {
    this.page = page;
    this.office = office;
  }

  /** Tied to the demo restaurant, logged in as `user`, at the menu. */
  async open(user = 'demo'): Promise<void> {
    await this.page.goto(`${this.office.url}/demo?user=${user}`);
    await this.page.waitForURL('**/menu*');
    await expect(this.page.locator('app-menu')).toBeVisible();
  }

  /** From its next start on it runs in the desktop shell, where nothing but the app offers keys. */
  async moveToShell(): Promise<void> {
    await this.page.addInitScript(() => {
      Object.assign(window, {
        zantivoDesktop: { version: '1', send: () => undefined, on: () => () => undefined },
      });
    });
  }

  /** Closes the app, no sooner than a person can after a tap, and starts it again on the same device. */
  async restart(): Promise<void> {
    await this.page.waitForTimeout(200); // it is still writing down what was tapped
    await this.page.goto('about:blank');
    await this.page.goto(this.office.url);
  }

  /**
   * Goes to a page by its address, as a link inside the app does. A dialog that is just closing would take the step for
   * a way back, and stay on the page.
   */
  async goTo(address: string): Promise<void> {
    const dialogs = this.page.locator('ion-modal, ion-alert, ion-action-sheet, ion-popover');
    await expect(dialogs.filter({ visible: true })).toHaveCount(0);
    await this.page.evaluate((to) => {
      history.pushState(null, '', to);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
  }

  /** Fails with what a person with a screen reader, weak eyes or a keyboard would meet. */
  async checkAccessibility(): Promise<void> {
    const { violations } = await new AxeBuilder({ page: this.page })
      .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'])
      // Pages below the one on top stay alive, hidden from everyone.
      .exclude('.ion-page-hidden')
      .analyze();
    const found = violations.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html).join(' ')}`);
    expect([...found, ...(await this.smallTargets())]).toEqual([]);
  }

  /** What a wet finger would miss. */
  private smallTargets(): Promise<string[]> {
    return this.page.evaluate(() =>
      [...document.querySelectorAll('button, ion-button, ion-toggle, input, select')]
        .map((control) => control.closest('label') ?? control)
        .filter((control) => {
          const { width, height } = control.getBoundingClientRect();
          return width && height && Math.round(Math.min(width, height)) < 48;
        })
        .filter((control) => control.checkVisibility({ visibilityProperty: true }))
        .map((control) => `too small: ${control.outerHTML}`),
    );
  }
}

/** What the page or dialog in front tells, below its title. */
export function told(page: Page, hasText?: string | RegExp) {
  const messages = page.locator('app-message-bar .message', { hasText }).filter({ visible: true });
  return hasText ? messages.first() : messages; // while a page comes, the one before still shows it
}

/** No label finds room on the device any more. */
export const fillLabelStore = (page: Page) =>
  page.evaluate(() => {
    IDBObjectStore.prototype.add = () => {
      throw new Error('Sin espacio');
    };
  });

/** What the app asks, or wants to have read, before it goes on. */
export const question = (page: Page, hasText?: string | RegExp) =>
  page.getByRole('alertdialog').filter({ hasText });

export const answer = (page: Page, hasText: string | RegExp, name: string) =>
  question(page, hasText).getByRole('button', { name, exact: true }).click();

/** Chooses one of what a field lists. */
export async function choose(page: Page, field: string, option: string): Promise<void> {
  await page.locator('ion-select', { has: page.getByRole('button', { name: field }) }).click();
  await page.getByRole('radio', { name: option }).click();
}

/**
 * Taps again in the same place once what was tapped has given way, a moment later however slow the machine is. It takes
 * `page.clock.install()`, before the app opens.
 */
export async function tapTwice(
  page: Page,
  x: number,
  y: number,
  hasGivenWay: () => Promise<void>,
): Promise<void> {
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 10_000)); // it must not be over by then
  await page.mouse.click(x, y);
  await page.clock.runFor(300);
  await hasGivenWay();
  await page.mouse.click(x, y);
  await page.clock.resume();
  await page.waitForTimeout(600); // nothing happens; that takes its time
}

/** Milliseconds between two keys of a scanner. */
const SCANNERS_PACE = 5;

/** Codes as a scanner types them: at its pace, however busy the machine is. */
export async function scan(page: Page, ...codes: string[]): Promise<void> {
  const keys = codes.flatMap((code) => [...code, 'Enter']);
  const scanner = await page.context().newCDPSession(page);
  const begin = Date.now();
  const press = (key: string, at: number) => {
    const timestamp = (begin + at * SCANNERS_PACE) / 1000;
    const pressed = key === 'Enter' ? { text: '\r', windowsVirtualKeyCode: 13 } : { text: key };
    return [
      scanner.send('Input.dispatchKeyEvent', { type: 'keyDown', key, timestamp, ...pressed }),
      scanner.send('Input.dispatchKeyEvent', { type: 'keyUp', key, timestamp }),
    ];
  };
  await Promise.all(keys.flatMap(press));
  await scanner.detach();
}

/** The code of an article itself. */
export const scanArticle = (page: Page, article: string) => scan(page, articleEan(article));

/** The back button of a phone. */
export const phonesBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event('backbutton')));

/** The browser ends a window as a lack of memory would. */
export async function crash(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  const crashed = page.waitForEvent('crash');
  void devTools.send('Page.crash').catch(() => undefined);
  await crashed;
}

/** Turns the wheel over a list, which comes page by page, until it has so many rows. */
export async function scrollOn(rows: Locator, count: number): Promise<void> {
  const scroll = async () => {
    await rows.page().mouse.wheel(0, 20_000);
    return rows.count();
  };
  await expect.poll(scroll, { intervals: [100] }).toBe(count);
}

/** For `test.use`: the device has a camera. */
export const CAMERA = {
  launchOptions: { executablePath: findBrowser(), args: ['--use-fake-device-for-media-stream'] },
  permissions: ['camera'],
};

/** Each test has a back office and a device of its own. */
export const test = base.extend<{ office: BackOffice; app: App }>({
  office: async ({}, use) => {
    const office = await startBackOffice({ port: 0, appFolder: APP_FOLDER });
    await use(office);
    await office.close();
  },
  app: async ({ page, office }, use) => use(new App(page, office)),
});

export { expect };
