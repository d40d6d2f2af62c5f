import { isOnScreen } from '../../../domain/audit-record';
import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { lacksOf } from './incidents';
import { drivesGroups, foundOf, Rules } from './rules';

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

/** 0 for none. */
export const groupNumber = ({ muestreo_numero_agrupacion }: Registro): number =>
  Math.trunc(Number(muestreo_numero_agrupacion)) || 0;

export const registrosConFases = (records: readonly Registro[]): boolean =>
  records.some((record) => phaseOf(record) > 0);

/**
 * The first phase that isn't complete; none when all are, or there are none. Of those that were saved without a connection
 * a photo may be missing: people go on all the same.
 */
export function getPrimeraFaseSinCumplimentar(
  rules: Rules,
  records: readonly Registro[],
  savedOffline: readonly number[] = [],
): number | undefined {
  if (!registrosConFases(records)) return undefined;
  const spared = sparedGroups(rules, records);
  const isSpared = (record: Registro) =>
    record.agrupacion_es_primer_registro === 'N' && spared.has(groupInPhase(record));
  const open = records.filter(
    (record) =>
      isOnScreen(record) &&
      record.cumplimentado !== 'S' &&
      !isSpared(record) &&
      !(savedOffline.includes(phaseOf(record)) && lacksOf(rules, record).join() === 'photo'),
  );
  const phases = open.map(phaseOf).filter((phase) => !Number.isNaN(phase));
  return phases.length ? Math.min(...phases) : undefined;
}

/** Their first record was found correct: the others needn't be filled in. The server doesn't know that they were hidden. */
function sparedGroups(rules: Rules, records: readonly Registro[]): ReadonlySet<string> {
  if (!drivesGroups(rules)) return new Set();
  const heads = records.filter(
    (record) =>
      record.agrupacion_es_primer_registro === 'S' &&
      groupNumber(record) !== 0 &&
      record.cumplimentado === 'S' &&
      foundOf(record) === 'S',
  );
  return new Set(heads.map(groupInPhase));
}

const groupInPhase = (record: Registro): string => `${phaseOf(record)}/${groupNumber(record)}`;

/** The records that are being filled in and saved together. */
export const lecturaOf = ({ records, phase }: Reading): readonly Registro[] =>
  phase === undefined ? records : records.filter((record) => phaseOf(record) === phase);
