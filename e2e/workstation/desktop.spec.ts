/*
 * Exercises the desktop shell around the app: which pages get `window.zantivoDesktop`, how the
 * shell ends or recovers, what it logs, and how it passes on labels and requests to the scale. The
 * tests about endings await `desktop.closed`, which tells 'closed' from 'crashed', and some then
 * call `workstation.start()` to prove that a new shell works. `hasBridge` is the usual probe that
 * a page really runs inside the shell.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Frame, Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import { expect, test } from '../desktop.ts';
import { locksOf, openInventory } from '../inventarios/inventories.ts';

/**
 * Reduced to a boolean inside the page, because only plain data comes back from `evaluate`, not
 * the functions of an object.
 */
const hasBridge = (where: Page | Frame) => where.evaluate(() => !!window.zantivoDesktop);

test('the shell is there for the app alone: not for its frames, nor for other addresses', async ({
  workstation,
  office,
}) => {
  const elsewhere = createServer((_, response) => response.setHeader('Content-Type', 'text/html').end('<p>'));
  // Port 0 lets the system choose a free port, which `address()` knows only once the server is
  // listening.
  await once(elsewhere.listen(0), 'listening');
  const foreign = `http://127.0.0.1:${(elsewhere.address() as AddressInfo).port}/`;

  const { page } = workstation;
  expect(await page.evaluate(() => navigator.userAgent)).toContain(' ZantivoDesktop/');
  expect(await hasBridge(page)).toBe(true);
  // The office's own address is tried too: a frame goes without the shell even when it has the
  // origin of the app.
  for (const address of [office.url, foreign]) {
    await page.evaluate((src) => {
      const frame = Object.assign(document.createElement('iframe'), { src });
      document.body.append(frame);
      // The load event comes in a later task, so a handler set after the frame was appended still
      // hears it.
      return new Promise((resolve) => (frame.onload = resolve));
    }, address);
    // The frame appended last is the last in the list, so the second round doesn't look at the
    // first frame again.
    expect(await hasBridge(page.frames().at(-1)!)).toBe(false);
  }
  // Now the window itself leaves the app, and has to lose the shell by that.
  await page.goto(foreign);
  expect(await hasBridge(page)).toBe(false);
  elsewhere.close();
});

test('a second window of the app has the shell too', async ({ workstation, office }) => {
  const { page } = workstation;
  // Waiting starts before the click; begun afterwards, it could miss the event.
  const opening = page.waitForEvent('popup');
  await page.evaluate(() => {
    // A link with `_blank` gives the new window no opener by default; `rel: 'opener'` keeps that
    // tie.
    Object.assign(document.createElement('a'), { href: '/', target: '_blank', rel: 'opener' }).click();
  });
  const second = await opening;
  await second.waitForURL(`${office.url}/**`);
  expect(await hasBridge(second)).toBe(true);
  // The first window goes while the second stays: the shell has to live on for the one that is
  // left.
  await page.close();
  expect(await hasBridge(second)).toBe(true);
});

test('what the app tells the log is in a file, without passwords and tokens', async ({
  workstation,
  office,
}) => {
  await workstation.app.open();
  const log = await workstation.readLog();
  expect(log).toContain('Network POST');
  expect(log).not.toMatch(/"password":"/);
  for (const token of office.data.sessions.keys()) expect(log).not.toContain(token);
});

test('closing the app ends the shell, and what was stored is there the next time', async ({
  workstation,
}) => {
  await workstation.app.open();
  await workstation.page.getByRole('button', { name: 'Salir' }).click();
  await workstation.page.getByRole('button', { name: 'Sí' }).click();
  // Awaited before the next start, so that the old shell has ended by then.
  expect(await workstation.desktop.closed).toBe('closed');

  await workstation.start();
  await expect(workstation.page.getByRole('button', { name: 'demo' })).toBeVisible();
});

test('closing the shell frees what the app holds', async ({ workstation, office }) => {
  await openInventory(workstation.app, workstation.page, '801');
  expect(locksOf(office, '801')).toEqual(['O']);
  await workstation.close();
  // Polled, because the office may hear of the release only after the shell has closed.
  await expect.poll(() => locksOf(office, '801')).toEqual([]);
});

test('the shell ends with the app, whatever that has opened', async ({ workstation }) => {
  const { desktop, page } = workstation;
  const opening = page.waitForEvent('popup');
  // `void` keeps the opened window from becoming the result, which can't be passed back to the
  // test. The blob window stays open when the app's page closes below, and must not keep the shell
  // alive.
  await page.evaluate(() => void open(URL.createObjectURL(new Blob(['Albarán']))));
  await opening;
  await page.close();
  expect(await desktop.closed).toBe('closed');
});

test('a minimised app comes back to the front', async ({ workstation }) => {
  const devTools = await workstation.page.context().newCDPSession(workstation.page);
  const { windowId } = await devTools.send('Browser.getWindowForTarget');
  await devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'minimized' } });
  await workstation.desktop.toFront();
  const { bounds } = await devTools.send('Browser.getWindowForTarget');
  // The bounds are read again after `toFront`, so the state comes from the browser and not from
  // the shell's own word.
  expect(bounds.windowState).toBe('normal');
});

test('a window that crashed can be opened again', async ({ workstation }) => {
  const devTools = await workstation.page.context().newCDPSession(workstation.page);
  // Not awaited, since the page that is to answer goes down with the command; the catch keeps a
  // late rejection from failing the test.
  void devTools.send('Page.crash').catch(() => undefined);
  expect(await workstation.desktop.closed).toBe('crashed');
  await workstation.start();
  expect(await hasBridge(workstation.page)).toBe(true);
});

test('a browser that was killed ends the shell in order', async ({ workstation }) => {
  // This session belongs to the whole browser, not to one page as in the test before, and here the
  // expected ending is 'closed' instead of 'crashed'.
  const devTools = await workstation.page.context().browser()!.newBrowserCDPSession();
  void devTools.send('Browser.crash').catch(() => undefined);
  expect(await workstation.desktop.closed).toBe('closed'); // a failure that nobody handles fails this test
  await workstation.start();
  expect(await hasBridge(workstation.page)).toBe(true);
});

test('a server that is not there is waited for', async ({ workstation, office }) => {
  // The shell has to start while the office is already down. Once the office is back, nobody
  // clicks: the page must find its way to the app by itself.
  await workstation.close();
  await office.stop();
  await workstation.start();
  await expect(workstation.page.getByRole('heading')).toHaveText('No hay conexión con el servidor');
  await office.start();
  await workstation.page.waitForURL(`${office.url}/**`);
  expect(await hasBridge(workstation.page)).toBe(true);
});

test('a label in a reply reaches its printer byte for byte', async ({ workstation, office }) => {
  const printer = await startLabelPrinter();
  const user = { codigo: '1', empresa: '1', restaurante: '1', tipo_usuario: '1' };
  const label = { data: '^XA^FDJamón 3 €^FS^XZ', ip: printer.host };
  // The label travels in the reply to the login, so opening the app is enough to bring it in.
  office.answer('api/ElementoGestion/Usuario/login', { ...user, impresiones_ip: [label] }, 200);
  await workstation.app.open();
  await expect.poll(() => printer.labels.length).toBe(1);
  // In Windows-1252 'ó' is the byte F3 and '€' the byte 80, one byte each, where UTF-8 would need
  // two and three. Reading the bytes as latin1 keeps each of them as one character, so the
  // comparison is exact.
  expect(printer.labels[0]?.bytes.toString('latin1')).toBe('^XA^FDJam\xf3n 3 \x80^FS^XZ');
  await printer.close();
});

test('each request to the scale is answered once, also without a scale', async ({ workstation }) => {
  const answers = await workstation.page.evaluate(async () => {
    const shell = window.zantivoDesktop!;
    const heard: unknown[] = [];
    const ask = (what: string, id: number) =>
      new Promise<void>((resolve) => {
        // Listens before it sends, so that a quick answer isn't missed. The id is part of the
        // channel name, which keeps the answers to the two requests apart.
        shell.on(`zantivo-scale-response-${id}`, (answer) => resolve(void heard.push(answer)));
        shell.send(`zantivo-scale-${what}`, { id, options: { path: '/dev/none', baudRate: 9600 } });
      });
    await ask('read', 1);
    await ask('close', 2);
    return heard;
  });
  // The whole list is compared: a second answer to request 1 that came in before request 2 was
  // answered would make it longer. The failed read names its path, and closing what was never
  // opened gives an empty object.
  expect(answers).toEqual([{ error: expect.stringMatching('/dev/none') as unknown }, {}]);
});
