/*
 * Lists delivery notes, adds incidents and files to them, and takes in scanned papers that belong
 * to no note yet. findNote returns the stored note itself, so pushing to its lists is all it takes
 * to save. A note is identified by company, restaurant and number together.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { select } from '../../api/select.ts';
import { uploadedFiles } from '../../api/uploaded-files.ts';
import type { AlbaranCompra } from '../../data/delivery-notes.ts';

const NOTES = '/ElementoGestion/AlbaranCompras';
const NOTE_KEY = '/:empresa{[0-9]+}/:restaurante{[0-9]+}/:numalb{[0-9]+}';

const HEADER = 'empresa,restaurante,almacen,numalb,numped,proveedor,numalb_prov,fecha_albaran';

/** What providers have delivered, what was wrong with it, and the papers that came with it. */
export const deliveryNotes: Family = (api, data) => {
  const findNote = ({
    empresa,
    restaurante,
    numalb,
  }: Pick<AlbaranCompra, 'empresa' | 'restaurante' | 'numalb'>) =>
    data.deliveryNotes.find(
      (note) => note.empresa === empresa && note.restaurante === restaurante && note.numalb === numalb,
    ) ?? refuse(404, `No existe el albarán ${numalb}`);

  // HEADER is a default: it stands before the query, whose own atributos_devolver replaces it.
  api.get(`${NOTES}/all`, (c) =>
    c.json(select(data.deliveryNotes, { atributos_devolver: HEADER, ...c.get('query') })),
  );

  api.post(`${NOTES}/Incidencia${NOTE_KEY}`, (c) => {
    const note = findNote(c.req.param());
    const incident = c.get('body') as Record<string, unknown>;
    if (!data.purchaseIncidents.some(({ codigo }) => codigo === incident.codigo)) {
      refuse(400, 'La incidencia no existe');
    }
    note.incidencias.push(incident);
    return c.json({ ok: true });
  });

  api.post(`${NOTES}/Documento/files${NOTE_KEY}`, async (c) => {
    // Looked up before the upload is read, so an unknown note is refused without handling its
    // files.
    const note = findNote(c.req.param());
    note.documentos.push(...(await uploadedFiles(c.req)));
    return c.json({ ok: true });
  });

  api.post('/plugins/ocr/Purchase/:clase{delivery-note|invoice}/upload/:restaurante{[0-9]+}', async (c) => {
    const { clase, restaurante } = c.req.param();
    const files = await uploadedFiles(c.req);
    // Passes image/png and application/pdf, but not text/plain. Of three files with one such text,
    // the reply counts 3, 2 and 1, and the text is not kept.
    const readable = files.filter(({ tipo }) => /^image\/|\/pdf$/.test(tipo));
    data.scannedDocuments.push(...readable.map((file) => ({ ...file, clase, restaurante })));
    return c.json({
      qty_documents: files.length,
      qty_documents_success: readable.length,
      qty_documents_fail: files.length - readable.length,
    });
  });
};
