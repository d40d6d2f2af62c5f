import { isOnScreen } from '../../../domain/audit/audit-record';
import { Registro } from '../../../models/registro';
import { lacksOf } from '../record/incidents';
import { groupNumber, isHead, isMember, phaseOf } from '../record/record';
import { drivesGroups, foundOf, Rules } from '../record/rules';

const registrosConFases = (records: readonly Registro[]): boolean =>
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
  const isSpared = (record: Registro) => isMember(record) && spared.has(groupInPhase(record));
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
      isHead(record) && groupNumber(record) !== 0 && record.cumplimentado === 'S' && foundOf(record) === 'S',
  );
  return new Set(heads.map(groupInPhase));
}

const groupInPhase = (record: Registro): string => `${phaseOf(record)}/${groupNumber(record)}`;
