import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { type LabelPrinter, startLabelPrinter } from '../backoffice/equipment/label-printer.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { openDesktop } from '../desktop/desktop.ts';
import { findBrowser } from '../scripts/browser.ts';

const LABELS = Array.from({ length: 400 }, (_, index) => `^XA^FO40,40^A0N,48^FDEtiqueta ${index}^FS^XZ`);

/** How many labels a second get from a reply to the printer, against writing them to it one by one. */
export async function compareLabels(): Promise<string> {
  const plain = await perSecond(writeEach);
  const ours = await perSecond(printThroughApp);
  return `Labels from a reply to the printer, against writing the same ${LABELS.length} to it one by one:
  labels a second    ${(ours / plain).toFixed(2)}   (${Math.round(ours)} to ${Math.round(plain)})`;
}

/** `print` resolves with the moment at which it began. */
async function perSecond(print: (printer: LabelPrinter) => Promise<Date>): Promise<number> {
  const printer = await startLabelPrinter();
  const start = await print(printer);
  const end = printer.labels[LABELS.length - 1]?.time;
  await printer.close();
  if (!end) throw new Error(`Only ${printer.labels.length} of ${LABELS.length} labels came out`);
  return (LABELS.length * 1000) / (end.getTime() - start.getTime());
}

async function writeEach({ host, port }: LabelPrinter): Promise<Date> {
  const start = new Date();
  for (const label of LABELS) await once(connect(port, host).end(label).resume(), 'close');
  return start;
}

/** The reply is that of the login, so the menu opens meanwhile, as it does on any other day. */
async function printThroughApp(printer: LabelPrinter): Promise<Date> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser', printer });
  const profile = await mkdtemp(join(tmpdir(), 'zantivo-bench-'));
  const shell = await openDesktop({ address: office.url, profile, browser: findBrowser(), headless: true });
  office.printOnNextReply(LABELS.map((data) => ({ data, ip: printer.host })));
  const reply = office.holdBack(/get-app-params/);
  await shell.page.goto(`${office.url}/demo`);
  await shell.page.waitForRequest(/get-app-params/);
  const start = new Date();
  reply();
  await shell.page.getByRole('button', { name: 'Cola de impresión' }).waitFor();
  await shell.page.getByRole('button', { name: 'Cola de impresión' }).waitFor({ state: 'hidden' });
  await shell.close();
  await rm(profile, { recursive: true, force: true, maxRetries: 5 });
  await office.close();
  return start;
}
