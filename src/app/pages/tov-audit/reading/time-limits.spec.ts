/*
 * Runs timed samples through the steps that the form takes and checks the reason and mark that
 * `judgeTimes` leaves on each. Steps run in order, and the times are judged after each one,
 * because `judgeTimes` compares the reading before a step with the one after it. The later cases
 * follow the result further: into `checkReading`, which holds a save up, and through `changesOf`
 * and `withChanges`, which take it to the device and back.
 */
import { expect, it } from 'vitest';

import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { Words } from '../../../models/texts';
import { changesOf, withChanges } from './changes';
import { setTime, takeValue } from './filling-in';
import { Reading } from './reading';
import { checkReading } from './saving';
import { marksOf, open, recordOf } from './testing/open';
import { judgeTimes } from './time-limits';

/**
 * Words with parameters become JSON text, so key order and number types count when a reason is
 * compared.
 */
const say = (words: Words) => (Array.isArray(words) ? JSON.stringify(words) : String(words));

/** One step after the other, each with what follows from it, as the form takes them. */
const fill = (reading: Reading, ...steps: ((reading: Reading) => Reading)[]) =>
  steps.reduce((now, step) => judgeTimes(now, step(now), say), reading);
/**
 * A day may precede the time: "03 10:00:00" becomes 2027-01-03T10:00:00, while "10:30:00" falls on
 * the 2nd. An empty time stays empty, which clears it.
 */
const at = (code: number, time: string) => (reading: Reading) =>
  setTime(reading, code, time && `2027-01-${time.includes(' ') ? time.replace(' ', 'T') : `02T${time}`}`);
const measure = (code: number, value: number | null) => (reading: Reading) => takeValue(reading, code, value);

const TIMED = { formato: 17, pedir_hora_registros: 'S', titulo_hora: 'Hora', tiempo_max_entra_fases: '30' };
/**
 * With "N" no article is missing, and the value 3 lies within the limits 0 to 4 of `open`, so a
 * sample measured at 3 can only be marked incorrect for its time.
 */
const SAMPLE = { muestreo_numero_agrupacion: '1', muestreo_obligatorio: 'N' };
const samples = (task: Partial<Capitulo> = {}, records: Partial<Registro>[] = [SAMPLE, SAMPLE]) =>
  open({ ...TIMED, ...task }, records);
const reasonOf = (reading: Reading, code: number) => recordOf(reading, code).error_msg_hora ?? '';

/**
 * The limit is given as the text "30" but has to arrive here as a number.
 */
const exceeded = (difference: string) =>
  say(['E:TASK_ERROR_TIME_EXCEEDED', { tiempo_max_entra_fases: 30, desc_difference: difference }]);

// The limit itself still passes: 1800 seconds are fine, 1801 are 30.02 min. From 24 hours on the
// difference is told in days. A limit of zero or without a number is a reason of its own, but only
// once there is a time to judge.
it.each<[time: string, reason: string, maximum?: string]>([
  ['10:30:00', ''],
  ['10:30:01', exceeded('30.02 min.')],
  ['09:59:59', 'E:TASK_ERROR_TIME_BEFORE'],
  ['12:30:00', exceeded('2.50 h.')],
  ['03 10:00:00', exceeded('1.00 d.')],
  ['05 10:00:00', exceeded('3.00 d.')],
  ['10:00:45', 'E:TASK_ERROR_MAX_TIME_NOT_SET', '0'],
  ['10:00:45', 'E:TASK_ERROR_MAX_TIME_NOT_SET', 'media hora'],
  ['', '', '0'],
])('thirty minutes after the sample of 10:00 one of %s says "%s"', (time, reason, maximum = '30') => {
  const opened = samples({ tiempo_max_entra_fases: maximum });
  const filled = fill(opened, measure(1, 3), at(1, '10:00:00'), measure(2, 3), at(2, time));
  expect(reasonOf(filled, 2)).toBe(reason);
  // A late sample still needs an action or a comment, and one without a time needs that time, so
  // both have an incident.
  expect(recordOf(filled, 2)).toMatchObject({ koChecked: !!reason, tiene_incidencia: !!reason || !time });
});

it('what comes first in its group decides about the others, whenever it is done', () => {
  // While the first sample is open, the second gets a reason but keeps its mark.
  const second = fill(samples(), measure(2, 3), at(2, '10:20:00'));
  expect(reasonOf(second, 2)).toBe('No se ha cumplimentado el registro anterior');
  expect(marksOf(second)).toEqual(['', 'S']);
  const first = fill(second, measure(1, 3));
  expect(reasonOf(first, 2)).toBe('No se ha indicado la hora al registro anterior');
  expect(marksOf(fill(first, at(1, '10:00:00')))).toEqual(['S', 'S']);
  // From 09:00 to 10:20 are 80 minutes, or 1.33 h.: changing the first sample alone turns the
  // second incorrect, and 10:10 turns it back.
  const early = fill(first, at(1, '09:00:00'));
  expect(reasonOf(early, 2)).toBe(exceeded('1.33 h.'));
  expect(marksOf(early)).toEqual(['S', 'N']);
  expect(marksOf(fill(early, at(1, '10:10:00')))).toEqual(['S', 'S']);
  expect(recordOf(fill(early, at(2, '')), 2)).toMatchObject({ error_msg_hora: '', okChecked: true });
});

it('only samples that can be seen are held against each other', () => {
  const mixed = samples({ formato: 50 }, [
    { ...SAMPLE, formato: '10', hora_especifica_registro: '2027-01-02T20:00:00' },
    { ...SAMPLE, formato: '17', elemento_situacion: '' },
    { ...SAMPLE, formato: '17', codigo: 12 },
    { ...SAMPLE, formato: '17', codigo: 9 },
    { ...SAMPLE, formato: '17', muestreo_numero_agrupacion: '2' },
  ]);
  // Codes compare as numbers: 9 comes before 12, though it is listed later and would sort after it
  // as text. Sample 5 is alone in its group, so nothing is held against it.
  const filled = fill(mixed, measure(9, 3), at(9, '10:00:00'), at(12, '11:00:00'), at(5, '08:00:00'));
  expect([1, 9, 12, 5].map((code) => reasonOf(filled, code))).toEqual(['', '', exceeded('1.00 h.'), '']);
});

it('a sample that was measured needs its time, and nothing else does', () => {
  const lacking = (reading: Reading) => {
    const found = checkReading(reading, false);
    return 'problem' in found ? [found.problem.codigo, found.problem.message] : [];
  };
  expect(lacking(fill(samples(), measure(1, 3)))).toEqual([1, 'MANDATORY_TO_SET_RECORD_DATETIME']);
  expect(lacking(fill(samples(), measure(1, 3), at(1, '10:00:00')))).toEqual([]);
  // It does get a reason, as the first sample is open, but a sample that nobody judged lacks
  // nothing.
  expect(lacking(fill(samples(), at(2, '10:00:00')))).toEqual([]); // taken too early, or tapped by mistake
  expect(lacking(fill(samples({ formato: 5 }), measure(1, 3)))).toEqual([]);
  const zeros = { ...SAMPLE, valor: 3, correcto: 'S', hora_especifica_registro: '0000-00-00 00:00:00' };
  expect(lacking(samples({}, [zeros]))).toEqual([1, 'MANDATORY_TO_SET_RECORD_DATETIME']);
});

it('times are kept on the device, and are as right or wrong when it is opened again', () => {
  const opened = samples();
  const filled = fill(opened, measure(1, 3), at(1, '10:00:00'), measure(2, 3), at(2, '11:00:00'));
  const kept = JSON.parse(JSON.stringify(changesOf(opened, filled))) as Registro[];
  // Going through `fill` judges the times again after the kept records are put back.
  const resumed = fill(opened, (reading) => withChanges(reading, kept));
  expect(resumed.records).toEqual(filled.records);
  // Values and times are taken back one by one; the reasons and marks they caused must not remain
  // as changes.
  expect(
    changesOf(opened, fill(filled, ...[1, 2].flatMap((code) => [measure(code, null), at(code, '')]))),
  ).toEqual([]);
});
