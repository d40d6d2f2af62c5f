/*
 * Runs the workstation against label printers that print, refuse, keep silent or are gone, and
 * compares what came out with what was sent. Labels go in with the next reply of the office, and
 * opening the app fetches them. `label` puts a text between ^FD and ^FS and `texts` reads it back
 * from the received bytes, so a lost, doubled or misplaced label shows up as a difference between
 * two lists.
 */
import { type LabelPrinter, startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import { expect, test as base } from '../desktop.ts';

/** Printers on the network of the workstation, as many as a test asks for. */
const test = base.extend<{ addPrinter: () => Promise<LabelPrinter> }>({
  // Playwright reads from the first parameter which fixtures are needed, so it has to be a
  // pattern, here an empty one. What follows `use` runs once the test is over, also after a
  // failure.
  addPrinter: async ({}, use) => {
    const printers: LabelPrinter[] = [];
    await use(async () => {
      printers.push(await startLabelPrinter());
      // Nothing is awaited between the push and this line, so calls that run side by side still
      // get their own printer each.
      return printers.at(-1)!;
    });
    await Promise.all(printers.map((printer) => printer.close()));
  },
});

const label = (text: string, { host }: LabelPrinter) => ({
  data: `^XA^FD${text}^FS^XZ`,
  ip: host,
  nombre: text,
});
/**
 * A label without ^FD and ^FS gives undefined, and so still counts in a comparison.
 */
const texts = ({ labels }: LabelPrinter) =>
  labels.map(({ bytes }) => /\^FD(.*)\^FS/.exec(bytes.toString('latin1'))?.[1]);
const numbers = (count: number) => Array.from({ length: count }, (_, index) => String(index + 1));

test('labels come out byte for byte, in every encoding', async ({ workstation, office, addPrinter }) => {
  const printer = await addPrinter();
  const ip = printer.host;
  const everyByte = Buffer.from(Array.from({ length: 256 }, (_, byte) => byte));
  // The first two must give the same bytes: without an encoding, Windows-1252 applies, where '€'
  // is the byte 80. The last one has both kinds of data, and `data_base64` wins over `data`.
  office.printOnNextReply([
    { ip, data: 'Jamón 3 €' },
    { ip, data: 'Jamón 3 €', encoding: 'Windows-1252' },
    { ip, data: 'Jamón', encoding: 'latin1' },
    { ip, data: 'Jamón 3 €', encoding: 'utf8' },
    { ip, data: 'instead of this', data_base64: everyByte.toString('base64') },
  ]);
  await workstation.app.open();
  await expect.poll(() => printer.labels.length).toBe(5);
  expect(printer.labels.map(({ bytes }) => bytes)).toEqual([
    Buffer.from('Jam\xf3n 3 \x80', 'latin1'),
    Buffer.from('Jam\xf3n 3 \x80', 'latin1'),
    Buffer.from('Jam\xf3n', 'latin1'),
    Buffer.from('Jamón 3 €'),
    everyByte,
  ]);
});

test('a label that is a large picture comes out, once', async ({ workstation, office, addPrinter }) => {
  const printer = await addPrinter();
  const picture = Buffer.alloc(1_000_000, 0xff);
  const data_base64 = picture.toString('base64');
  // 'Caldo' queues behind the picture as an end mark: once it is out, a picture sent again before
  // it would be in the list as well. In base64 the million bytes become 1,333,336 characters.
  office.printOnNextReply([{ ip: printer.host, data: 'picture', data_base64 }, label('Caldo', printer)]);
  await workstation.app.open();
  await expect.poll(() => texts(printer).at(-1), { timeout: 30_000 }).toBe('Caldo');
  expect(printer.labels.map(({ bytes }) => bytes.length)).toEqual([picture.length, expect.any(Number)]);
});

test('another window goes on with the labels: none is lost, and none comes out twice', async ({
  workstation,
  office,
  addPrinter,
}) => {
  const printer = await addPrinter();
  await printer.behave('silent'); // which takes a second a label
  const all = numbers(4);
  office.printOnNextReply(all.map((text) => label(text, printer)));
  await workstation.app.open();
  const { page } = workstation;
  // Exactly one label is out, so the other three are still waiting when the second window takes
  // over.
  await expect.poll(() => texts(printer)).toEqual(['1']);
  const opening = page.waitForEvent('popup');
  await page.evaluate(() => void open('/'));
  const second = await opening;
  // The second window takes over only when asked to, with this button.
  await second.getByRole('button', { name: 'Usar aquí' }).click();
  await expect(second.locator('app-menu')).toBeVisible();
  await expect.poll(() => texts(printer), { timeout: 20_000 }).toEqual(all);
  await expect(second.getByRole('button', { name: 'Cola de impresión' })).toBeHidden();
  // Compared again after the queue has emptied, in case a label came out twice in the meantime.
  expect(texts(printer)).toEqual(all);
});

test('a printer that was off prints once it is on', async ({ workstation, office, addPrinter }) => {
  const printer = await addPrinter();
  await printer.behave('refuses');
  office.printOnNextReply([label('Caldo', printer), label('Alioli', printer)]);
  await workstation.app.open();
  const { page } = workstation;
  const queue = page.getByRole('button', { name: 'Cola de impresión' });
  // Both labels have to be waiting with an error before the printer is switched on; otherwise the
  // retry would prove nothing.
  await expect(queue).toHaveAccessibleName(/2\s+Error de impresión/);

  await printer.behave('prints');
  await queue.click();
  await page.getByRole('button', { name: 'Reintentar ahora' }).click();
  await expect(queue).toBeHidden();
  expect(texts(printer)).toEqual(['Caldo', 'Alioli']);
});

test('the app may close at any moment: no label is lost', async ({ workstation, office, addPrinter }) => {
  const printer = await addPrinter();
  const all = numbers(40);
  office.printOnNextReply(all.map((text) => label(text, printer)));
  await workstation.app.open();
  const restarts: number[] = [];
  for (const printed of [1, 10, 25]) {
    // Looks every 5 ms to catch the app in the middle of its work. More labels may arrive between
    // two looks, hence 'at least'.
    await expect.poll(() => printer.labels.length, { intervals: [5] }).toBeGreaterThanOrEqual(printed);
    await workstation.close();
    // The number of labels so far is also the index of the first one after the restart. With 10
    // printed, index 10 is the next: if its text equals that at index 9, it is the label that was
    // in hand, and the filter below drops it. A repetition anywhere else stays in the list and
    // fails the test.
    restarts.push(printer.labels.length);
    await workstation.start();
  }
  await expect.poll(() => texts(printer).at(-1)).toBe('40');

  // Only the label in hand when the app closed may come out twice: nobody could note any more that it had.
  const once = texts(printer).filter(
    (text, index, printed) => !(restarts.includes(index) && text === printed[index - 1]),
  );
  expect(once).toEqual(all);
});

test('a dead printer holds up nobody but itself', async ({ workstation, office, addPrinter }) => {
  // Has to be longer than the 240 seconds that the wait for the queue below may take by itself.
  test.setTimeout(300_000); // a busy machine prints a few a second
  const printers = await Promise.all(numbers(5).map(addPrinter));
  // The cast tells the compiler that there is at least one printer, so `dead` can't be undefined.
  const [dead, ...alive] = printers as [LabelPrinter, ...LabelPrinter[]];
  await dead.behave('vanished');
  const all = numbers(100);
  // Goes round the printers: text 1 for all five, then text 2, 500 labels in total. The dead one
  // comes first in each round, so a queue that waited for it would stop at its very first label.
  office.printOnNextReply(all.flatMap((text) => printers.map((printer) => label(text, printer))));
  await workstation.app.open();
  const { page } = workstation;

  // The queue can be used while it works.
  const queue = page.getByRole('button', { name: 'Cola de impresión' });
  await queue.click();
  await page.getByRole('button', { name: 'Quitar etiqueta' }).first().click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();

  // One of the dead printer's 100 labels was removed by hand, so 99 stay once the others are done.
  // The \D in front keeps 199 or 499 from matching.
  await expect(queue).toHaveAccessibleName(/\D99\s+Error de impresión/, { timeout: 240_000 });
  // The full hundred for each of these also shows that the label removed above was none of theirs.
  for (const printer of alive) expect(texts(printer)).toEqual(all);
  expect(dead.labels).toEqual([]);
});
