/*
 * Checks when the provider's name for an article is worth telling: only where it differs beyond
 * case and accents.
 */
import { expect, it } from 'vitest';

import { providersNameOf } from './order-line';

it.each([
  ['Merluza de pincho', 'Merluza del Cantábrico', 'Merluza del Cantábrico'],
  ['Merluza de pincho', 'MERLUZA DE PINCHO', ''],
  ['Atún', 'atun', ''],
  ['Merluza', null, ''],
  ['', 'Merluza', ''],
])('of what is called %j here the provider’s %j is told as %j', (descri, name, told) => {
  // The "!" merely quiets the type; null still reaches the function.
  const line = { articulo: '62', extra_data: { descri }, descripcion_articulo: name! };
  expect(providersNameOf(line)).toBe(told);
});
