/*
 * Checks that unsaved work survives being stored and put back. The tests open a reading, fill it
 * in, take the changes out with changesOf, send them through JSON and apply them with withChanges,
 * either to the same reading or to one that the server has altered meanwhile. What counts is which
 * records are kept, whose value wins, and what groups and later phases get back.
 */
import { expect, it } from 'vitest';

import { Registro } from '../../../models/registro';
import { changesOf, withChanges } from './changes';
import { chooseArticle, mark, settle, showAccionesCorrectoras, takeValue, typeValue } from './filling-in';
import { Reading } from './reading';
import { marksOf, open, recordOf } from './testing/open';

/** As the device gives them back. */
const kept = (changes: readonly Registro[]) => JSON.parse(JSON.stringify(changes)) as Registro[];

const VALUES = { formato: 5 };

// Each row names an edit and the codes of the records that must then be kept. An emptied value
// equals an untouched one, and showing the actions sets a field that isn't among the kept ones, so
// neither leaves a change.
it.each<[string, change: (reading: Reading) => Reading, codes: number[]]>([
  ['nothing', (reading) => reading, []],
  ['a value that is being typed', (reading) => typeValue(reading, 1, '3'), [1]],
  ['a value that was typed and taken away', (reading) => takeValue(takeValue(reading, 2, 9), 2, null), []],
  ['the same value', (reading) => takeValue(reading, 3, 2), []],
  ['one that was there', (reading) => takeValue(reading, 3, null), [3]],
  ['a comment', (reading) => settle(reading, 1, { observaciones: 'Puerta abierta' }), [1]],
  ['a look at the actions', (reading) => showAccionesCorrectoras(reading, 1), []],
])('keeps %s', (_, change, codes) => {
  // The third record holds the text "2", so taking the number 2 is no change, while taking null is
  // one.
  const opened = open(VALUES, [{}, {}, { valor: '2', correcto: 'S' }]);
  const changes = kept(changesOf(opened, change(opened)));
  expect(changes.map(({ codigo }) => codigo)).toEqual(codes);
  const again = withChanges(opened, changes);
  expect(changesOf(opened, again).map(({ codigo }) => codigo)).toEqual(codes);
  // Without changes the very same object must come back, not just an equal one.
  expect(again === opened).toBe(!codes.length);
});

// All four records get a 3. Today the first has a limit of 2, so its 3 is judged anew and is
// wrong. The second was completed meanwhile with a 1, which stands. The third is gone, and record
// 9 in its place stays empty. The fourth was already completed when it was opened, so its new 3
// goes in.
it('puts what people gave into the records that the server has by now', () => {
  const opened = open(VALUES, [{}, {}, {}, { valor: 2, correcto: 'S', cumplimentado: 'S' }]);
  const filled = [1, 2, 3, 4].reduce((reading, code) => takeValue(reading, code, 3), opened);
  const today = open(VALUES, [
    { valor_maximo: '2.00', elemento: 'Cámara nueva' },
    { valor: 1, correcto: 'S', cumplimentado: 'S' },
    { codigo: 9 },
    { codigo: 4, valor: 2, correcto: 'S', cumplimentado: 'S' },
  ]);
  const resumed = withChanges(today, kept(changesOf(opened, filled)));
  expect(marksOf(resumed)).toEqual(['N', 'S', '', 'S']);
  expect(resumed.records.map(({ valor }) => valor)).toEqual([3, 1, '', 3]);
  expect(recordOf(resumed, 1).elemento).toBe('Cámara nueva');
});

it('keeps what a group hides, and what later phases received', () => {
  const task = { agrupacion_tipo_funcionamiento: 'I', copiar_valor_registro_padre_en_agrupacion: 'S' };
  const group = { muestreo_numero_agrupacion: '1', agrupacion_es_primer_registro: 'N', formato: 5 };
  const opened = open({ ...task, formato: 50 }, [
    { ...group, agrupacion_es_primer_registro: 'S', numero_fase: 1 },
    { ...group, numero_fase: 1 },
    { ...group, numero_fase: 2 },
  ]);
  // Record 1 heads the group: its value is passed on to record 3 in phase 2, and marking it hides
  // record 2.
  const filled = mark(takeValue(opened, 1, 3), 1, 'okChecked', true);
  const resumed = withChanges(opened, kept(changesOf(opened, filled)));
  expect(recordOf(resumed, 2).clase_agrupacion_show_hide).toBe('ocultar_registros_agrupacion');
  // Record 3 isn't in the phase on the screen, so a change to it can only have been received. The
  // codes are held as strings.
  expect([...resumed.received]).toEqual(['3']);
});

// Nobody fills in record 2 here: it gets the article through record 1, which asks for it. The
// article fields are among the kept ones, so record 2 counts as changed and has them again
// afterwards.
it('keeps the article of a sample that a later phase measures again', () => {
  const articulos_muestreo = [{ idArticulo: '21', desc_corta: 'Alioli' }];
  const opened = open({ formato: 17 }, [
    { pedir_articulo_muestreo: 'S', articulos_muestreo, numero_fase: 1 },
    { numero_fase: 2 },
  ]);
  const sampled = chooseArticle(opened, 1, articulos_muestreo[0]!);
  const filled = chooseArticle(takeValue(sampled, 1, 3), 1, articulos_muestreo[0]!);
  const resumed = withChanges(opened, kept(changesOf(opened, filled)));
  expect(recordOf(resumed, 2)).toMatchObject({ idArticulo: '21', idArticulo_muestreo: '21' });
});
