import { decodeLabelBase64 } from './printer-encoding';

/** A label as the server's replies carry it, in their `impresiones_ip` lists. */
export interface LabelJob {
  /** The label as the printer is to receive it. */
  data: string;
  /** The printer's address. */
  ip: string;
  /** The same as raw bytes, in base64; printed instead of `data` when present. */
  data_base64?: string;
  encoding?: string;
  codigo?: string | number;
  nombre?: string;
}

/** A label waiting on the device to be printed. */
export interface PrintJob {
  id: string;
  data: string;
  ip: string;
  encoding: string;
  codigo: string | number;
  nombre: string;
  /** Milliseconds since 1970. */
  createdAt: number;
  /** Failed tries so far. */
  intentos: number;
  lastError: string;
}

/** What people see of a waiting label. */
export type QueuedLabel = Pick<PrintJob, 'id' | 'ip' | 'nombre' | 'createdAt' | 'intentos' | 'lastError'>;

/** How the print queue is doing. The texts are "" when nothing is wrong. */
export interface PrintStatus {
  /** Labels waiting. */
  pending: number;
  /** Labels are being sent right now. */
  printing: boolean;
  /** The last failed printer and what it said. */
  error: string;
  /** Why labels could not be stored or read. */
  storageError: string;
  /** The label in hand. */
  activeJobId?: string;
}

/** The label jobs of a reply: of the object, or of each object of a list. */
export function labelJobs(reply: unknown): LabelJob[] {
  const parts = Array.isArray(reply) ? (reply as unknown[]) : [reply];
  return parts.flatMap((part) => {
    const jobs = (part as { impresiones_ip?: unknown } | null | undefined)?.impresiones_ip;
    return Array.isArray(jobs) ? (jobs as LabelJob[]) : [];
  });
}

/** The job to queue for a label; fails when it could never be printed. */
export function printJob(label: LabelJob | null | undefined, id: string, now: number): PrintJob {
  const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';
  if (!label || !isText(label.data) || !isText(label.ip) || !label.ip.trim()) {
    throw new Error('La respuesta contiene una etiqueta sin datos o sin dirección de impresora');
  }
  const isRaw = label.data_base64 !== undefined;
  if (isRaw) decodeLabelBase64(label.data_base64);
  return {
    id,
    data: label.data_base64 ?? label.data,
    ip: label.ip.trim(),
    encoding: isRaw ? 'base64' : label.encoding || 'cp1252',
    codigo: label.codigo || 0,
    nombre: label.nombre || '',
    createdAt: now,
    intentos: 0,
    lastError: '',
  };
}

export const queuedLabel = ({ id, ip, nombre, createdAt, intentos, lastError }: PrintJob): QueuedLabel => ({
  id,
  ip,
  nombre,
  createdAt,
  intentos,
  lastError,
});
