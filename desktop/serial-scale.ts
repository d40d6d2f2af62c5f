import { on } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import { SerialPort } from 'serialport';

import type { DirectScaleOptions } from '../src/app/domain/equipment/direct-scale.ts';

/** The app waits five seconds for an answer. */
const LIMIT = 4000;

/** A scale that is awake answers within this time. */
const PROMPT = 300;

/** A scale that was asked in vain more often than this was off, and knows nothing of it. */
const MOST_LATE = 3;

/** A scale on a serial port. The port opens with the first reading and stays open until it is closed. */
export class SerialScale {
  private readonly limit: number;
  private line?: { port: SerialPort; options: string };
  private readings = new AbortController();
  private turn: Promise<unknown> = Promise.resolve();
  /** Requests that readings gave up on. Their answers may still come, always before those to newer requests. */
  private unanswered = 0;

  constructor(limit = LIMIT) {
    this.limit = limit;
  }

  read(options: DirectScaleOptions): Promise<string> {
    const signal = AbortSignal.any([this.readings.signal, AbortSignal.timeout(this.limit)]);
    return this.inTurn(async () => {
      try {
        const port = await this.open(options);
        if (this.unanswered) await this.skipLateAnswers(port, options, signal);
        return await this.ask(port, options, signal);
      } catch (error) {
        await this.release(); // the next reading opens it anew, whatever has happened to it
        throw new Error(explain(signal.aborted ? signal.reason : error, options.path), { cause: error });
      }
    });
  }

  /** Frees the port. A reading under way ends without a weight. */
  close(): Promise<void> {
    this.readings.abort(new Error('Lectura de balanza cancelada.'));
    this.readings = new AbortController();
    return this.inTurn(() => this.release());
  }

  /** An answer doesn't say which request it belongs to, so as many are let pass as may be late. */
  private async skipLateAnswers(
    port: SerialPort,
    options: DirectScaleOptions,
    signal: AbortSignal,
  ): Promise<void> {
    const late = options.request ? Math.min(this.unanswered, MOST_LATE) : 1;
    for (let passed = 0; passed < late; passed++) await this.ask(port, options, signal);
    await wait(PROMPT, undefined, { signal }); // what else was held up follows at once, and is dropped
    this.unanswered = 0;
  }

  /** The next answer of the scale, without its end. */
  private async ask(
    port: SerialPort,
    { request, end }: DirectScaleOptions,
    signal: AbortSignal,
  ): Promise<string> {
    // A scale that talks all the time is in the middle of a line now.
    const torn = request ? 0 : 1;
    let received = '';
    const chunks = on(port, 'data', { signal, close: ['close'] }) as AsyncIterable<[Buffer]>;
    port.write(request, 'latin1');
    this.unanswered++;
    for await (const [chunk] of chunks) {
      received += chunk.toString('latin1');
      const lines = received.split(end);
      const answer = lines[torn];
      if (answer !== undefined && lines.length > torn + 1) {
        this.unanswered--;
        return answer;
      }
    }
    throw new Error('disconnected');
  }

  private async open(options: DirectScaleOptions): Promise<SerialPort> {
    const wanted = JSON.stringify(options);
    if (this.line?.port.isOpen && this.line.options === wanted) return this.line.port;
    await this.release();
    const { path = '', baudRate, dataBits, stopBits, parity } = options;
    const port = new SerialPort({ path, baudRate, dataBits, stopBits, parity, autoOpen: false });
    port.on('error', () => undefined); // the reading notices by itself
    port.resume(); // what comes between two readings is dropped
    await new Promise<void>((resolve, reject) => port.open((error) => (error ? reject(error) : resolve())));
    this.line = { port, options: wanted };
    return port;
  }

  private async release(): Promise<void> {
    const port = this.line?.port;
    this.line = undefined;
    if (port?.isOpen) await new Promise<void>((resolve) => port.close(() => resolve()));
  }

  /** One thing after the other: a port can't be closed while it opens. */
  private inTurn<T>(work: () => Promise<T>): Promise<T> {
    const result = this.turn.then(work);
    this.turn = result.catch(() => undefined);
    return result;
  }
}

function explain(error: unknown, path = ''): string {
  const { name, message } = error as Error;
  if (name === 'TimeoutError') return `La balanza del puerto ${path} no responde`;
  if (/disconnected|EIO:/i.test(message))
    return `Se ha perdido la conexión con la balanza del puerto ${path}`;
  if (/no such file|file not found/i.test(message)) {
    return `No se encuentra el puerto ${path}. Compruebe el cable de la balanza y el puerto configurado`;
  }
  if (/denied|cannot lock|busy/i.test(message)) {
    return `El puerto ${path} de la balanza está en uso o no se puede abrir`;
  }
  return message;
}
