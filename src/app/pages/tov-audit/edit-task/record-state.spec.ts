/*
 * Runs stateOf() on nine kinds of record, each once with and once without the right to change
 * filled ones. Only the complete record differs between the two.
 */
import { expect, it } from 'vitest';

import { Registro } from '../../../models/registro';
import { RecordState, stateOf } from './record-state';

const DONE = { cumplimentado: 'S', tiene_incidencia: false };
const FROM_GROUP = { pedir_articulo_muestreo: 'N' };
/**
 * Takes text and number alike, because 0 and "0" both have to mean that no article is chosen.
 */
const article = (idArticulo: string | number) => ({
  articulo_seleccionado: { idArticulo, desc_corta: '' },
});

// Each row holds a name, the fields, and the states expected for true and for false.
it.each<[string, Partial<Registro>, RecordState, RecordState]>([
  ['has just come', {}, 'open', 'open'],
  ['is complete', DONE, 'filled', 'locked'],
  ['was complete, and lacks something', { ...DONE, tiene_incidencia: true }, 'open', 'open'],
  ['has no article of its group yet', { ...FROM_GROUP, ...article('0') }, 'waiting', 'waiting'],
  ['the same, with a number', { ...FROM_GROUP, ...article(0) }, 'waiting', 'waiting'],
  ['has lost it, and is measured', { ...FROM_GROUP, ...article('0'), koChecked: true }, 'open', 'open'],
  ['has the article of its group', { ...FROM_GROUP, ...article('21') }, 'open', 'open'],
  ['asks for its own article', { pedir_articulo_muestreo: 'S', ...article('0') }, 'open', 'open'],
  ['is no sample', FROM_GROUP, 'open', 'open'],
])('a record that %s', (_, record, forSome, forOthers) => {
  expect(stateOf({ codigo: 1, ...record }, true)).toBe(forSome);
  expect(stateOf({ codigo: 1, ...record }, false)).toBe(forOthers);
});
