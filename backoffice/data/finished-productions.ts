/*
 * Builds productions that are already finished for restaurants 1 and 3, together with the
 * by-products of one of them in each. Both restaurants get the same thirteen sketches, numbered
 * upwards from a first number of their own and dated back from today through day. The by-products
 * refer to their production by its literal number, so the numbering and the order of the sketches
 * have to stay in step with them.
 */
import { kilos } from '../goods/amounts.ts';
import { day } from './dates.ts';
import {
  besides,
  lotOf,
  production,
  type Piece,
  type Produccion,
  type ProduccionSubproducto,
} from './production-records.ts';

/** What lies in a kitchen from the last days, and may be labelled again or go over to another state. */
const finished = (restaurante: string, almacen: string, first: number, employee: string): Produccion[] => {
  // The number is first plus at, so at must be unique within the list. The extra fields are spread
  // last and win over the defaults, as with another hour or a lot.
  const made = (
    at: number,
    articulo: string,
    pieces: Piece[],
    days: number,
    estado_articulo: string,
    fields: Partial<Produccion> = {},
  ) =>
    production(String(first + at), articulo, employee, pieces, {
      restaurante,
      almacen,
      fecha: day(-days),
      hora: '10:20:00',
      finalizada: 'S',
      estado_articulo,
      ...fields,
    });
  // Productions 4 and 5 share this lot, made from the number and day of the first of them: 1125
  // for restaurant 1.
  const roast = lotOf(String(first + 4), day(-1));
  // For a production that lies here but was made in the other restaurant.
  const other = restaurante === '1' ? '3' : '1';
  return [
    made(0, '21', batch(8, 2.48), 1, '1'),
    made(1, '40', batch(96, 0.13), 1, '1', { hora: '12:05:00' }),
    made(2, '39', batch(12, 1.6), 2, '1', { cantidad_modificada_estado: '4' }),
    made(3, '39', batch(10, 1.62), 6, '2'),
    made(4, '23', batch(14, 1.35), 1, '1', roast),
    made(5, '23', batch(9, 1.41), 1, '1', { ...roast, hora: '17:45:00' }),
    made(6, '88', batch(6, 1.38), 2, '1'),
    made(7, '26', batch(5, 2.2), 3, '4'),
    made(8, '21', batch(4, 2.51), 4, '3'),
    made(9, '21', batch(6, 2.5), 2, '1', { restaurante_produccion: other }),
    made(10, '26', [], 1, '0'),
    made(11, '89', batch(20, 0.4), 1, '1'),
    made(12, '91', batch(24, 0.9), 1, '1'),
  ];
};

/**
 * Makes a separate object for each piece, so that changing one leaves the others alone; a count of
 * 0 gives no pieces.
 */
const batch = (count: number, weight: number): Piece[] =>
  Array.from({ length: count }, () => ({ peso: kilos(weight) }));

/**
 * The numbers run from 1121 to 1133 and from 1041 to 1053, and must not meet. Article 88 is at 6,
 * hence 1127 and 1047 in finishedSubproducts.
 */
export const finishedProductions = (): Produccion[] => [
  ...finished('1', '1', 1121, '2'),
  ...finished('3', '6', 1041, '8'),
];

/** Trimmings and bones of the beef. */
export const finishedSubproducts = (): ProduccionSubproducto[] =>
  [
    ['1', '1127'],
    ['3', '1047'],
  ].flatMap(([restaurante = '', number = '']) => [
    besides(number, '88', '75', batch(2, 0.64), restaurante),
    besides(number, '88', '76', batch(3, 1), restaurante),
  ]);
