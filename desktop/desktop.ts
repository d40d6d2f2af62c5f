import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';

import { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import packageJson from '../package.json' with { type: 'json' };
import { showApp } from './app-page.ts';
import { installBridge } from './bridge.ts';
import { openLog } from './log.ts';
import { Scale } from './scale.ts';
import { services } from './services.ts';
import { bringToFront, endWithApp, equipWindows, openWindow, type WindowOptions } from './window.ts';

export interface DesktopOptions extends WindowOptions {
  /** Where the app is. */
  address: string;
  /** Told to the person once the app is there. */
  notice?: string;
}

export type Ending = 'closed' | 'crashed';

export interface Desktop {
  /** The window with the app. */
  page: Page;
  /** What lies on the simulated scale. */
  pan: ScalePan;
  logFile: string;
  /** Why the app's window is gone, once it is. */
  closed: Promise<Ending>;
  /** Shows the app above all other windows. Fails when it is closed. */
  toFront(): Promise<void>;
  close(): Promise<void>;
}

/** Opens the app in a window of its own and gives it printers, a scale and a log. */
export async function openDesktop({ address, notice, ...options }: DesktopOptions): Promise<Desktop> {
  const { version } = packageJson;
  const { origin } = new URL(address);
  mkdirSync(options.profile, { recursive: true });
  const log = openLog(join(options.profile, 'zantivo.log'));
  const pan = new ScalePan();
  const scale = new Scale(pan);

  const context = await openWindow(origin, options);
  const page = context.pages()[0] ?? (await context.waitForEvent('page', { timeout: 3000 }));
  const close = endWithApp(context);
  const quit = () => void close();
  let ending: Ending = 'closed';
  page.on('domcontentloaded', () => void scale.close()); // an app that starts anew doesn't know what it had opened
  page.once('crash', () => {
    log.write('ERROR', 'The window has crashed');
    ending = 'crashed';
    quit();
  });
  const closed = new Promise<Ending>((resolve) => context.once('close', () => resolve(ending)));
  void closed.then(() => scale.close());

  await equipWindows(context, origin, `ZantivoDesktop/${version}`);
  const bridge = await installBridge(context, { origin, version, services: services({ log, scale, quit }) });
  context.on('page', (other) => void showApp(other, address));
  await showApp(page, address);
  if (notice) await bridge.tell('showNotification', 'Zantivo', notice);
  return { page, pan, logFile: log.file, closed, toFront: () => bringToFront(context), close };
}
