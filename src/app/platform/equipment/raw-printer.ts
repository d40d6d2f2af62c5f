import { errorMessage } from '../../domain/error-message';
import type { DesktopBridge, Host, PhoneBridge } from '../bridges';

/** Label printers take bytes as they are, without a driver, and answer nothing. */
export abstract class RawPrinter {
  abstract print(address: string, bytes: Uint8Array<ArrayBuffer>): Promise<void>;
}

const PORT = 9100;

export function rawPrinter({ desktop, phone }: Host): RawPrinter {
  if (desktop) return { print: (address, bytes) => sendViaIpc(desktop, address, bytes) };
  const net = shellSockets();
  if (net) return { print: (address, bytes) => sendViaNetRequire(net, address, bytes) };
  if (phone) return { print: (address, bytes) => sendViaAndroid(phone, address, bytes) };
  return {
    print: () =>
      Promise.reject(
        new Error(
          'Las etiquetas solo se imprimen desde la aplicación de escritorio o del móvil; siguen en la cola',
        ),
      ),
  };
}

interface Answer {
  requestId?: string;
  ok?: boolean;
  error?: string;
}

/** Lets the desktop shell write to the printer. */
export function sendViaIpc(desktop: DesktopBridge, address: string, bytes: Uint8Array): Promise<void> {
  const requestId = `${Date.now()}-${Math.random()}`;
  let stopListening: (() => void) | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return new Promise<void>((resolve, reject) => {
    stopListening = desktop.on('zebraPrintRawResult', (message) => {
      const { requestId: answered, ok, error } = (message ?? {}) as Answer;
      if (answered !== requestId) return; // the late answer to an earlier label
      if (ok) resolve();
      else reject(new Error(error || 'Error al imprimir'));
    });
    timer = setTimeout(() => reject(new Error(`Timeout al imprimir en ${address}:${PORT}`)), 5000);
    desktop.send('zebraPrintRaw', { requestId, ip: address, bytes: [...bytes] });
  }).finally(() => {
    clearTimeout(timer);
    stopListening?.();
  });
}

/** The part of Node's socket module that printing needs. */
export interface Sockets {
  connect(port: number, host: string): Socket;
}
interface Socket {
  /** Everything written has left, our end of the connection too. */
  readonly writableFinished: boolean;
  setTimeout(milliseconds: number): unknown;
  on(event: 'close' | 'timeout', listener: () => void): unknown;
  on(event: 'error', listener: (error: Error) => void): unknown;
  resume(): unknown;
  end(bytes: Uint8Array): unknown;
  destroy(): unknown;
}

/** Node's socket module, in a shell that lets its pages load it. */
function shellSockets(): Sockets | undefined {
  try {
    return (window as { require?: (name: string) => Sockets }).require?.('net');
  } catch {
    return undefined;
  }
}

/** Writes to the printer through a socket of the shell's own. */
export function sendViaNetRequire(net: Sockets, address: string, bytes: Uint8Array): Promise<void> {
  const socket = net.connect(PORT, address);
  return new Promise<void>((resolve, reject) => {
    // Some printers keep the connection open; one that took everything has printed all the same.
    const settle = () =>
      socket.writableFinished ? resolve() : reject(new Error(`Timeout al conectar con ${address}:${PORT}`));
    socket.setTimeout(3000);
    socket.on('timeout', settle);
    socket.on('close', settle);
    socket.on('error', reject);
    socket.resume(); // the end of the connection is heard only by who reads
    socket.end(bytes);
  }).finally(() => socket.destroy());
}

/** Lets the phone's plug-in write to the printer. */
export async function sendViaAndroid(
  phone: PhoneBridge,
  address: string,
  bytes: Uint8Array<ArrayBuffer>,
): Promise<void> {
  try {
    await phone.call('TovRawPrinter', 'print', address, bytes.buffer);
  } catch (failure) {
    throw new Error(errorMessage(failure), { cause: failure });
  }
}
