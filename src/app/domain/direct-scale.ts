/**
 * The models of scale that can be wired to the device itself, as the wizard offers them. A device remembers
 * its model by the position in this list: new ones go to the end.
 */
export const scaleModels: readonly string[] = ['Digi DS-425', 'Mettler Toledo MT-SICS', 'Dini Argeo DFW'];

/** What the desktop shell needs to open the port of a scale and to ask it for a weight. */
export interface DirectScaleOptions {
  /** The port as the operating system names it: COM1, /dev/ttyUSB0. */
  path: string | undefined;
  baudRate: number;
  dataBits: 7 | 8;
  stopBits: 1 | 2;
  parity: 'none' | 'even' | 'odd';
  /** Sent for every reading; "" for a scale that sends its weight all the time. */
  request: string;
  /** Closes every answer of the scale; what stands before it is the reading. */
  end: string;
}

export interface DirectReading {
  stable: boolean;
  /** Kilograms. */
  weight: number;
}
