/*
 * Sends labels with printRaw to a simulated printer, started anew for each test and told how to
 * behave. The labels it recorded show what really arrived. A label that was reported as failed
 * must not turn up there later, because the app prints it again.
 */
import { once } from 'node:events';
import { createServer } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';

import { type LabelPrinter, startLabelPrinter } from '../backoffice/equipment/label-printer.ts';
import { printRaw } from './printer.ts';

let printer: LabelPrinter;
beforeEach(async () => {
  printer = await startLabelPrinter();
});
afterEach(() => printer.close());

const printed = () => printer.labels.map(({ bytes }) => bytes);

describe('a label for a printer', () => {
  it('arrives byte for byte', async () => {
    // Has the values 0 to 255 once each, so a conversion to text on the way would show.
    const everyByte = Uint8Array.from({ length: 256 }, (_, byte) => byte);
    await printRaw(printer.host, everyByte);
    expect(printed()).toEqual([Buffer.from(everyByte)]);
  });

  // Nothing ends the connection here: printRaw succeeds once all bytes are written and a further
  // second has passed without traffic.
  it('has been printed when the printer took everything and stays silent', async () => {
    await printer.behave('silent');
    await printRaw(printer.host, Buffer.from('^XA^XZ'));
    expect(printed()).toEqual([Buffer.from('^XA^XZ')]);
  });

  it.each(['hangs', 'vanished'] as const)('does not come out late when the printer %s', async (behaviour) => {
    // The system takes over short labels from a program, also for a printer that reads nothing.
    const length = behaviour === 'hangs' ? 20_000_000 : 1;
    // The limit of 300 ms has to strike while bytes are still waiting, or while the call is still
    // ringing. For the latter a label of seven bytes will do.
    const label = Buffer.from(`^XA${'A'.repeat(length)}^XZ`);
    await printer.behave(behaviour);
    await expect(printRaw(printer.host, label, 300)).rejects.toThrow('La impresora no responde');
    await printer.behave('prints');
    await wait(1000); // a call that nobody took is repeated after a second
    await printRaw(printer.host, Buffer.from('^XAnext^XZ'));
    expect(printed().map(String)).toEqual(['^XAnext^XZ']);
  });

  it('has not been printed when the printer takes the call and hangs up', async () => {
    await printer.behave('refuses');
    // Takes the printer's place on its port and hangs up without reading. printRaw holds the last
    // byte back for 10 ms, so that the label doesn't count as written by then.
    const busy = createServer({ pauseOnConnect: true }, (socket) => socket.destroy());
    await once(busy.listen(printer.port, printer.host), 'listening');
    await expect(printRaw(printer.host, Buffer.from('^XA^XZ'))).rejects.toThrow('ha cortado la conexión');
    busy.close();
  });

  it('fails at once when the printer refuses it', async () => {
    await printer.behave('refuses');
    await expect(printRaw(printer.host, Buffer.from('^XA^XZ'))).rejects.toThrow(
      'La impresora no acepta la conexión',
    );
  });
});
