import type { LineaPedidoCompra } from '../data/assortments.ts';
import { kilos } from './amounts.ts';

/** The net amount of what a line orders. */
export function netAmount(line: LineaPedidoCompra): number {
  const [units, boxes, kilos] = [line.cant_unid, line.cant_cajas, line.cant_kgs].map(Number) as Three;
  const perBox = Number(line.unid_caja) || 1;
  const pieces = boxes * perBox + units;
  const baseUnits = pieces * (Number(line.equivalencia_con_umb) || 1);
  const priced: Record<string, number> = {
    U: pieces,
    B: baseUnits,
    C: boxes + units / perBox,
    P: kilos,
    V: baseUnits * Number(line.extra_data.vol_unid),
  };
  const gross = (priced[line.tipo_valoracion] ?? pieces) * Number(line.coste_bruto);
  const percent = (of: number, rate: string) => (of * Number(rate)) / 100;
  const first = Number(line.dto_i) + percent(gross, line.dto);
  const discount = first + percent(gross - first, line.dto2);
  const charge = Number(line.car_i) + percent(gross, line.car);
  const extras =
    boxes * Number(line.pvc) +
    units * Number(line.pvu) +
    (line.tipo_valoracion === 'P' ? kilos * Number(line.pvkg) : 0);
  return gross - discount + charge + extras;
}
type Three = [number, number, number];

export const amountWithVat = (line: LineaPedidoCompra): number =>
  netAmount(line) * (1 + Number(line.extra_data.iva_porc));

const isOrderedByWeightAlone = (line: LineaPedidoCompra) =>
  !Number(line.cant_unid) && !Number(line.cant_cajas) && Number(line.cant_kgs) > 0;

/** Nothing more of it is expected. No delivery weighs just what was ordered: nine tenths of a weight will do. */
export const isComplete = (line: LineaPedidoCompra): boolean =>
  isOrderedByWeightAlone(line)
    ? Number(line.cant_rec_kgs) >= 0.9 * Number(line.cant_kgs)
    : Number(line.cant_rec_unid) >= Number(line.cant_unid) &&
      Number(line.cant_rec_cajas) >= Number(line.cant_cajas);

/**
 * The weight that a device is told. It takes the units and boxes received off those ordered, but knows of no weight
 * received: where there is nothing else to go by, what has come is taken off here.
 */
export function weightToReceive(line: LineaPedidoCompra): string {
  if (!isOrderedByWeightAlone(line) || !Number(line.cant_rec_kgs)) return line.cant_kgs;
  return isComplete(line) ? '0' : kilos(Number(line.cant_kgs) - Number(line.cant_rec_kgs));
}
