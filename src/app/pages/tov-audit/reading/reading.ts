import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { Rules } from './rules';

/** A task that is being filled in. Each step gives a new one, and leaves the one before it as it was. */
export interface Reading {
  readonly task: Capitulo;
  readonly rules: Rules;
  /** Of every phase, as they stand. */
  readonly records: readonly Registro[];
  /** The phase that is being filled in. None when the task has no phases, or none is left: every record counts then. */
  readonly phase?: number;
  /** The codes of records that received something from another one since the last save. */
  readonly received: ReadonlySet<string>;
  /** The code of the record whose value was typed and is still to be judged. */
  readonly typed?: string;
}

export const codeOf = ({ codigo }: Registro): string => String(codigo);

export const phaseOf = ({ numero_fase }: Registro): number => Number(numero_fase || 0);

/** The first of its group, on which the others depend. */
export const isHead = ({ agrupacion_es_primer_registro }: Registro): boolean =>
  agrupacion_es_primer_registro === 'S';
export const isMember = ({ agrupacion_es_primer_registro }: Registro): boolean =>
  agrupacion_es_primer_registro === 'N';

/** 0 for none. */
export const groupNumber = ({ muestreo_numero_agrupacion }: Registro): number =>
  Math.trunc(Number(muestreo_numero_agrupacion)) || 0;

/** It was found correct or incorrect, by people or by its value. */
export const isJudged = ({ okChecked, koChecked }: Registro): boolean => !!okChecked || !!koChecked;

/** The records that are being filled in and saved together. */
export const lecturaOf = ({ records, phase }: Reading): readonly Registro[] =>
  phase === undefined ? records : records.filter((record) => phaseOf(record) === phase);

export const cant_correctos = (reading: Reading): number =>
  lecturaOf(reading).filter(({ okChecked }) => okChecked).length;

export function withRecord(reading: Reading, code: Numeric, change: (record: Registro) => Registro): Reading {
  const records = reading.records.map((record) =>
    codeOf(record) === String(code) ? change(record) : record,
  );
  return { ...reading, records };
}

export const findRecord = (reading: Reading, code: Numeric) =>
  reading.records.find((record) => codeOf(record) === String(code));
