import type { MiddlewareHandler } from 'hono';
import { refuse, refuseMissing } from '../api/refusal.ts';
import type { RestaurantGroup } from '../data/group.ts';

/** A label in the `impresiones_ip` of a reply: the device sends it to the printer. */
export interface LabelJob {
  data: string;
  ip: string;
  encoding?: string;
  data_base64?: string;
  codigo?: string;
  nombre?: string;
}

/** The jobs that print a record on the labels with these codes, for the reply to a POST or PUT. */
export function labelJobs(
  { labels, printers }: RestaurantGroup,
  printer: string,
  codes: string[],
  record: object,
): LabelJob[] {
  const { ip } = printers.find(({ codigo }) => codigo === printer) ?? refuseMissing('Impresora');
  return codes.flatMap((code) => {
    const label = labels.find(({ codigo }) => codigo === code) ?? refuseMissing('Etiqueta');
    const { codigo, nombre, definicion } = label;
    // The others are printed by scales or only recorded.
    if (label.impresora !== 'ZEB') return [];
    const encoding = definicion.includes('^CI28') ? 'utf8' : 'cp1252';
    return [{ data: fill(definicion, record), ip, encoding, codigo, nombre }];
  });
}

/** The labels with a line more at their end for each note. */
export function withNotes(data: RestaurantGroup, notes: string[]): RestaurantGroup {
  const lines = (top: number) =>
    notes.map((note, at) => `^FO40,${top + at * NOTE_HEIGHT}^A0N,36^FH^FD${asIs(note)}^FS`).join('');
  const labels = data.labels.map((label) => {
    const height = Number(/\^LL(\d+)/.exec(label.definicion)?.[1]);
    const definicion = label.definicion
      .replace(/\^LL\d+/, `^LL${height + notes.length * NOTE_HEIGHT}`)
      .replace('^XZ', () => `${lines(height)}^XZ`);
    return { ...label, definicion };
  });
  return { ...data, labels };
}

const NOTE_HEIGHT = 48;

function fill(definition: string, record: object): string {
  return definition.replace(/\{(\w+)\}/g, (_, name: string) => {
    if (!(name in record)) refuse(500, `La etiqueta pide un dato que no hay: ${name}`);
    return escape(String((record as Record<string, unknown>)[name] ?? ''));
  });
}

/** In the printer's language ^ and ~ begin a command; after ^FH a character may be written as _ and its code. */
const escape = (text: string) =>
  text.replace(/[\^~_]/g, (sign) => `_${sign.charCodeAt(0).toString(16).toUpperCase()}`);

/** Written so that it isn't taken for the name of a field either. */
const asIs = (text: string) => escape(text).replaceAll('{', '_7B');

/** Labels that a test wants in a reply, whatever the request is about. */
export function createExtraLabels() {
  let waiting: object[] = [];
  const addLabels: MiddlewareHandler = async (c, next) => {
    await next();
    if (!waiting.length || !/POST|PUT/.test(c.req.method) || !c.res.ok) return;
    const labels = waiting;
    waiting = [];
    const answered = (await c.res.json()) as object | object[] | true;
    const reply = answered === true ? { status: 'true' } : answered;
    const [first, ...others] = Array.isArray(reply) ? (reply as object[]) : [reply];
    const own = (first as { impresiones_ip?: object[] } | undefined)?.impresiones_ip ?? [];
    const withLabels = { ...first, impresiones_ip: [...own, ...labels] };
    c.res = c.json(Array.isArray(reply) ? [withLabels, ...others] : withLabels);
  };
  return {
    addLabels,
    /** The next POST or PUT that succeeds answers these labels too, as they are. */
    printOnNextReply: (labels: Partial<LabelJob>[]): void => {
      waiting = [...waiting, ...labels];
    },
  };
}
