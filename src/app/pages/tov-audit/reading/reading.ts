import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { codeOf, phaseOf } from '../record/record';
import { Rules } from '../record/rules';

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
