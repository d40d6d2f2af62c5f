import type { Numeric } from '../models/numeric';
import type { PedidoCompraLinea } from '../models/pedido-compra';
import { costPrecision, numberOrZero, Redondea, roundTo, setToZeroIfUndefined } from './rounding';

/** What a line asks for, in every measure that a cost may be for. */
export interface Quantities {
  boxes: number;
  looseUnits: number;
  unitsPerBox: number;
  /** Units in all, those in boxes included. */
  units: number;
  /** Base units of measure in one unit. */
  equivalence: number;
  /** Volume of one unit. */
  volume: number;
  kilos: number;
}

/** What a line costs, exactly; what can't be worked out is not a number. */
export interface LinePrices {
  net: number;
  withVat: number;
  /** Net price of what the cost is for: a unit, a box, a kilogram. */
  unit: number;
  /** Net price of one base unit of measure. */
  baseUnit: number;
}

/** Prices a purchase line in place and gives its amount with VAT. */
export function RecalculaLineaPedido(line: PedidoCompraLinea, fromTemplate = false): string | number {
  line.unids = setToZeroIfUndefined(line.unids);
  line.cajas = setToZeroIfUndefined(line.cajas);
  line.kgs = setToZeroIfUndefined(line.kgs);
  modifyQtsFromTemplate(fromTemplate, line);

  const { num_decimales, num_decimales_coste, peso_medio_unid_surtido } = line.extra_data;
  if (line.tipo_compra !== 'K') weighByUnits(line);
  const quantities = lineQuantities(line);
  const prices = linePrices(line, quantities, pricedQuantity(line, quantities), peso_medio_unid_surtido);
  const amountWithVat = writePrices(line, prices);
  line.precio_neto_calculado = roundTo(prices.unit, costPrecision(num_decimales, num_decimales_coste));
  line.unidades_totales_equivalentes = quantities.equivalence * quantities.looseUnits;
  line.tiene_dtos_car = hasDiscountsOrCharges(line);
  line.num_kgs = numberOrZero(line.num_kgs);

  line.validado_anterior = Boolean(line.validado);
  // The weight counts too: goods bought by weight at no cost have neither amount nor units.
  line.validado = [line.importe_calculado, line.unids, line.cajas, line.kgs].some(
    (value) => Number(value) !== 0,
  );
  return amountWithVat;
}

export function RecalculaLineasPedido(lines: PedidoCompraLinea[], fromTemplate = false): void {
  for (const line of lines) RecalculaLineaPedido(line, fromTemplate);
}

/** Fills the quantities that the line shows and nobody entered with those of the purchase template. */
export function modifyQtsFromTemplate(fromTemplate: boolean, line: PedidoCompraLinea): void {
  if (!fromTemplate) return;
  const proposed = (shown: boolean | undefined, quantity: Numeric, template: Numeric) =>
    shown && quantity === 0 && Number(template) > 0 ? Number(template) : quantity;
  line.cajas = proposed(line.mostrar_cajas, line.cajas, line.plantilla_cant_cajas);
  line.unids = proposed(line.mostrar_unidades, line.unids, line.plantilla_cant_unid);
  line.kgs = proposed(line.mostrar_peso, line.kgs, line.plantilla_cant_kgs);
}

/** The weight of what isn't bought by weight follows from the units. */
function weighByUnits(line: PedidoCompraLinea): void {
  const { units, equivalence } = lineQuantities(line);
  const weight = units * equivalence * numberOrZero(line.extra_data.peso_medio_unid_surtido);
  line.kgs = weight > 0 ? Redondea(weight, 3) : weight;
}

export function lineQuantities(line: PedidoCompraLinea): Quantities {
  const boxes = numberOrZero(line.cajas);
  const looseUnits = numberOrZero(line.unids);
  const unitsPerBox = numberOrZero(line.unid_caja);
  return {
    boxes,
    looseUnits,
    unitsPerBox,
    units: boxes * unitsPerBox + looseUnits,
    equivalence: numberOrZero(line.equivalencia_con_umb) || 1,
    volume: Number(line.extra_data.vol_unid),
    kilos: numberOrZero(line.kgs),
  };
}

/** `priced` is how much there is of what the cost is for. */
export function linePrices(
  line: PedidoCompraLinea,
  quantities: Quantities,
  priced: number,
  unitWeight: Numeric,
): LinePrices {
  const cost = grossCost(line);
  const gross = grossAmount(line, quantities, cost);
  const net = gross - discounts(line, gross) + charges(line, gross) + extraAmounts(line, quantities);
  // While there is nothing of it, its price is the cost itself.
  const unit = (priced === 0 ? cost : net / priced) || 0;
  return {
    net,
    withVat: net + net * Number(line.extra_data.iva_porc),
    unit,
    baseUnit: baseUnitPrice(line, quantities, unit, unitWeight),
  };
}

/** Writes the prices as people read them, and gives the amount with VAT. */
export function writePrices(line: PedidoCompraLinea, prices: LinePrices): string | number {
  const { num_decimales, num_decimales_coste } = line.extra_data;
  const text = (amount: number) => Redondea(amount, num_decimales, num_decimales_coste);
  line.importe_neto_formateado = text(prices.net);
  line.precio_equiv_umb_calculado = Number.isNaN(prices.baseUnit) ? 0 : text(prices.baseUnit);
  return (line.importe_calculado = Number.isNaN(prices.withVat) ? 0 : text(prices.withVat));
}

function grossCost({ coste_bruto, precio_coste }: PedidoCompraLinea): number {
  return Number(coste_bruto === undefined || coste_bruto === '' ? precio_coste : coste_bruto);
}

function grossAmount(line: PedidoCompraLinea, of: Quantities, cost: number): number {
  switch (line.tipo_valoracion) {
    case 'B':
      return of.units * of.equivalence * cost;
    case 'C':
      return of.boxes * cost + (of.unitsPerBox ? (of.looseUnits * cost) / of.unitsPerBox : 0);
    case 'P':
      return of.kilos * cost;
    case 'V':
      return of.units * of.volume * of.equivalence * cost;
    default:
      return of.units * cost;
  }
}

function discounts(line: PedidoCompraLinea, gross: number): number {
  const first = numberOrZero(line.dto_i) + (gross * numberOrZero(line.dto)) / 100;
  // The second percentage applies to what the first discount leaves; a fixed amount alone leaves nothing.
  return gross ? first + (numberOrZero(line.dto2) / 100) * (gross - first) : first;
}

function charges(line: PedidoCompraLinea, gross: number): number {
  return numberOrZero(line.car_i) + (gross * numberOrZero(line.car)) / 100;
}

function extraAmounts(line: PedidoCompraLinea, { boxes, looseUnits, kilos }: Quantities): number {
  const perKilo = line.tipo_valoracion === 'P' ? kilos * numberOrZero(line.pvkg) : 0;
  return boxes * numberOrZero(line.pvc) + looseUnits * numberOrZero(line.pvu) + perKilo;
}

export function pricedQuantity(line: PedidoCompraLinea, of: Quantities): number {
  switch (line.tipo_valoracion) {
    case 'B':
      return of.units * of.equivalence;
    case 'C':
      return of.unitsPerBox ? of.boxes + of.looseUnits / of.unitsPerBox : 0;
    case 'P':
      return of.kilos;
    case 'V':
      return of.units * of.equivalence * of.volume;
    default:
      return of.units;
  }
}

function baseUnitPrice(
  line: PedidoCompraLinea,
  of: Quantities,
  unitPrice: number,
  unitWeight: Numeric,
): number {
  const { tipo_umb } = line.extra_data;
  switch (line.tipo_valoracion) {
    case 'B':
      return unitPrice;
    case 'P':
      return tipo_umb === 'K' ? unitPrice : unitPrice * Number(unitWeight);
    case 'V':
      return tipo_umb === 'L' ? unitPrice : unitPrice * of.volume;
    default:
      return unitPrice / of.equivalence;
  }
}

function hasDiscountsOrCharges({ dto, dto2, dto_i, car, car_i, pvc, pvu, pvkg }: PedidoCompraLinea): boolean {
  return [dto, dto2, dto_i, car, car_i, pvc, pvu, pvkg].some((value) => Number(value) > 0);
}
