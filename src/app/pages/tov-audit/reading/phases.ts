import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { isOnScreen, Rules } from './rules';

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

const phaseOf = ({ numero_fase }: Registro): number => Number(numero_fase || 0);

export const registrosConFases = (records: readonly Registro[]): boolean =>
  records.some((record) => phaseOf(record) > 0);

/** The first phase that isn't complete; none when all are, or there are none. */
export function getPrimeraFaseSinCumplimentar(records: readonly Registro[]): number | undefined {
  if (!registrosConFases(records)) return undefined;
  const open = records.filter((record) => isOnScreen(record) && record.cumplimentado !== 'S').map(phaseOf);
  const phases = open.filter((phase) => !Number.isNaN(phase));
  return phases.length ? Math.min(...phases) : undefined;
}

/** The records that are being filled in and saved together. */
export const lecturaOf = ({ records, phase }: Reading): readonly Registro[] =>
  phase === undefined ? records : records.filter((record) => phaseOf(record) === phase);
