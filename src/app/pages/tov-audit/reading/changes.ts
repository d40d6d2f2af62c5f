import { isSame } from '../../../domain/json';
import { Registro } from '../../../models/registro';
import { checkValor } from '../record/marks';
import { codeOf } from '../record/record';
import { lecturaOf, Reading } from './reading';

/** What people give to a record, and what its group does to it. All else follows from it, or is the server's. */
const GIVEN = [
  'valor',
  'color',
  'okChecked',
  'koChecked',
  'observaciones',
  'accion_correctora_aplicar',
  'articulo_seleccionado',
  'idArticulo',
  'idArticulo_muestreo',
  'campo_descripcion_libre',
  'clase_agrupacion_show_hide',
  'hora_especifica_registro',
] as const satisfies readonly (keyof Registro)[];

const given = (record: Registro): Partial<Registro> =>
  Object.fromEntries(GIVEN.map((key) => [key, record[key]]));

/** An emptied field is as empty as one that nobody has touched, and a number the same as its text. */
const comparable = (record: Registro): Partial<Registro> => ({
  ...given(record),
  valor: String(record.valor ?? ''),
  hora_especifica_registro: record.hora_especifica_registro ?? '',
});

/** The records that somebody has changed since the reading was opened or saved, each with all that people gave to it. */
export function changesOf(opened: Reading, now: Reading): readonly Registro[] {
  const before = new Map(opened.records.map((record) => [codeOf(record), record]));
  return now.records.flatMap((record) => {
    const was = before.get(codeOf(record));
    if (!was || was === record || isSame(comparable(was), comparable(record))) return [];
    const { codigo, _isRegModified } = record;
    return [{ codigo, _isRegModified, cumplimentado: was.cumplimentado, ...given(record) }];
  });
}

/**
 * The same reading, opened anew, with changes that were kept. It is the very same when there is nothing to put in: records
 * that are gone, or that somebody has completed since, stay as the server has them.
 */
export function withChanges(opened: Reading, changes: readonly Registro[]): Reading {
  const { rules, records } = opened;
  const kept = new Map(changes.map((change) => [codeOf(change), change]));
  const changeOf = (record: Registro) => {
    const change = kept.get(codeOf(record));
    return record.cumplimentado === 'S' && change?.cumplimentado !== 'S' ? undefined : change;
  };
  const changed = records.filter(changeOf);
  if (!changed.length) return opened;

  const inPhase = new Set(lecturaOf(opened));
  return {
    ...opened,
    records: records.map((record) => {
      const change = changeOf(record);
      if (!change) return record;
      const { _isRegModified } = change;
      return checkValor(rules, { ...record, ...given(change), _isRegModified });
    }),
    // Only a record of the phase on the screen can give something to those of another one.
    received: new Set([...opened.received, ...changed.filter((record) => !inPhase.has(record)).map(codeOf)]),
  };
}
