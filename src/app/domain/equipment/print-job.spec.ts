/*
 * Checks the way of a label from a server reply to a queued job. labelJobs collects whatever
 * stands in the lists without judging it; printJob then validates each label, fills in defaults
 * and throws for one that could not be printed.
 */
import { describe, expect, it } from 'vitest';

import { LabelJob, labelJobs, printJob } from './print-job';

const LABEL = { data: '^XA^XZ', ip: '10.0.0.9' };

describe('labelJobs', () => {
  // The null entry in the list is skipped, which leaves 1 + 2 = 3 labels.
  it.each([
    ['an object', { impresiones_ip: [LABEL] }, 1],
    ['each object of a list', [{ impresiones_ip: [LABEL] }, null, { impresiones_ip: [LABEL, LABEL] }], 3],
    ['nothing deeper', { linea: { impresiones_ip: [LABEL] } }, 0],
    ['no other value', { impresiones_ip: 'no' }, 0],
    ['no reply', undefined, 0],
    ['a text', 'OK', 0],
  ])('reads %s', (_, reply, count) => expect(labelJobs(reply)).toHaveLength(count));
});

describe('printJob', () => {
  // Raw bytes set the encoding to base64 whatever the label names, or they would be printed as
  // text.
  it.each<[string, Partial<LabelJob>, object]>([
    ['fills in what the server left out', {}, { encoding: 'cp1252', codigo: 0, nombre: '', intentos: 0 }],
    ['drops spaces around the address', { ip: ' 10.0.0.9 ' }, { ip: '10.0.0.9' }],
    [
      'prefers the raw bytes',
      { data_base64: 'QUJD', encoding: 'latin1' },
      { data: 'QUJD', encoding: 'base64' },
    ],
  ])('%s', (_, label, job) => expect(printJob({ ...LABEL, ...label }, 'a', 7)).toMatchObject(job));

  const INCOMPLETE = 'sin datos o sin dirección de impresora';
  // The text is required even when bytes are present. Null bytes count as present, unlike
  // undefined ones, so they fail instead of falling back to the text.
  it.each<[string, unknown, string]>([
    ['no label', null, INCOMPLETE],
    ['no text, whatever the bytes', { ...LABEL, data: '', data_base64: 'QUJD' }, INCOMPLETE],
    ['no address', { ...LABEL, ip: '  ' }, INCOMPLETE],
    ['an address that is no text', { ...LABEL, ip: 10 }, INCOMPLETE],
    ['broken bytes', { ...LABEL, data_base64: 'QUJ' }, 'base64 no válidos'],
    ['empty bytes', { ...LABEL, data_base64: '' }, 'base64 no válidos'],
    ['bytes that the server failed to make', { ...LABEL, data_base64: null }, 'base64 no válidos'],
  ])('refuses %s', (_, label, message) => expect(() => printJob(label as LabelJob, 'a', 7)).toThrow(message));
});
