import { connect } from 'node:net';

const PORT = 9100;

/** The app waits five seconds for an answer. */
const LIMIT = 4500;

/** A printer that took everything may keep the connection open; one that refuses does so within this time. */
const GRACE = 1000;

/** A busy printer that takes the call and hangs up does so within this time. */
const BUSY = 10;

/** Writes a label to a printer. Once this has failed, nothing of it is on its way any more. */
export async function printRaw(ip: string, bytes: Uint8Array, limit = LIMIT): Promise<void> {
  if (!ip) throw new Error('La etiqueta no dice a qué impresora va');
  const socket = connect({ host: ip, port: PORT, allowHalfOpen: true, noDelay: true });
  let timer: NodeJS.Timeout | undefined;
  try {
    await new Promise<void>((resolve, reject) => {
      const settle = () =>
        socket.writableFinished ? resolve() : reject(new Error('La impresora no responde'));
      timer = setTimeout(settle, limit);
      socket.on('error', (error) => reject(new Error(explain(error), { cause: error })));
      socket.on('finish', () => socket.setTimeout(GRACE, settle));
      socket.on('close', settle);
      socket.resume(); // what a printer says is of no interest, but its end is
      // The last byte waits: without it, a printer that hung up would pass for one that took everything.
      socket.write(bytes.subarray(0, -1));
      socket.on('connect', () => setTimeout(() => socket.end(bytes.subarray(-1)), BUSY));
    });
    socket.destroy();
  } catch (error) {
    // The app prints the label again, so neither a call that is still ringing nor what the system holds may
    // reach the printer. A reset does the latter, but would wait for the printer to take the call.
    if (socket.connecting) socket.destroy();
    else socket.resetAndDestroy();
    throw error;
  } finally {
    clearTimeout(timer);
  }
}

function explain({ code, message }: NodeJS.ErrnoException): string {
  switch (code) {
    case 'ECONNREFUSED':
      return 'La impresora no acepta la conexión. Compruebe que está encendida y lista';
    case 'EHOSTUNREACH':
    case 'ENETUNREACH':
    case 'ETIMEDOUT':
      return 'No se llega a la impresora. Compruebe que está encendida y conectada a la red';
    case 'ENOTFOUND':
    case 'EAI_AGAIN':
      return 'No se encuentra la impresora. Compruebe su dirección';
    case 'ECONNRESET':
    case 'EPIPE':
      return 'La impresora ha cortado la conexión';
    default:
      return `Error al imprimir: ${message}`;
  }
}
