/*
 * Checks how computeIndividuosFromLineas turns the lines of an order into one entry for each
 * contacto, sorted by name.
 */
import { expect, it } from 'vitest';

import { lineFrom, ReceivedLine } from '../order/order-lines';
import { computeIndividuosFromLineas } from './individuals';

const line = (fields: ReceivedLine) => lineFrom({ articulo: '21', unidServidas: '2', ...fields });

it('lists the people of an order by their names, each with what is still to be picked', () => {
  // Zoe's contacto comes as a number and as text, yet makes one entry; her second line, 1 of 2,
  // leaves her pending. Ana has 2 of 2, but sin_enviar keeps her pending too.
  const lines = [
    line({ contacto: '7', nombre_contacto: 'Óscar', unidValidadas: '2' }),
    line({ contacto: '0', nombre_contacto: 'Nadie' }),
    line({ contacto: 3, nombre_contacto: 'Zoe', unidValidadas: '2' }),
    line({ contacto: '3', nombre_contacto: 'Zoe', unidValidadas: '1' }),
    line({ contacto: '5', nombre_contacto: 'Ana', unidValidadas: '2', sin_enviar: true }),
    line({ contacto: '10', nombre_contacto: 'Mesa 10' }),
    line({ contacto: '11', nombre_contacto: 'Mesa 2' }),
    line({}),
    line({ contacto: 12, unidValidadas: 2 }),
  ];
  // Digits within names count as numbers, so Mesa 2 precedes Mesa 10. Contacto 0 and a missing one
  // give no entry.
  expect(computeIndividuosFromLineas(lines)).toEqual([
    { contacto: 12, nombre: '12', pendiente: false },
    { contacto: 5, nombre: 'Ana', pendiente: true },
    { contacto: 11, nombre: 'Mesa 2', pendiente: true },
    { contacto: 10, nombre: 'Mesa 10', pendiente: true },
    { contacto: 7, nombre: 'Óscar', pendiente: false },
    { contacto: 3, nombre: 'Zoe', pendiente: true },
  ]);
});
