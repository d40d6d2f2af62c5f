/*
 * Times how long a weighed piece takes to reach the label printer, once through the app and once
 * through bare calls, and returns both medians and their ratio as text. One printer, back office
 * and desktop window serve both runs, so that only the road between scale and printer differs. The
 * bare calls go first, while the page rests at the menu; then the buttons lead into the
 * production, where a weight put on the pan is all that sets the app going. Both runs are clocked
 * by watching the printer's list of labels grow.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';

import { type LabelPrinter, startLabelPrinter } from '../backoffice/equipment/label-printer.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { openDesktop } from '../desktop/desktop.ts';
import { findBrowser } from '../scripts/browser.ts';
import { median } from './median.ts';

const PIECES = 20;
/** Milliseconds between two readings of the app. */
const READING_EVERY = 100;
const API = '/Marbelo/api';

/** What a cook waits for: the piece lies still, and its label comes out. */
export async function comparePiece(): Promise<string> {
  const printer = await startLabelPrinter();
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser', printer });
  const profile = await mkdtemp(join(tmpdir(), 'zantivo-bench-'));
  const shell = await openDesktop({ address: office.url, profile, browser: findBrowser(), headless: true });
  const { page } = shell;
  const pan = office.scale('1');
  pan.empty();
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');

  const bare: number[] = [];
  for (let piece = 0; piece < PIECES; piece++) {
    // Weights run from 1.00 to 1.19, so no piece weighs the same as the one before it.
    pan.put(1 + piece / 100);
    bare.push(await timeToLabel(printer, () => callOneByOne(page, printer.host)));
    pan.empty();
    await readScale(page);
  }

  // The production goes on where it was left, on the same scale.
  for (const name of ['Reanudar producción', 'Carmen Ruiz', 'Albóndigas', 'Sí']) {
    await page.getByRole('button', { name }).click();
  }
  const ours: number[] = [];
  // The pauses spread the pieces evenly over one reading: piece 0 waits 0 ms, piece 10 waits 10 /
  // 20 * 100 = 50 ms and piece 19 waits 95 ms.
  for (let piece = 0; piece < PIECES; piece++) {
    await page.getByText('Ponga producto en la balanza.').waitFor();
    // People put it on at any moment between two readings.
    await new Promise((resolve) => setTimeout(resolve, (piece / PIECES) * READING_EVERY));
    ours.push(await timeToLabel(printer, () => pan.put(1 + piece / 100)));
    pan.empty();
  }

  // The browser works in the profile folder, so it has to end before the folder can be removed.
  await shell.close();
  await rm(profile, { recursive: true, force: true, maxRetries: 5 });
  await office.close();
  const [road, calls] = [median(ours), median(bare)];
  return `From a piece that lies still on the scale to its label at the printer, against the bare calls on that road
(read the scale, record the piece, print), medians of ${PIECES}:
  time to the label  ${(road / calls).toFixed(2)}   (${road.toFixed(0)} ms to ${calls.toFixed(0)} ms)`;
}

async function timeToLabel({ labels }: LabelPrinter, weigh: () => unknown): Promise<number> {
  // Counted before weighing, because the label may be out before `weigh` has returned. The list
  // has to be the one the printer itself adds to, as its length is read again about every
  // millisecond.
  const before = labels.length;
  const start = performance.now();
  await weigh();
  while (labels.length === before) await new Promise((resolve) => setTimeout(resolve, 1));
  return performance.now() - start;
}

const readScale = (page: Page) =>
  page.evaluate(
    (api) => fetch(`${api}/Perifericos/Balanza/peso/1/1/1?api_key=clave-api-demo`).then((r) => r.text()),
    API,
  );

/** The same three calls from a page that does nothing else. */
const callOneByOne = (page: Page, ip: string) =>
  page.evaluate(
    async ([api, ip]) => {
      const ask = async <Reply>(path: string, body?: object) => {
        const headers = { 'Content-Type': 'application/json' };
        const init = body && { method: 'POST', body: JSON.stringify(body), headers };
        const response = await fetch(`${api}/${path}?api_key=clave-api-demo`, init);
        return (await response.json()) as Reply;
      };
      // Each call needs the one before: the weight goes into the record, and the answer to the
      // record holds the label to print.
      const { peso } = await ask<{ peso: number }>('Perifericos/Balanza/peso/1/1/1');
      const detail = { unidades: 1, peso, idImpresora: '1' };
      const { impresiones_ip: labels } = await ask<{ impresiones_ip: { data: string }[] }>(
        'ElementoGestion/Produccion/Detalle/1/1/1201/1/0/21',
        detail,
      );
      // A plain list, because the bridge sends JSON, in which a Uint8Array would turn into an
      // object with numbered keys.
      const bytes = [...new TextEncoder().encode(labels[0]!.data)];
      window.zantivoDesktop!.send('zebraPrintRaw', { requestId: String(performance.now()), ip, bytes });
    },
    [API, ip] as const,
  );
