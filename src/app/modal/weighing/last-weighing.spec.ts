/*
 * Checks which weight counts as the last one. A lot has no `peso_total`, so its `peso_actual`
 * stands in: 3 is shown, 0 is not. The weight keeps its type, so "4" stays a string.
 */
import { expect, it } from 'vitest';

import { lastWeighing } from './last-weighing';

it.each([
  ['4', 'a production', { peso_actual: '4', cant_etiquetas: 3, peso_total: 9 }],
  [undefined, 'a production without weight', { peso_actual: 0, cant_etiquetas: 0, peso_total: 0 }],
  [3, 'a lot', { peso_actual: 3, cant_etiquetas: 2 }],
  [undefined, 'a lot without weight', { peso_actual: 0, cant_etiquetas: 0 }],
  [undefined, 'nothing', undefined],
])('the last weighing is %s for %s', (peso, _, before) => expect(lastWeighing(before)?.peso).toBe(peso));
