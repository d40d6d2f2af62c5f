/** What tells a serial adapter from others; a port that is part of the machine has neither number. */
export interface SerialDevice {
  usbVendorId?: number;
  usbProductId?: number;
}

/** How both ends of a serial line talk. */
export interface SerialLine {
  baudRate: number;
  dataBits: 7 | 8;
  stopBits: 1 | 2;
  parity: 'none' | 'even' | 'odd';
}

/** A serial port that the person lets the app use. It has its streams while it is open. */
export interface SerialPort {
  readonly readable: ReadableStream<Uint8Array> | null;
  readonly writable: WritableStream<Uint8Array> | null;
  open(line: SerialLine): Promise<void>;
  close(): Promise<void>;
  getInfo(): SerialDevice;
}

/** The serial ports of this device. */
export abstract class SerialPorts {
  /** Those that the person has already let the app use. */
  abstract getPorts(): Promise<SerialPort[]>;
  /** Asks the person to choose one. The browser allows it only shortly after a tap. */
  abstract requestPort(): Promise<SerialPort>;
}

const NOT_SUPPORTED =
  'La conexión directa con la balanza no está soportada en esta versión del navegador. ' +
  'Puedes usar Fornaxo Print en su lugar';

export function serialPorts(): SerialPorts {
  const refuse = () => Promise.reject(new Error(NOT_SUPPORTED));
  const { serial } = navigator as { serial?: SerialPorts };
  return serial ?? { getPorts: refuse, requestPort: refuse };
}
