import { Capitulo } from '../../../../models/capitulo';
import { Registro } from '../../../../models/registro';
import { openReading } from '../opening';
import { findRecord, Reading } from '../reading';

const ACTIONS = [
  { codigo: 1, accion: 'Bajar el termostato' },
  { codigo: 2, accion: 'Tirar el género' },
  { codigo: 3, accion: 'Limpiar otra vez' },
];

/** A checklist with an open record for each of the given ones, numbered from 1, unless the task says otherwise. */
export const open = (
  task: Partial<Capitulo>,
  records: readonly Partial<Registro>[],
  showOthers = false,
): Reading =>
  openReading(
    {
      ...{ empresa: '1', restaurante: '1', codigo: '201', fecha: '2027-01-02', idRepeticion: 0 },
      ...{ nombre: 'Limpieza', formato: '10', obligar_accion_correctora_en_incorrectos: 'N' },
      lectura: records.map((record, at) => ({
        ...{ codigo: at + 1, elemento_situacion: 'A', correcto: '', cumplimentado: 'N' },
        ...{ valor: '', valor_minimo: '0.00', valor_maximo: '4.00', observaciones: '', imagenes: '[]' },
        ...{ acciones_correctoras: '[]', pedir_articulo_muestreo: 'N' },
        ...record,
      })),
      ...task,
    },
    ACTIONS,
    showOthers,
  );

export function recordOf(reading: Reading, code: number): Registro {
  const record = findRecord(reading, code);
  if (!record) throw new Error(`no record ${code}`);
  return record;
}

/** What was found of each record: "S", "N", or "" for nothing yet. */
export const marksOf = ({ records }: Reading): string[] =>
  records.map(({ okChecked, koChecked }) => (okChecked ? 'S' : koChecked ? 'N' : ''));
