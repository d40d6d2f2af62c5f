/*
 * Pins down what the first record of a group does to the others when it is marked, measured or
 * given an article. The cases build a reading with open from a partial task and partial records,
 * put it through mark, takeValue or chooseArticle, and compare the outcome. Records are addressed
 * by code, which here is their place in the list counted from 1. Each step returns a new reading,
 * so one opened reading can serve several expectations.
 */
import { expect, it } from 'vitest';

import { isOnScreen } from '../../../domain/audit/audit-record';
import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { chooseArticle, mark, takeValue } from './filling-in';
import { copiedValuesOf } from './groups';
import { marksOf, open, recordOf } from './testing/open';

/**
 * The group may be text or a number, as 7 and '7' have to name the same group.
 */
const head = (group: string | number = '7'): Partial<Registro> => ({
  ...{ agrupacion_es_primer_registro: 'S', muestreo_numero_agrupacion: group },
});
const member = (group: string | number = '7'): Partial<Registro> => ({
  ...{ agrupacion_es_primer_registro: 'N', muestreo_numero_agrupacion: group },
});
/**
 * All three are needed before a first record stops driving its group: a mark, cumplimentado 'S'
 * and a date. Without one of them isCompleteOnServer is false.
 */
const COMPLETE = { correcto: 'S', cumplimentado: 'S', fecha_cumplimentado: '2027-01-02 08:00:00' };

it.each<[string, mode: string | null, first: Partial<Registro>, ok: string[], ko: string[], hidden: boolean]>(
  [
    ['only hides and shows them', 'I', head(), ['S', '', ''], ['N', '', ''], true],
    ['marks them too', 'M', head(7), ['S', 'S', ''], ['N', 'N', ''], true],
    ['does nothing', 'N', head(), ['S', '', ''], ['N', '', ''], false],
    ['does nothing without a mode', null, head(), ['S', '', ''], ['N', '', ''], false],
    ['does nothing to those without a group', 'M', head('0'), ['S', '', ''], ['N', '', ''], false],
    [
      'does nothing once the server has it',
      'M',
      { ...head(), ...COMPLETE },
      ['S', '', ''],
      ['N', '', ''],
      false,
    ],
  ],
)('the mark of a group’s first record %s', (_, mode, first, ok, ko, hidden) => {
  // The member has to join the first record's group in the case of '0' too, or that case would
  // pass merely because the groups differ.
  const group = first.muestreo_numero_agrupacion === '0' ? '0' : '7';
  const opened = open({ agrupacion_tipo_funcionamiento: mode }, [first, member(group), member('8')]);
  const correct = mark(opened, 1, 'okChecked', true);
  expect(marksOf(correct)).toEqual(ok);
  expect(isOnScreen(recordOf(correct, 2))).toBe(!hidden);
  // Marking incorrect turns okChecked off and gives the group SHOWN in place of HIDDEN, so what
  // the correct mark hid comes back.
  const incorrect = mark(correct, 1, 'koChecked', true);
  expect(marksOf(incorrect)).toEqual(ko);
  expect(incorrect.records.every(isOnScreen)).toBe(true);
});

it('a mark for the whole group leaves what was measured as it is', () => {
  const opened = open({ formato: 50, agrupacion_tipo_funcionamiento: 'M' }, [
    { ...head(), formato: 10 },
    { ...member(), formato: 5 },
    { ...member(), formato: 10 },
  ]);
  // Record 2 is judged correct by its value 3 and stays 'S'; record 3 is answered by a mark and
  // takes the 'N'.
  expect(marksOf(mark(takeValue(opened, 2, 3), 1, 'koChecked', true))).toEqual(['N', 'S', 'N']);
});

it.each([
  ['I', ['', '', '']],
  ['M', ['', 'S', 'S']],
])('a group is in sight again when its first mark is taken away: %s', (mode, marks) => {
  const opened = open({ agrupacion_tipo_funcionamiento: mode }, [head(), member(), member()]);
  // Once cleared there is no mark to pass on: under 'M' the others keep the 'S' they took, under
  // 'I' they never had one.
  const cleared = mark(mark(opened, 1, 'okChecked', true), 1, 'okChecked', false);
  expect(marksOf(cleared)).toEqual(marks);
  expect(cleared.records.every(isOnScreen)).toBe(true);
});

it('a mark for the whole group takes nothing back that was completed earlier', () => {
  const remedied = { ...COMPLETE, correcto: 'N', accion_correctora: 3 };
  const opened = open({ agrupacion_tipo_funcionamiento: 'M' }, [
    head(),
    { ...member(), ...remedied },
    member(),
  ]);
  expect(marksOf(mark(opened, 1, 'okChecked', true))).toEqual(['S', 'N', 'S']);
});

const COPIES: Partial<Capitulo> = { formato: '5', copiar_valor_registro_padre_en_agrupacion: 'S' };

it('passes a value on to its group, where each is judged by its own limits', () => {
  // Group '0' counts when values are passed on, though marks ignore it, and so does a record of
  // another phase. Record 4 asks for an article of its own and record 5 is of another group, so
  // neither receives.
  const opened = open(COPIES, [
    { ...head('0'), numero_fase: 1 },
    { ...member('0'), valor_maximo: '2.00', numero_fase: 1 },
    { ...member(0), numero_fase: 2 },
    { ...member('0'), pedir_articulo_muestreo: 'S' },
    member('1'),
  ]);
  // The 3 replaces the 9 everywhere. It is over the 2.00 of record 2, which becomes 'N', and
  // within the limits of record 3.
  const measured = takeValue(takeValue(opened, 1, 9), 1, 3);
  expect(measured.records.map(({ valor }) => valor)).toEqual([3, 3, 3, '', '']);
  expect(marksOf(measured)).toEqual(['S', 'N', 'S', '', '']);
  expect([...measured.received]).toEqual(['2', '3']);
  expect(marksOf(takeValue(measured, 1, null))).toEqual(['', '', '', '', '']);
  expect(takeValue(opened, 2, 3).received.size).toBe(0);
});

it('doesn’t judge what people mark by a value that it received', () => {
  const boxes = { valor_minimo: '0.00', valor_maximo: '0.00' };
  const opened = open({ ...COPIES, formato: '17' }, [head(), { ...member(), ...boxes }]);
  const marked = mark(opened, 2, 'okChecked', true);
  // By its limits 3 would be over 0.00 and incorrect; the mark made by hand has to stand.
  expect(marksOf(takeValue(marked, 1, 3))).toEqual(['S', 'S']);
});

// In the last case the first record belongs to no phase, which opens before phase 1, so the member
// isn't among the records being filled in.
it.each<[string, Partial<Capitulo>, Partial<Registro>[], copied: string[]]>([
  ['those that receive one', COPIES, [head(), member(), member('8'), {}], ['2']],
  ['none where nothing is copied', { formato: '5' }, [head(), member()], []],
  [
    'none where each record has its own format',
    { ...COPIES, formato: 50 },
    [head(), member()].map(asValue),
    [],
  ],
  ['none of a group whose first is complete', COPIES, [{ ...head(), ...COMPLETE }, member()], []],
  ['none of a group whose first is in another phase', COPIES, [head(), { ...member(), numero_fase: 1 }], []],
])('says which values nobody types: %s', (_, task, records, copied) => {
  expect([...copiedValuesOf(open(task, records))]).toEqual(copied);
});

/**
 * A function declaration, because the table above calls it while the file loads, before a const
 * placed here would have its value.
 */
function asValue(record: Partial<Registro>): Partial<Registro> {
  return { ...record, formato: 5 };
}

it('whoever asks for the article of a group passes it on', () => {
  const other = { idArticulo: '-1', desc_corta: 'Otro' };
  const opened = open({ formato: 17 }, [
    { ...head(), pedir_articulo_muestreo: 'S', articulos_muestreo: [other] },
    member(),
  ]);
  const chosen = chooseArticle(opened, 1, other, ' Alioli ');
  const given = { articulo_seleccionado: other, idArticulo_muestreo: '-1', articulos_muestreo: [other] };
  expect(recordOf(chosen, 2)).toMatchObject({
    ...given,
    campo_descripcion_libre: 'Alioli',
    cumplimentado: 'N',
  });
  // Choosing again without a name must not wipe the one passed on earlier.
  expect(recordOf(chooseArticle(chosen, 1, other), 2).campo_descripcion_libre).toBe('Alioli');
});
