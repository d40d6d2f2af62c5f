import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';

import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import type { BackOffice } from '../backoffice/server.ts';
import { type Desktop, openDesktop } from '../desktop/desktop.ts';
import { findBrowser } from '../scripts/browser.ts';
import { App, expect, test as base } from './app.ts';

/** A workstation with the desktop shell: what the app stored is there again after a restart. */
export class Workstation {
  private readonly office: BackOffice;
  private readonly profile: string;
  private shell?: Desktop;

  constructor(office: BackOffice, profile: string) {
    this.office = office;
    this.profile = profile;
  }

  /** The shell that is open now. */
  get desktop(): Desktop {
    if (!this.shell) throw new Error('The shell has not been started');
    return this.shell;
  }

  /** The app's window. Each start opens a new one. */
  get page(): Page {
    return this.desktop.page;
  }

  get app(): App {
    return new App(this.page, this.office);
  }

  /** What lies on the simulated scale, whose port is called "demo". */
  get pan(): ScalePan {
    return this.desktop.pan;
  }

  /** Starts the shell, or starts it again after `close`. */
  async start(address = this.office.url): Promise<void> {
    const { profile } = this;
    this.shell = await openDesktop({ address, profile, browser: findBrowser(), headless: true });
  }

  async close(): Promise<void> {
    await this.shell?.close();
  }

  readLog(): Promise<string> {
    return readFile(this.desktop.logFile, 'utf8');
  }
}

export const test = base.extend<{ workstation: Workstation }>({
  /** The shell is open and shows the app of a new device; `workstation.app.open()` ties it and logs in. */
  workstation: async ({ office }, use) => {
    const profile = await mkdtemp(join(tmpdir(), 'zantivo-desktop-'));
    const workstation = new Workstation(office, profile);
    await workstation.start();
    await use(workstation);
    await workstation.close();
    await rm(profile, { recursive: true, force: true, maxRetries: 5 });
  },
});

export { expect };
