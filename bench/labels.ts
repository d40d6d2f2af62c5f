/*
 * Measures how many labels a second reach a printer through the desktop shell in two ways: the
 * page hands them over one by one, or the app prints them from a reply. Both runs share one
 * printer, one office and one shell, so they go one after the other. Each run gives its starting
 * moment, and the time noted on the last label gives its end.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { type LabelPrinter, startLabelPrinter } from '../backoffice/equipment/label-printer.ts';
import { type BackOffice, startBackOffice } from '../backoffice/server.ts';
import { type Desktop, openDesktop } from '../desktop/desktop.ts';
import { findBrowser } from '../scripts/browser.ts';

const LABELS = Array.from({ length: 400 }, (_, index) => `^XA^FO40,40^A0N,48^FDEtiqueta ${index}^FS^XZ`);

interface Workplace {
  printer: LabelPrinter;
  office: BackOffice;
  shell: Desktop;
}

/** What it costs to keep labels safe on the way from a reply to their printer. */
export async function compareLabels(): Promise<string> {
  const printer = await startLabelPrinter();
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser', printer });
  const profile = await mkdtemp(join(tmpdir(), 'zantivo-bench-'));
  const shell = await openDesktop({ address: office.url, profile, browser: findBrowser(), headless: true });
  const plain = await perSecond(printEach, { printer, office, shell });
  const ours = await perSecond(printReply, { printer, office, shell });
  await shell.close();
  // Comes after the shell is closed, since a running browser still writes to its profile; the
  // retries cover files that are let go a little late.
  await rm(profile, { recursive: true, force: true, maxRetries: 5 });
  await office.close();
  return `Labels from a reply to their printer, against a page that hands the same ${LABELS.length} to the shell one by one:
  labels a second    ${(ours / plain).toFixed(2)}   (${Math.round(ours)} to ${Math.round(plain)})`;
}

/** `print` gives the moment at which it began. */
async function perSecond(print: (place: Workplace) => Promise<number>, place: Workplace): Promise<number> {
  const { labels } = place.printer;
  // Empties the printer's own array in place, so that labels of the run before aren't counted; a
  // new array here would never receive any.
  labels.length = 0;
  const start = await print(place);
  // With fewer than 400 labels there is no such entry, and the run fails instead of giving a wrong
  // rate. If the last one came 2000 ms after the start, the result is 400 * 1000 / 2000 = 200 a
  // second.
  const end = labels[LABELS.length - 1]?.time;
  if (!end) throw new Error(`Only ${labels.length} of ${LABELS.length} labels came out`);
  return (LABELS.length * 1000) / (end.getTime() - start);
}

async function printEach({ printer, shell }: Workplace): Promise<number> {
  const start = Date.now();
  await shell.page.evaluate(
    async ([ip, labels]) => {
      const desktop = window.zantivoDesktop!;
      let isPrinted: () => void;
      // One listener serves all labels by calling whatever isPrinted holds at that moment, so
      // isPrinted has to be set before its label is sent. The next label waits for this result.
      desktop.on('zebraPrintRawResult', () => isPrinted());
      for (const label of labels) {
        const bytes = [...new TextEncoder().encode(label)];
        await new Promise<void>((resolve) => {
          isPrinted = resolve;
          desktop.send('zebraPrintRaw', { requestId: label, ip, bytes });
        });
      }
    },
    [printer.host, LABELS] as const,
  );
  return start;
}

/** The reply is one of the start, so the menu opens meanwhile: people don't wait for labels either. */
async function printReply({ printer, office, shell }: Workplace): Promise<number> {
  office.printOnNextReply(LABELS.map((data) => ({ data, ip: printer.host })));
  // Held from before the page opens, so that the clock can start when the reply is let go and
  // loading the app isn't counted.
  const reply = office.holdBack(/get-app-params/);
  await shell.page.goto(`${office.url}/demo`);
  await shell.page.waitForRequest(/get-app-params/);
  const start = Date.now();
  reply();
  const queue = shell.page.getByRole('button', { name: 'Cola de impresión' });
  // The button has to be seen first: waiting only for it to be hidden would be over at once,
  // before the queue has appeared.
  await queue.waitFor();
  await queue.waitFor({ state: 'hidden' });
  return start;
}
