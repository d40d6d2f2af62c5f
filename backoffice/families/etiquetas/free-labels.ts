/*
 * Lists the labels that match a query, and answers a print request with the jobs for a label of
 * free text. Printing settles the text, the date and the article state first, then swaps the
 * templates for a plain one, builds the jobs once and repeats them for the copies asked for.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { select } from '../../api/select.ts';
import { labelJobs, withNotes } from '../../equipment/label-jobs.ts';
import type { Code } from '../produccion/lookup.ts';
import { readCopies } from './lot-labels.ts';

interface FreeLabel {
  nombre?: string;
  tipo_etiqueta: Code;
  estado: Code;
  /** DD/MM/YYYY */
  fecha_caducidad: string;
  cantidad_etiquetas: Code;
  lote?: string;
  idImpresora: Code;
}

const LABELS = '/ElementoGestion/Impresion/Etiqueta';
const TEXT = '^XA^CI28^PW800^LL260^FO40,40^A0N,56^FB720,3^FH^FD{nombre}^FS^XZ';

/** Labels with whatever text people want on them. */
export const freeLabels: Family = (api, data) => {
  api.get(`${LABELS}/all`, (c) => c.json(select(data.labels, c.get('query'))));

  api.post(`${LABELS}/print/:empresa/:restaurante`, (c) => {
    const { nombre, lote, fecha_caducidad, ...wanted } = c.get('body') as FreeLabel;
    if (!nombre?.trim()) return refuse(400, 'Falta el texto de la etiqueta');
    if (!/^\d\d\/\d\d\/\d{4}$/.test(fecha_caducidad)) refuse(400, 'La fecha de caducidad no es válida');
    const state =
      data.articleStates.find(({ codigo }) => codigo === String(wanted.estado)) ??
      refuseMissing('EstadoArticulo');
    const notes = [
      state.descripcion_para_etiquetas || state.nombre,
      ...(lote ? [`Lote ${lote}`] : []),
      `Caduca ${fecha_caducidad}`,
    ];
    // Only labels that have a definition get the plain text one; an empty definition stays empty.
    // The spread copies each label, so the shared data keeps its own templates.
    const labels = data.labels.map((label) => ({ ...label, definicion: label.definicion && TEXT }));
    const jobs = labelJobs(
      withNotes({ ...data, labels }, notes),
      String(wanted.idImpresora),
      [String(wanted.tipo_etiqueta)],
      { nombre },
    );
    const copies = readCopies(wanted.cantidad_etiquetas);
    // The jobs are repeated and not built anew: 3 copies of 2 jobs give a list of 6.
    return c.json({ ok: true, impresiones_ip: Array.from({ length: copies }, () => jobs).flat() });
  });
};
