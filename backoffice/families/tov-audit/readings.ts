/*
 * Three routes lock a reading, note when it was begun and store what was filled in. Each finds the
 * reading by its address and passes refuseWhileHeld before it writes, so a device refused there
 * changes nothing. The lock lives in the reading itself, as bloqueado and the two owner fields;
 * the first route sets or clears it, and a save clears it on request. Saved records are merged
 * into those of the reading, in place and one by one.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { Capitulo, Registro } from '../../data/audit-records.ts';
import { moment } from '../../data/dates.ts';
import { findReading, GESTION, refuseWhileHeld } from './lookup.ts';

interface Lock {
  block: boolean;
  client_id_bloqueo: string;
  app_device_token_bloqueo: string;
}

type SentRecord = Partial<Registro> & { accion_correctora_aplicar?: { codigo: string } | null };
type SentChapter = Partial<Omit<Capitulo, 'lectura' | 'empleado'>> & {
  lectura: SentRecord[];
  registros_muestreo_adicionales_grabar?: SentRecord[];
  empleado?: string | number;
};

/** What a person fills in: everything else of a record is the server's own. */
const FILLED_IN = [
  'valor',
  'color',
  'correcto',
  'cumplimentado',
  'cerrado',
  'observaciones',
  'accion_correctora',
  'accion_correctora_definitiva',
  'articulo_seleccionado',
  'idArticulo',
  'idArticulo_muestreo',
  'campo_descripcion_libre',
  'hora_especifica_registro',
  'hora_especifica_motivo_error',
  'error_msg_hora',
  'registro_error_hora_especifica',
] satisfies (keyof Registro)[];

const READING = ':empresa/:restaurante/:codigo/:fecha{[0-9]+-[0-9-]+}/:idRepeticion';
/** Here alone the day has no dashes. */
const SAVED = ':empresa/:restaurante/:codigo/:fecha{[0-9]+}/:idRepeticion';

/** A reading from its beginning to its end, on one device at a time. */
export const auditReadings: Family = (api, data) => {
  api.put(`${GESTION}/CapituloLectura/offline/${READING}`, (c) => {
    const chapter = findReading(data, c.req.param());
    const { block, client_id_bloqueo, app_device_token_bloqueo } = c.get('body') as Lock;
    // The holder itself passes, so locking again renews the time, while another device can neither
    // take the lock nor undo it.
    refuseWhileHeld(chapter, app_device_token_bloqueo, client_id_bloqueo);
    const owner = block ? { client_id_bloqueo, app_device_token_bloqueo } : NOBODY;
    Object.assign(chapter, owner, {
      bloqueado: block ? 'S' : 'N',
      fecha_hora_bloqueo: block ? moment() : '',
    });
    return c.json(chapter);
  });

  api.put(`${GESTION}/CapituloLectura/${READING}`, (c) => {
    const chapter = findReading(data, c.req.param());
    // No client number is given here, so the token alone decides; a missing header counts as ''.
    refuseWhileHeld(chapter, c.req.header('Device-Token'));
    const { fecha_inicio_cumplimentacion: start } = c.get('body') as Partial<Capitulo>;
    if (start) chapter.fecha_inicio_cumplimentacion = start;
    return c.json({ ok: true });
  });

  api.post(`${GESTION}/CapituloLectura/save-task/${SAVED}`, (c) => {
    const chapter = findReading(data, c.req.param());
    const sent = c.get('body') as SentChapter;
    refuseWhileHeld(chapter, c.req.header('Device-Token'), sent.client_id_bloqueo);
    if (!Array.isArray(sent.lectura)) refuse(400, 'La tarea ha llegado sin sus registros: envíela otra vez');

    // A record may be in both lists: that of the screen is the newer one.
    const records = [...(sent.registros_muestreo_adicionales_grabar ?? []), ...sent.lectura];
    // Every record is tried before the errors are gathered, so one refusal does not stop the rest,
    // and the answer is still a success. Equal messages are told once.
    const errors = new Set(records.map((record) => store(chapter, record)).filter((error) => error !== ''));
    chapter.empleado = String(sent.empleado ?? 0);
    // Only an explicit 'N' gives the reading back, even if some records were refused; otherwise
    // the lock stays.
    if (sent.bloqueado === 'N') Object.assign(chapter, NOBODY, { bloqueado: 'N', fecha_hora_bloqueo: '' });
    return c.json(errors.size ? { Errores: [...errors] } : {});
  });
};

const NOBODY = { client_id_bloqueo: '', app_device_token_bloqueo: '' };

/** Answers why a record stays as it was, or nothing. */
function store({ lectura, tipo_valor_toma_valor }: Capitulo, sent: SentRecord): string {
  const record = lectura.find(({ codigo }) => codigo === String(sent.codigo));
  if (!record) return `El registro ${sent.codigo} ya no existe`;
  // With a type other than 'A', 3500 is refused and 999.9 is stored. A value that is absent or no
  // number gives NaN, which passes.
  if (tipo_valor_toma_valor !== 'A' && Math.abs(Number(sent.valor)) >= 1000) {
    return `El valor ${sent.valor} de «${record.elemento}» no es posible`;
  }
  for (const key of FILLED_IN) if (key in sent) Object.assign(record, { [key]: sent[key] });
  // This must follow the loop, which may have copied accion_correctora: '0' sent together with an
  // action to apply of codigo '2' ends as '2'.
  record.accion_correctora = String(sent.accion_correctora_aplicar?.codigo ?? record.accion_correctora);
  record.cumplimentado = sent.cumplimentado === 'S' ? 'S' : 'N';
  record.fecha_cumplimentado = record.cumplimentado === 'S' ? moment() : '';
  return '';
}
