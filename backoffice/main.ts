/*
 * Starts the demo from the command line: a label printer first, then the back office that is
 * handed it, then more articles in the running office's data, and last a text that says where to
 * go. A missing app or printer only brings a warning, but an office that can't start ends the
 * process.
 */
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { addLongAssortment } from './additions/many-orders.ts';
import { startLabelPrinter } from './equipment/label-printer.ts';
import { startBackOffice } from './server.ts';

const appFolder = fileURLToPath(new URL('../dist/app/browser', import.meta.url));
if (!existsSync(appFolder)) console.warn('The app has not been built: only the API answers.\n');

/**
 * Tries this machine's own address, then the function's default; if both fail the office runs with
 * no printer.
 */
const printer = await startLabelPrinter({ host: '127.0.0.1' })
  .catch(() => startLabelPrinter())
  .catch((error: Error) => {
    console.warn(`There is no label printer: ${error.message}\n`);
    return undefined;
  });

/**
 * With || an empty PORT also gives 4200.
 */
const port = Number(process.env.PORT || 4200);
const office = startBackOffice({ port, appFolder, printer });
const { data, url, apiUrl } = await office.catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Choose another one: PORT=${port + 1}`);
  process.exit(1);
});

// Only here: the searches of tests know the articles of a small restaurant.
addLongAssortment(data, 600);

console.log(`Zantivo, with a demo restaurant:  ${url}
Tied to it and logged in at once:  ${url}/demo
${printer ? `What the label printer printed:    ${apiUrl}/printer\n` : ''}
By hand:
  server address       ${apiUrl}
  configuration token  DEMO
  user and password    demo, demo (everything) or cocina, cocina (what a cook does)
`);
