/*
 * Checks which values are told of an order, and in what sequence, for received orders, new ones
 * and single lines. Every case starts from the same order and changes only what it is about.
 */
import { expect, it } from 'vitest';

import { orderInfoLines } from './order-info';

const order = {
  numped: '3050',
  empresa: '1',
  restaurante: '1',
  nombre_restaurante: 'Centro',
  nombre_almacen: 'Cámara',
  proveedor: '11',
  nombre_proveedor: 'Soler',
  fecha_pedido: '2026-03-09',
  nombre_plantilla: 'Semana',
  numalb_prov: null,
};
const line = { articulo: '60', descripcion_articulo: 'Limón', extra_data: { descri: 'LIMON 5K' } };
/**
 * The last value is the delivery note number: null is told as an empty text and the line stays.
 * The template's name is absent because only new orders made from one show it.
 */
const received = ['Centro', 'Cámara', 'Soler (11)', '09/03/2026', '3050', ''];

// Without only_one_provider a new order counts as having several providers when its code is
// missing, hence "Varios". A provider with a code but an empty name drops the line altogether.
it.each([
  ['a received order', { order }, received],
  [
    'its remarks',
    { order: { ...order, observ: 'Muelle 2', observ_logistica: '<p>Frío <b>&lt; 4</b></p>' } },
    [...received, 'Muelle 2', 'Frío < 4'],
  ],
  ['a received order that is told more', { order, restaurant: 'Otro', warehouse: 'Otro', line }, received],
  [
    'a new order',
    { order, isNewOrder: true, restaurant: 'Puerto', warehouse: 'Seco' },
    ['Puerto', 'Seco', 'Soler (11)'],
  ],
  [
    'one from a template',
    { order, isNewOrder: true, isNewOrderWithTemplate: true, warehouse: 'Seco' },
    ['Centro', 'Seco', 'Soler (11)', 'Semana'],
  ],
  [
    'one of several providers',
    { order, isNewOrder: true, only_one_provider: false, warehouse: 'Seco' },
    ['Centro', 'Seco', 'Varios'],
  ],
  [
    'one that names no provider',
    { order: { ...order, proveedor: null }, isNewOrder: true, warehouse: 'Seco' },
    ['Centro', 'Seco', 'Varios'],
  ],
  [
    'one whose provider has no name',
    { order: { ...order, nombre_proveedor: '' }, isNewOrder: true, warehouse: 'Seco' },
    ['Centro', 'Seco'],
  ],
  [
    'a line of a new order',
    { order, isNewOrder: true, warehouse: 'Seco', line },
    ['Centro', 'Seco', 'Soler (11)', 'Limón', 'LIMON 5K'],
  ],
])('tells of %s', (_, info, values) => {
  // Only the values are compared, so a wrong name beside a right value would pass.
  expect(orderInfoLines(info, 'Varios').map(([, value]) => value)).toEqual(values);
});
