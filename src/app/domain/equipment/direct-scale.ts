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

/** Up to these kilograms a scale counts as empty: crumbs and drops are no piece. */
export const CRUMBS = 0.0005;

/** What the scale says as long as the piece lies on it that it has weighed last. */
export const TAKE_OFF = 'Retire el producto de la balanza antes de pesar de nuevo.';

/** What the person at the scale is to do next, where another text says what has failed. */
export const isInstruction = (text: string): boolean => /^(espere|ponga|retire)\b/i.test(text);

interface ScaleModel {
  name: string;
  request: string;
  /** A reading, with its `weight`, its `unit` unless that is always the kilogram, and `stable` when it is. */
  reading: RegExp;
}

/** A device remembers its model by the position in this list: new ones go to the end. */
const MODELS: readonly [ScaleModel, ...ScaleModel[]] = [
  {
    // Service Manual DS-425 V1.04 (Shanghai Teraoka), chapter 4 "RS-232C Protocol". The scale takes no
    // commands. It has to be set to send its stability sign (SPEC02, bit 1): NUL at rest, SOH otherwise.
    // "\0\r  1.235\r  0.000" is stability, net weight and tare; each weight may follow a header digit.
    name: 'Digi DS-425',
    request: '',
    reading: /^(?:(?<stable>\0)|\x01)\r0?(?<weight>[-\d., ]{7})\r/,
  },
  {
    // Reference Manual "Standard Interface Command Set" 11780711 (Mettler Toledo), command SI: the weight at
    // once, at rest ("S S      1.235 kg") or not ("S D      1.180 kg").
    name: 'Mettler Toledo MT-SICS',
    request: 'SI\r\n',
    reading: /^S (?:(?<stable>S)|D) (?<weight>[-\d. ]+) (?<unit>k?g) *$/,
  },
  {
    // "DFW - DFWL Serial Protocol" (Dini Argeo), command READ, answered with the standard string: at rest
    // ("ST,GS,   1.235,kg") or not ("US,GS,   1.180,kg"), gross (GS) or net (NT).
    name: 'Dini Argeo DFW',
    request: 'READ\r\n',
    reading: /^(?:(?<stable>ST)|US),(?:GS|NT),(?<weight>[-\d. ]+), *(?<unit>k?g) *$/i,
  },
];

/** The models of scale that can be wired to the device itself, as the wizard offers them. */
export const scaleModels: readonly string[] = MODELS.map(({ name }) => name);

/** `model` is a position in {@link scaleModels}, as text; the first model stands in for an unknown one. */
export function directScaleOptions(path: string | undefined, model: string): DirectScaleOptions {
  const { request } = modelAt(model);
  return { path, baudRate: 9600, dataBits: 8, stopBits: 1, parity: 'none', request, end: '\r\n' };
}

/** The weight in the scale's answer; nothing when it isn't one: an overload, an error, half an answer. */
export function parseDirectReading(data: unknown, model: string): DirectReading | undefined {
  const groups = typeof data === 'string' ? modelAt(model).reading.exec(data)?.groups : undefined;
  if (!groups) return undefined;
  const { stable, weight = '', unit = 'kg' } = groups;
  const figure = weight.replaceAll(' ', '').replace(',', '.');
  if (!/^-?\d+(\.\d+)?$/.test(figure)) return undefined;
  return { stable: !!stable, weight: Number(figure) / (unit.toLowerCase() === 'g' ? 1000 : 1) };
}

const modelAt = (position: string) => MODELS[Number(position)] ?? MODELS[0];
