/*
 * Follows a reading through a save: checkReading either names a problem or gives the checked
 * reading, bodyOf makes from it what is sent, and nextPhase gives the reading to go on with, or
 * undefined when none is left. The order matters, as the last two are fed the checked reading and
 * not the one that was filled in. problemOf serves the cases about refusals, saved those that must
 * pass.
 */
import { expect, it } from 'vitest';

import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { mark, settle, takeValue, typeValue } from './filling-in';
import { openReading } from './opening';
import { lecturaOf, Reading } from './reading';
import { bodyOf, checkReading, nextPhase } from './saving';
import { open, recordOf } from './testing/open';

const problemOf = (reading: Reading, isOffline = false): string | undefined => {
  const found = checkReading(reading, isOffline);
  return 'problem' in found ? found.problem.message : undefined;
};

/**
 * Throws the problem's message, so a save that is refused unexpectedly fails the test with its
 * reason.
 */
function saved(reading: Reading, isOffline = false) {
  const found = checkReading(reading, isOffline);
  if ('problem' in found) throw new Error(found.problem.message);
  return found;
}

const COMMENT = { observaciones: 'Puerta abierta' };
const PHOTO = { obligatorio_fotografia: 'S' };
const [ACTION, ACTION_OR_COMMENT] = ['SET_ONLY_CORRECTIVE_ACTION', 'SET_ALL_CORRECTIVE_ACTION'];

// Without a third column the save must pass. 'N' asks for nothing, 'S' takes an action or a
// comment, 'A' takes only an action, and a task without a rule is expected to act like 'S'. A
// missing photo is named before anything else.
it.each<[rule: string | undefined, record: Partial<Registro>, problem?: string]>([
  ['N', PHOTO],
  ['S', {}, ACTION_OR_COMMENT],
  ['S', { observaciones: undefined }, ACTION_OR_COMMENT],
  ['S', COMMENT],
  ['S', { ...PHOTO, ...COMMENT }, 'SET_REQUIRED_PHOTO'],
  ['S', { ...PHOTO, ...COMMENT, imagenes: [] }, 'SET_REQUIRED_PHOTO'],
  ['S', { ...PHOTO, ...COMMENT, imagenes: undefined }, 'SET_REQUIRED_PHOTO'],
  ['S', { ...PHOTO, ...COMMENT, imagenes: ['/imgs/1.jpg'] }],
  ['A', {}, ACTION],
  ['A', COMMENT, ACTION],
  ['A', { accion_correctora: '' }, ACTION],
  ['A', { accion_correctora: 5 }],
  [undefined, {}, ACTION_OR_COMMENT],
  [undefined, COMMENT],
])('under the rule %j an incorrect record with %j needs %s', (rule, record, problem) => {
  const opened = open({ obligar_accion_correctora_en_incorrectos: rule }, [record, record]);
  expect(problemOf(opened)).toBeUndefined();
  const marked = mark(opened, 2, 'koChecked', true);
  expect(problemOf(marked)).toBe(problem);
  // The incident is known as soon as the mark is made, and has to agree with what the save says.
  expect(!!recordOf(marked, 2).tiene_incidencia).toBe(problem !== undefined);
});

it('what was measured too late needs a word under every rule', () => {
  const late = { registro_error_hora_especifica: true, correcto: 'N' };
  // Lateness is looked at before the rule, and a comment alone settles it.
  expect(problemOf(open({}, [late]))).toBe(ACTION_OR_COMMENT);
  expect(problemOf(open({}, [{ ...late, ...COMMENT }]))).toBeUndefined();
});

const STRICT = { obligar_accion_correctora_en_incorrectos: 'A' };

it('an action settles what is incorrect, and goes once it is correct', () => {
  const marked = mark(open(STRICT, [{ accion_correctora: 0 }]), 1, 'koChecked', true);
  const accion_correctora_aplicar = { codigo: 2, accion_desc: 'Tirar el género' };
  const settled = settle(marked, 1, { accion_correctora_aplicar });
  const { checked } = saved(settled);
  const given = { accion_correctora_aplicar, correcto: 'N', cerrado: 'N', cumplimentado: 'S' };
  expect(recordOf(checked, 1)).toMatchObject(given);
  // The stored action is 0, which is none, so it was the chosen one that let the first save pass.
  // Once the record is correct and saved again, that choice must be gone.
  const mended = recordOf(saved(mark(checked, 1, 'okChecked', true)).checked, 1);
  expect(mended).toMatchObject({ accion_correctora: 0, correcto: 'S', cumplimentado: 'S' });
  expect(mended.accion_correctora_aplicar).toBeUndefined();
});

// Codes are compared as text, so "3" and 2 both match, and the order is the back office's: ["3",
// 2] offers 2, then 3. A stored 1 isn't chosen where only 3 is offered. Text that isn't JSON
// offers them all.
it.each<[own: string | undefined, stored: string | number | undefined, offered: number[], chosen?: number]>([
  ['["3", 2]', '2', [2, 3], 2],
  ['[3]', 1, [3]],
  ['[]', 1, [1, 2, 3], 1],
  ['["9"]', '0', [1, 2, 3]],
  [undefined, undefined, [1, 2, 3]],
  ['not JSON', '3', [1, 2, 3], 3],
])('offers the actions %s with %j stored', (acciones_correctoras, accion_correctora, offered, chosen) => {
  const record = recordOf(open({}, [{ acciones_correctoras, accion_correctora }]), 1);
  expect(record.acciones_correctoras_data?.map(({ codigo }) => codigo)).toEqual(offered);
  expect(record.accion_correctora_aplicar?.codigo).toBe(chosen);
});

it('names the record that lacks something', () => {
  const record = { codigo: 12, descripcion_registro: 'Suelos', zona_desc: 'Obrador' };
  const found = checkReading(mark(open(STRICT, [record]), 12, 'koChecked', true), false);
  expect(found).toMatchObject({ problem: { where: ' -  Código: 12 - Desc: Suelos - (Zona: Obrador)' } });
});

it('judges the value in the field that still has the focus', () => {
  // typeValue leaves the 9 still to be judged; checkReading has to do that first, or an incorrect
  // value would be saved without its action.
  const typing = typeValue(open({ ...STRICT, formato: 5 }, [{}]), 1, 9);
  expect(problemOf(typing)).toBe(ACTION);
  expect(recordOf(saved(typeValue(typing, 1, 3)).checked, 1)).toMatchObject({ valor: 3, correcto: 'S' });
});

it('without a connection leaves a record open that lacks its photo', () => {
  const marked = mark(open({ ...STRICT }, [PHOTO]), 1, 'okChecked', true);
  expect(problemOf(marked)).toBe('SET_REQUIRED_PHOTO');
  // Offline the missing photo doesn't stop the save, but the record isn't complete either.
  expect(recordOf(saved(marked, true).checked, 1)).toMatchObject({ correcto: 'S', cumplimentado: 'N' });
});

it('nothing that can’t be seen holds a save up', () => {
  // An empty elemento_situacion takes the record off the screen. In sight, it would stop the save
  // for want of an action; out of sight, it is passed over yet stays among the records.
  const gone = { correcto: 'N', elemento_situacion: '' };
  expect(saved(open(STRICT, [gone, {}])).checked.records).toHaveLength(2);
});

const NONE = { idArticulo: '0', desc_corta: 'Sin artículo' };
const SALAD = { idArticulo: 21, desc_corta: 'Ensaladilla' };
const OTHER = { idArticulo: '-1', desc_corta: 'Otro' };
const [MISSING, MISSING_NAME] = ['MUESTREO_VALOR_MISSING_ARTICLE', 'MUESTREO_VALOR_MISSING_ARTICLE_OTRO'];

// closed and free are the problems expected with showOthers false and true. With true a missing
// choice passes, but another article needs its name even where no article is obligatory.
it.each<[string, Partial<Registro>, closed?: string, free?: string]>([
  ['its article', { articulo_seleccionado: SALAD }],
  ['the article that the server has', { idArticulo_muestreo: '21' }],
  ['no choice', {}, MISSING],
  ['the choice of none', { articulo_seleccionado: NONE }, MISSING, MISSING],
  ['none, where it may', { articulo_seleccionado: NONE, muestreo_obligatorio: 'N' }],
  ['another article', { articulo_seleccionado: OTHER, campo_descripcion_libre: 'Alioli' }],
  ['another without a name', { articulo_seleccionado: OTHER }, MISSING_NAME, MISSING_NAME],
  [
    'the same where none is needed',
    { articulo_seleccionado: OTHER, muestreo_obligatorio: 'N' },
    undefined,
    MISSING_NAME,
  ],
])('a sample with %s', (_, record, closed, free) => {
  const records = [{ articulos_muestreo: [NONE, SALAD, OTHER], ...record }];
  const measured = (showOthers: boolean) => takeValue(open({ formato: 17 }, records, showOthers), 1, 3);
  expect(problemOf(measured(false))).toBe(closed);
  expect(problemOf(measured(true))).toBe(free);
  // As long as nothing was measured, no article is asked for.
  expect(problemOf(open({ formato: 17 }, records))).toBeUndefined();
});

it('empties a sample that has no article to choose, and says so', () => {
  const record = { articulos_muestreo: [NONE], articulo_seleccionado: NONE };
  const measured = takeValue(
    open({ ...STRICT, formato: '17' }, [record, { ...record, valor_maximo: '0.00' }]),
    1,
    3,
  );
  // Record 1 can choose nothing but the placeholder, so its 3 is taken out, and emptied reports
  // the record as it was before. Record 2, with a maximum of 0.00, is answered by a mark and has
  // no value to lose.
  const { checked, emptied } = saved(mark(measured, 2, 'okChecked', true));
  expect(emptied).toEqual([recordOf(measured, 1)]);
  expect(recordOf(checked, 1)).toMatchObject({ valor: '', correcto: '', cumplimentado: 'N', restore: true });
  expect(recordOf(checked, 2)).toMatchObject({ correcto: 'S', cumplimentado: 'S' });
  // restore lasts for one save only.
  expect(recordOf(saved(checked).checked, 1).restore).toBeUndefined();
});

const TWO_PHASES: Partial<Registro>[] = [
  { numero_fase: 1 },
  { numero_fase: '1' },
  { numero_fase: '2', valor_maximo: '9.00' },
];

it.each<[string, Partial<Capitulo>, marked: number[], next: number[]]>([
  ['the next phase', {}, [1, 2], [3]],
  ['the same one while it isn’t complete', {}, [1], [1, 2]],
  ['also a phase that begins with its marks', { valor_defecto: 'S' }, [], [3]],
])('after a save comes %s', (_, task, marked, next) => {
  const filled = marked.reduce(
    (reading, code) => mark(reading, code, 'okChecked', true),
    open(task, TWO_PHASES),
  );
  const { checked } = saved(filled);
  const acciones_correctoras_data: unknown[] = []; // all that there are: the server knows them
  // toMatchObject wants arrays of equal length, so a record of phase 2 in the body would fail
  // this.
  const lectura = [1, 2].map((codigo) => ({ codigo, acciones_correctoras_data }));
  expect(bodyOf(checked, 4)).toMatchObject({ empleado: 4, lectura });
  const after = nextPhase(checked);
  expect(after && lecturaOf(after).map(({ codigo }) => codigo)).toEqual(next);
});

it('a photo that couldn’t be sent keeps nobody from the next phase', () => {
  const records = TWO_PHASES.map((record) => ({ ...record, ...PHOTO }));
  const opened = open({ ...STRICT, valor_defecto: 'S' }, records);
  const { checked } = saved(opened, true);
  // Phase 1 lacks only its photo. Listed in _fases_guardadas it is passed over and phase 2 opens;
  // unlisted, it opens again.
  const kept = { ...checked.task, lectura: checked.records, _fases_guardadas: [1] };
  expect(openReading(kept, []).phase).toBe(2);
  expect(openReading({ ...kept, _fases_guardadas: undefined }, []).phase).toBe(1);
});

it('ends with the last phase, or without any', () => {
  const last = saved(open({ valor_defecto: 'S' }, TWO_PHASES)).checked;
  // The first save leaves phase 2 to do, the second leaves nothing.
  expect(nextPhase(saved(nextPhase(last) ?? last).checked)).toBeUndefined();
  expect(nextPhase(saved(open({}, [{}])).checked)).toBeUndefined();
});

it('sends along what records of later phases received, once', () => {
  const group = { muestreo_numero_agrupacion: 1, agrupacion_es_primer_registro: 'N' };
  const records = TWO_PHASES.map((record) => ({ ...record, ...group }));
  const opened = open({ formato: 5, copiar_valor_registro_padre_en_agrupacion: 'S' }, [
    { ...records[0], agrupacion_es_primer_registro: 'S' },
    ...records.slice(1),
  ]);
  // The 7 is over the limit of record 2 but within the 9.00 of record 3. Record 2 belongs to the
  // phase being saved and becomes complete; record 3 is sent with its value and stays 'N' until
  // its own phase is saved.
  const { checked } = saved(takeValue(opened, 1, 7));
  const { registros_muestreo_adicionales_grabar: sent } = bodyOf(checked, 0);
  expect(sent).toMatchObject([
    { codigo: 2, valor: 7, correcto: 'N', cumplimentado: 'S' },
    { codigo: 3, valor: 7, correcto: 'S', cumplimentado: 'N' },
  ]);
  // received starts empty again, so the next save doesn't send these records a second time.
  expect(nextPhase(checked)).toMatchObject({ phase: 2, received: new Set() });
});
