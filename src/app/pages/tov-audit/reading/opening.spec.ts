/*
 * Checks how a reading starts: which marks its records get and whether they count as complete,
 * which formats are refused, which phase comes first, and what a look back at an earlier day
 * shows. The first three tables go through open, while lookBack is called directly with a whole
 * task. Expected codes are places in the list, counted from 1.
 */
import { expect, it } from 'vitest';

import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { lookBack } from './opening';
import { lecturaOf } from './reading';
import { marksOf, open, recordOf } from './testing/open';

const VALUES = { formato: 5 };

// found is the mark after opening, taken from the server's correcto (1 becomes 'S', 0 becomes 'N')
// or else from valor_defecto. A mark from valor_defecto leaves cumplimentado at 'N', and formato 5
// ignores it. Under rule 'A' the action '0' counts as none, so a complete record turns to 'N'.
it.each<[string, Partial<Capitulo>, Partial<Registro>, found: string, cumplimentado: string]>([
  ['one that nobody has touched', {}, {}, '', 'N'],
  ['one without any answer of the server', {}, { correcto: undefined, cumplimentado: undefined }, '', 'N'],
  ['what was complete', {}, { correcto: 'S', cumplimentado: 'S' }, 'S', 'S'],
  ['the same with numbers', {}, { correcto: 1, cumplimentado: 'S' }, 'S', 'S'],
  ['what was incorrect', VALUES, { correcto: 0, cumplimentado: 'S', valor: 9 }, 'N', 'S'],
  ['what the task takes for correct', { valor_defecto: 'S' }, {}, 'S', 'N'],
  ['what the task takes for incorrect', { valor_defecto: 'N' }, {}, 'N', 'N'],
  ['a value, which the task takes for nothing', { ...VALUES, valor_defecto: 'S' }, {}, '', 'N'],
  [
    'what was complete and lacks something now',
    { obligar_accion_correctora_en_incorrectos: 'A' },
    { correcto: 'N', cumplimentado: 'S', accion_correctora: '0' },
    'N',
    'N',
  ],
])('opens %s', (_, task, record, found, cumplimentado) => {
  const reading = open(task, [record]);
  expect(marksOf(reading)).toEqual([found]);
  expect(recordOf(reading, 1)).toMatchObject({ correcto: found, cumplimentado });
});

it.each<[string, Partial<Capitulo>, Partial<Registro>[]]>([
  ['La tarea Limpieza no tiene un formato definido ', { formato: '11' }, []],
  ['La tarea Limpieza no tiene un formato definido ', { formato: null }, [{}]],
  [
    'el registro con código 2 no tiene un formato válido',
    { formato: 50 },
    [{ formato: 5 }, { formato: '3' }],
  ],
])('refuses a format that nobody knows: %s', (message, task, records) => {
  // toThrow looks for this text anywhere in the message, so the record case can leave out the
  // beginning.
  expect(() => open(task, records)).toThrow(message);
});

const PHASES: Partial<Registro>[] = [{ numero_fase: '1' }, { numero_fase: 2 }, { numero_fase: 2 }];
const DONE = { correcto: 'S', cumplimentado: 'S' };
const head = { agrupacion_es_primer_registro: 'S', muestreo_numero_agrupacion: 7 };
const member = { agrupacion_es_primer_registro: 'N', muestreo_numero_agrupacion: '7' };

// With no open phase left, every record is shown. In the last case record 2 is unfinished, but the
// first of its group 7 was found correct in phase 1, so that phase counts as done and 3 and 4 are
// shown; this needs a task whose groups are driven by their first record.
it.each<[string, Partial<Registro>[], codes: number[], task?: Partial<Capitulo>]>([
  ['all records of a task without phases', [{}, { numero_fase: 0 }, { numero_fase: null }], [1, 2, 3]],
  ['the first phase', PHASES, [1]],
  ['the one that is open', [{ ...PHASES[0], ...DONE }, ...PHASES.slice(1)], [2, 3]],
  ['all that was filled in', PHASES.map((record) => ({ ...record, ...DONE })), [1, 2, 3]],
  ['what belongs to no phase first', [{}, ...PHASES], [1]],
  [
    'no phase for what isn’t on the screen',
    [{ ...PHASES[0], elemento_situacion: '' }, ...PHASES.slice(1)],
    [2, 3],
  ],
  [
    'no phase for those of a group whose first was found correct',
    [{ ...PHASES[0], ...head, ...DONE }, { ...PHASES[0], ...member }, ...PHASES.slice(1)],
    [3, 4],
    { agrupacion_tipo_funcionamiento: 'I' },
  ],
])('shows %s', (_, records, codes, task = {}) => {
  expect(lecturaOf(open(task, records)).map(({ codigo }) => codigo)).toEqual(codes);
});

const TASK: Capitulo = {
  ...{ empresa: '1', restaurante: '1', codigo: '201', fecha: '2027-01-02', idRepeticion: 0 },
  ...{ formato: 10, obligar_accion_correctora_en_incorrectos: 'A' },
};
/**
 * lookBack hands no list of actions to the rules, so a remedy's name can come only from the
 * record.
 */
const REMEDIES = [{ codigo: 3, accion_desc: 'Limpiar otra vez' }];

// An action without a name takes its code for one, as '9' does; '0' is no action, which under rule
// 'A' is an incident.
it.each<[string, Partial<Capitulo>, Registro, expected: Partial<Registro>]>([
  [
    'no mark that only the task would have made',
    { valor_defecto: 'S' },
    { codigo: 1, correcto: '' },
    { okChecked: false, koChecked: false, tiene_incidencia: false },
  ],
  [
    'the remedy that it came with',
    {},
    { codigo: 1, correcto: 0, accion_correctora: '3', acciones_correctoras_data: REMEDIES },
    { koChecked: true, accion_correctora_aplicar: REMEDIES[0], tiene_incidencia: false },
  ],
  [
    'a remedy without its name',
    {},
    { codigo: 1, correcto: 'N', accion_correctora: '9' },
    { accion_correctora_aplicar: { codigo: '9', accion_desc: '9' }, tiene_incidencia: false },
  ],
  [
    'that nothing was done about it',
    {},
    { codigo: 1, correcto: 'N', accion_correctora: '0', acciones_correctoras_data: REMEDIES },
    { tiene_incidencia: true },
  ],
  [
    'a record beside one of a format that nobody knows',
    { formato: 50 },
    { codigo: 1, formato: 10, correcto: 1 },
    { okChecked: true },
  ],
])('a look back shows %s', (_, task, record, expected) => {
  // Under formato 50 openReading would refuse the second record; a look back must not throw.
  const reading = lookBack({ ...TASK, ...task, lectura: [record, { codigo: 2, formato: 3 }] });
  expect(recordOf(reading, 1)).toMatchObject(expected);
});
