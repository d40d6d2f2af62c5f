/*
 * Photos are added to and deleted from a record of a reading, and a thermometer is read by its
 * device number. A photo lives in two places under one path: its content in data.recordPhotos and
 * the path in the record's imagenes, so both photo routes change the two together. findRecord
 * gives them the record and the folder that starts each new path.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { pictureType, uploadedFiles } from '../../api/uploaded-files.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { findReading, GESTION } from './lookup.ts';

const RECORD = ':empresa/:restaurante/:capitulo/:fecha/:codigo/:idRepeticion?';
type RecordKey = Record<'empresa' | 'restaurante' | 'capitulo' | 'fecha' | 'codigo', string> & {
  idRepeticion?: string;
};

/** The photos of a record, and the thermometers that read its value. */
export const auditRecordFiles: Family = (api, data) => {
  api.post(`${GESTION}/CapituloLectura/Registro/files/${RECORD}`, async (c) => {
    const { record, folder } = findRecord(data, c.req.param());
    const files = await uploadedFiles(c.req, true); // somebody only looked at them
    const photos = files.map(({ nombre, contenido }) => {
      const tipo = pictureType(contenido) ?? refuse(400, `El fichero «${nombre}» no es una imagen`);
      // Only what follows the last slash or backslash is kept: '../../filtro 1.jpg' becomes
      // 'filtro 1.jpg' and stays in the record's folder.
      return { nombre: nombre.split(/[/\\]/).at(-1) ?? '', tipo, contenido };
    });
    // Storing starts once all files have passed as pictures, so one bad file leaves nothing
    // behind.
    for (const photo of photos) data.recordPhotos.set(folder + photo.nombre, photo);
    const added = photos.map(({ nombre }) => folder + nombre);
    // A name sent again replaces the content above, and the Set keeps its path from being listed
    // twice.
    record.imagenes = [...new Set([...photosOf(record.imagenes), ...added])];
    return c.json(record.imagenes);
  });

  api.put(`${GESTION}/CapituloLectura/Registro/files/${RECORD}`, (c) => {
    const { record } = findRecord(data, c.req.param());
    const { filename } = c.get('body') as { filename: string };
    const photos = photosOf(record.imagenes);
    // The search covers this record's own paths, so a photo of the same name elsewhere stays. An
    // unknown name changes nothing.
    const deleted = photos.find((path) => path.split('/').at(-1) === filename);
    if (deleted) data.recordPhotos.delete(deleted);
    record.imagenes = photos.filter((path) => path !== deleted);
    return c.json(record.imagenes);
  });

  api.get(`${GESTION}/ElementoFisico/realiza-lectura/:device`, (c) => {
    const device = c.req.param('device');
    const value = data.thermometers[device] ?? refuse(503, `El dispositivo ${device} no responde`);
    return c.json({ valor_lectura_dispositivo: value });
  });
};

const photosOf = (imagenes: string | string[]): string[] =>
  typeof imagenes === 'string' ? (JSON.parse(imagenes || '[]') as string[]) : imagenes;

function findRecord(data: RestaurantGroup, key: RecordKey) {
  const { empresa, restaurante, capitulo, fecha, codigo, idRepeticion = '0' } = key;
  const reading = findReading(data, { empresa, restaurante, codigo: capitulo, fecha, idRepeticion });
  const record = reading.lectura.find((one) => one.codigo === codigo) ?? refuseMissing('Registro');
  // The date comes from the reading, not from the address, so both ways of writing it lead to one
  // folder.
  const path = [empresa, restaurante, capitulo, reading.fecha, codigo, reading.idRepeticion].join('/');
  return { record, folder: `/imgs/registros_lectura/${path}/` };
}
