/*
 * Drives a simulated label printer over real TCP connections and compares what the sender sees
 * with what the printer keeps. Each test gets a fresh printer, and `behave` switches its conduct
 * between one send and the next. `send` reports how far a call got, while `printed` reads the
 * labels kept so far. The last test needs no connection and checks how label bytes are drawn.
 */
import { connect } from 'node:net';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { drawLabel } from './label-drawing.ts';
import { startLabelPrinter, type LabelPrinter, type PrinterBehaviour } from './label-printer.ts';

let printer: LabelPrinter;
beforeEach(async () => {
  printer = await startLabelPrinter();
});
afterEach(() => printer.close());

/**
 * Latin-1 turns each byte into one character, so a byte such as \x80 that is not valid UTF-8 still
 * compares exactly.
 */
const printed = () => printer.labels.map(({ bytes }) => bytes.toString('latin1'));

/** What a sender sees of the printer until it gives up. */
function send(label: string, patience = 1000): Promise<string> {
  return new Promise((resolve) => {
    // Holds the last stage that was reached; 'error' puts in the second word of its message, as in
    // "connect ECONNREFUSED …".
    let seen = 'no answer';
    const socket = connect(printer.port, printer.host);
    const patienceLost = setTimeout(() => socket.destroy(), patience);
    socket.on('connect', () => {
      seen = 'taken';
      socket.end(label, 'latin1');
    });
    socket.on('end', () => (seen = 'done'));
    socket.on('error', ({ message }) => (seen = message.split(' ')[1] ?? ''));
    socket.on('close', () => {
      clearTimeout(patienceLost);
      resolve(seen);
    });
    // Unless the socket is read, 'end' never fires and a finished print would still look like
    // 'taken'.
    socket.resume();
  });
}

it.each<[PrinterBehaviour, string, string[], string[]]>([
  ['prints', 'done', ['^XAé\x80^XZ'], ['^XAé\x80^XZ']],
  ['silent', 'taken', ['^XAé\x80^XZ'], ['^XAé\x80^XZ']],
  ['hangs', 'taken', [], ['^XAé\x80^XZ']],
  ['refuses', 'ECONNREFUSED', [], []],
  ['vanished', 'no answer', [], []],
])('a printer that %s', async (behaviour, seen, then, afterwards) => {
  await printer.behave(behaviour);
  expect(await send('^XAé\x80^XZ')).toBe(seen);
  expect(printed()).toEqual(then);

  // What a hanging printer was sent is read only now, hence the label in `afterwards` that `then`
  // lacks.
  await printer.behave('prints');
  expect(await send('next')).toBe('done');
  expect(printed()).toEqual([...afterwards, 'next']);
});

it('reaches the sender that is still calling when the printer comes back', async () => {
  await printer.behave('vanished');
  const sending = send('^XA^XZ', 5000);
  await new Promise((resolve) => setTimeout(resolve, 100));
  await printer.behave('prints');
  expect(await sending).toBe('done');
  expect(printed()).toEqual(['^XA^XZ']);
});

it('prints no label whose end never came', async () => {
  await send('^XA^FO1,1^FDhalf');
  expect(printed()).toEqual([]);
});

it('draws what a label says as text, whatever it holds', () => {
  const label = '^XA^CI28^FO40,50^A0N,40^FH^FD<b> & _5E ñ\x1d^FS^FO9,9^BCN,60^FD123^FS^XZ';
  const drawing = drawLabel(Buffer.from(label));
  expect(drawing).toContain('<text x="40" y="82" font-size="40">&#60;b&#62; &#38; ^ ñ·</text>');
  expect(drawing).toContain('height="60"');
  // The printer is told UTF-8 and gets something else.
  expect(drawLabel(Buffer.from(label, 'latin1'))).toContain('^ \ufffd·');
  expect(drawLabel(Buffer.from('plain <i>€</i>'))).toContain('plain &#60;i&#62;');
});
