import { computed, inject, Injectable, signal } from '@angular/core';

import { fromJson } from '../../domain/json';
import { SerialDevice, SerialLine, SerialPort, SerialPorts } from '../../platform/equipment/serial-ports';

/** How to talk to the scale, and the name that people know its port by. */
export interface SerialConfig extends SerialLine {
  port: string;
}

/** The name of a failure tells its kind. */
const failure = (
  name:
    'AuthSerialError' | 'PongaProductoBalanzaError' | 'ReadError' | 'ReadLockedError' | 'RequestPortError',
  message?: string,
) => Object.assign(new Error(message), { name });

/** Where the browser keeps which device the scale is. */
const SAVED_DEVICE = 'saved_connected_devices';
/** "D" and the end of the line. */
const REQUEST = Uint8Array.of(68, 13, 10);
/** How long the scale may take to answer, in milliseconds. */
const PATIENCE = 5000;

/** Reads a scale on a serial port of this device through the browser. The port stays open between readings. */
@Injectable({ providedIn: 'root' })
export class SerialScaleService {
  private readonly serialPorts = inject(SerialPorts);

  /** The last weight; 0 when the scale gave none. */
  readonly weight_value = signal(0);
  readonly isOpened = signal(false);
  /** The person has locked the controls. */
  readonly locked = signal(false);

  private port?: SerialPort;
  private readonly reading = signal<{ end: Promise<number>; stop: AbortController } | undefined>(undefined);
  readonly isReading = computed(() => !!this.reading());

  /** Asks the scale for its weight, after finding and opening its port when that hasn't been done. */
  async getWeigth(config: SerialConfig): Promise<number> {
    if (this.reading()) throw failure('ReadLockedError', 'La balanza está ocupada en este momento');
    const stop = new AbortController();
    const end = this.connectAndRead(config, stop.signal);
    this.reading.set({ end, stop });
    try {
      return await end;
    } finally {
      this.reading.set(undefined);
    }
  }

  /** Asks the person to choose the scale's port, and remembers the device for the next time. */
  async requestPort(config: SerialConfig): Promise<SerialPort> {
    const port = await this.serialPorts.requestPort().catch(({ message }: Error) => {
      const reason = message.includes('No port selected by the user')
        ? 'No port selected by the user when it should be port'
        : `${message}<br>Port`;
      throw failure('RequestPortError', `RequestPortError<br>${reason} "${config.port}"`);
    });
    this.port = port;
    localStorage.setItem(SAVED_DEVICE, JSON.stringify(port.getInfo()));
    return port;
  }

  /** Frees the port for others. A reading under way ends. */
  async closePort(): Promise<void> {
    if (!this.port) throw new Error('Cannot close because port is undefined');
    const reading = this.reading();
    reading?.stop.abort(new Error('Lectura de balanza cancelada.'));
    await reading?.end.catch(() => undefined);
    if (this.port) await this.free(this.port);
  }

  private async connectAndRead(config: SerialConfig, stopped: AbortSignal): Promise<number> {
    const port = (this.port ??= (await this.getPuertoGuardado()) ?? (await this.requestPort(config)));
    try {
      if (!this.isOpened()) {
        if (!port.writable) await port.open(config);
        this.isOpened.set(true);
      }
      return await this.processReading(port, stopped);
    } catch (error) {
      // A scale that was unplugged comes back as a new port.
      if ((error as Error).name === 'NetworkError') await this.free(port).catch(() => undefined);
      throw error;
    }
  }

  /** The port of the remembered device; none when the person has to choose. */
  private async getPuertoGuardado(): Promise<SerialPort | undefined> {
    const ports = await this.serialPorts.getPorts();
    if (!ports.length) throw failure('AuthSerialError');
    const saved = fromJson(localStorage.getItem(SAVED_DEVICE)) as SerialDevice | undefined;
    return ports.find((port) => {
      const { usbVendorId, usbProductId } = port.getInfo();
      return saved && usbVendorId === saved.usbVendorId && usbProductId === saved.usbProductId;
    });
  }

  private async processReading(port: SerialPort, stopped: AbortSignal): Promise<number> {
    if (!port.readable || !port.writable) {
      await this.free(port);
      throw new Error('El puerto no es writable. El puerto está ocupado, se liberará');
    }
    const reply = await writeRead(port, stopped);
    this.weight_value.set(0); // stands when the reply holds no weight
    this.weight_value.set(weightIn(reply));
    return this.weight_value();
  }

  private async free(port: SerialPort): Promise<void> {
    try {
      await port.close();
    } finally {
      if (!port.readable || !port.writable) this.port = undefined;
      this.isOpened.set(false);
      this.locked.set(false);
    }
  }
}

/** Sends the request and gives the reply, up to its carriage return. Lets go of the port in any case. */
async function writeRead(port: SerialPort, stopped: AbortSignal): Promise<string> {
  stopped.throwIfAborted();
  let reader: ReadableStreamDefaultReader<Uint8Array> | undefined;
  let writer: WritableStreamDefaultWriter<Uint8Array> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const interrupted = new Promise<never>((_, reject) => {
    const silence = failure('ReadError', 'Se ha agotado el tiempo de comunicación con la balanza.');
    timer = setTimeout(() => reject(silence), PATIENCE);
    stopped.addEventListener('abort', () => reject(stopped.reason as Error));
  });
  const inTime = <T>(step: Promise<T>) => Promise.race([interrupted, step]);
  try {
    await inTime(port.readable!.cancel()); // what came before the request is no answer to it
    reader = port.readable!.getReader();
    writer = port.writable!.getWriter();
    await inTime(writer.write(REQUEST));
    return await inTime(readReply(reader));
  } finally {
    clearTimeout(timer);
    reader?.releaseLock();
    writer?.releaseLock();
  }
}

async function readReply(reader: ReadableStreamDefaultReader<Uint8Array>): Promise<string> {
  const decoder = new TextDecoder();
  let reply = '';
  while (!reply.includes('\r')) {
    const { value, done } = await reader.read();
    if (done) break;
    reply += decoder.decode(value, { stream: true });
  }
  return reply;
}

/** A weight looks like "+1.250" and a carriage return. */
function weightIn(reply: string): number {
  const [, figures] = /^\+([^\r]*)\r/.exec(reply) ?? [];
  if (figures === undefined) throw failure('PongaProductoBalanzaError', 'Lectura no válida');
  const weight = Number(figures);
  if (!weight) throw failure('PongaProductoBalanzaError', 'VALOR 0');
  return weight;
}
