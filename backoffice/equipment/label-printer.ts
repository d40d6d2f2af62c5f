import { randomInt } from 'node:crypto';
import { once } from 'node:events';
import { connect, createServer, type Socket } from 'node:net';
import { Worker } from 'node:worker_threads';

export interface PrintedLabel {
  /** As they came over the connection. */
  bytes: Buffer;
  time: Date;
}

/**
 * - `prints`: as it should.
 * - `silent`: prints, but never closes its end of the connection.
 * - `hangs`: takes calls and reads nothing. What it was sent comes out when it prints again.
 * - `refuses`: calls are refused and open connections cut.
 * - `vanished`: as with the cable pulled, nothing answers any more.
 */
export type PrinterBehaviour = 'prints' | 'silent' | 'hangs' | 'refuses' | 'vanished';

interface Address {
  host: string;
  port: number;
}

/** Every printer has the same port, so each needs an address of its own: without `host` it takes a free one. */
export async function startLabelPrinter({ host, port = 9100 }: Partial<Address> = {}): Promise<LabelPrinter> {
  if (host) return startAt({ host, port });
  for (let tries = 5; ; tries--) {
    try {
      // Some systems have no other address ready than the first.
      return await startAt({ host: tries ? ownAddress() : '127.0.0.1', port });
    } catch (error) {
      if (!tries) throw error;
    }
  }
}

async function startAt(address: Address): Promise<LabelPrinter> {
  const printer = new LabelPrinter(address);
  await printer.behave('prints');
  return printer;
}

/** One of the addresses from 127.0.0.0 to 127.255.255.255, which all lead back to the machine itself. */
const ownAddress = () => `127.${randomInt(1, 255)}.${randomInt(256)}.${randomInt(1, 255)}`;

/** A label printer on the network, which keeps what it prints. */
export class LabelPrinter {
  readonly host: string;
  readonly port: number;
  /** Oldest first. */
  readonly labels: PrintedLabel[] = [];

  private behaviour: PrinterBehaviour = 'prints';
  private readonly server = createServer({ allowHalfOpen: true, pauseOnConnect: true }, (socket) =>
    this.receive(socket),
  );
  private readonly connections = new Set<Socket>();
  private bringBack?: () => Promise<unknown>;

  constructor({ host, port }: Address) {
    this.host = host;
    this.port = port;
  }

  async behave(behaviour: PrinterBehaviour): Promise<void> {
    const isBack = !!this.bringBack;
    await this.bringBack?.();
    this.bringBack = undefined;
    this.behaviour = behaviour;
    // Who was connected when it vanished is unknown to it now.
    if (isBack || behaviour === 'refuses') for (const socket of this.connections) socket.resetAndDestroy();
    for (const socket of this.connections) this.treat(socket);

    if (behaviour === 'refuses' || behaviour === 'vanished') {
      this.server.close();
      if (behaviour === 'vanished') this.bringBack = await leaveUnanswered(this);
    } else if (!this.server.listening) {
      this.server.listen(this.port, this.host);
      await once(this.server, 'listening');
    }
  }

  close(): Promise<void> {
    return this.behave('refuses');
  }

  private receive(socket: Socket): void {
    const chunks: Buffer[] = [];
    const print = () => {
      const bytes = Buffer.concat(chunks.splice(0));
      if (bytes.length && !isTorn(bytes)) this.labels.push({ bytes, time: new Date() });
    };
    socket.on('data', (chunk) => chunks.push(chunk));
    socket.on('end', () => {
      print();
      this.treat(socket);
    });
    socket.on('error', print);
    socket.on('close', () => this.connections.delete(socket));
    this.connections.add(socket);
    this.treat(socket);
  }

  private treat(socket: Socket): void {
    if (this.behaviour === 'hangs' || this.behaviour === 'vanished') socket.pause();
    else if (!socket.readableEnded) socket.resume();
    else if (this.behaviour === 'prints') socket.end();
  }
}

/** A printer prints a label when it is whole, and drops one that was cut off. */
const isTorn = (bytes: Buffer) => bytes.lastIndexOf('^XA') > bytes.lastIndexOf('^XZ');

/** Lets calls to an address go unanswered; gives what ends that. */
async function leaveUnanswered({ host, port }: Address): Promise<() => Promise<unknown>> {
  const listener = new Worker(new URL('./unanswered-port.ts', import.meta.url), {
    workerData: { host, port },
  });
  await once(listener, 'message');
  // They fill the queue of callers: the system drops whoever comes after them.
  const callers = Array.from({ length: 4 }, () => connect(port, host).on('error', () => undefined));
  await once(callers[0]!, 'connect');
  return async () => {
    for (const caller of callers) caller.destroy();
    await listener.terminate();
  };
}
