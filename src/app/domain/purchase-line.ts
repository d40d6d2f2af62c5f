import type { Numeric } from '../models/numeric';
import type { PedidoCompraLinea } from '../models/pedido-compra';
import type { PedidoVentaLinea } from '../models/pedido-venta';
import { numberOrZero, Redondea, roundTo, setToZeroIfUndefined } from './rounding';

/** What a line asks for, in every measure that a cost may be for. */
interface Quantities {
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

/** Prices a purchase line in place and gives its amount with VAT. */
export function RecalculaLineaPedido(line: PedidoCompraLinea, fromTemplate = false): string | number {
  line.unids = setToZeroIfUndefined(line.unids);
  line.cajas = setToZeroIfUndefined(line.cajas);
  line.kgs = setToZeroIfUndefined(line.kgs);
  modifyQtsFromTemplate(fromTemplate, line);

  const { num_decimales, num_decimales_coste, iva_porc } = line.extra_data;
  const amountText = (amount: number) => Redondea(amount, num_decimales, num_decimales_coste);

  const quantities = weighedQuantities(line);
  const cost = grossCost(line);
  const gross = grossAmount(line, quantities, cost);
  const net = gross - discounts(line, gross) + charges(line, gross) + extraAmounts(line, quantities);
  const unitPrice = netUnitPrice(line, quantities, cost, net);
  const withVat = net + net * Number(iva_porc);
  const basePrice = baseUnitPrice(line, quantities, unitPrice);

  line.precio_neto_calculado = roundTo(unitPrice, num_decimales_coste ?? num_decimales ?? 2);
  line.importe_neto_formateado = amountText(net);
  line.importe_calculado = Number.isNaN(withVat) ? 0 : amountText(withVat);
  line.precio_equiv_umb_calculado = Number.isNaN(basePrice) ? 0 : amountText(basePrice);
  line.unidades_totales_equivalentes = quantities.equivalence * quantities.looseUnits;
  line.tiene_dtos_car = hasDiscountsOrCharges(line);
  line.num_kgs = numberOrZero(line.num_kgs);

  line.validado_anterior = Boolean(line.validado);
  // The weight counts too: goods bought by weight at no cost have neither amount nor units.
  line.validado = [line.importe_calculado, line.unids, line.cajas, line.kgs].some(
    (value) => Number(value) !== 0,
  );
  return line.importe_calculado;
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

/** Sets the quantities to pick of a central-order line: the ordered or the served ones. */
export function setCantidadesAServir(line: PedidoVentaLinea): PedidoVentaLinea {
  const ordered = line.mostrar_unidades_pedidas_en_validacion === 'S';
  line.cajasPedidasServidas = numberOrZero(ordered ? line.cajasPedidas : line.cajasServidas);
  line.unidPedidasServidas = numberOrZero(ordered ? line.unidPedidas : line.unidServidas);
  return line;
}

/** Reads the quantities; unless the line is bought by weight, its weight follows from the units. */
function weighedQuantities(line: PedidoCompraLinea): Quantities {
  const boxes = Number(line.cajas);
  const looseUnits = Number(line.unids);
  const unitsPerBox = numberOrZero(line.unid_caja);
  const units = boxes * unitsPerBox + looseUnits;
  const equivalence = Number(line.equivalencia_con_umb) || 1;
  if (line.tipo_compra !== 'K') {
    const weight = units * equivalence * numberOrZero(line.extra_data.peso_medio_unid_surtido);
    line.kgs = weight > 0 ? Redondea(weight, 3) : weight;
  }
  const volume = Number(line.extra_data.vol_unid);
  return { boxes, looseUnits, unitsPerBox, units, equivalence, volume, kilos: Number(line.kgs) };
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

/** The net price of what the cost is for; the cost itself while the line has no quantity. */
function netUnitPrice(line: PedidoCompraLinea, of: Quantities, cost: number, net: number): number {
  const quantity = pricedQuantity(line, of);
  return (quantity === 0 ? cost : net / quantity) || 0;
}

function pricedQuantity(line: PedidoCompraLinea, of: Quantities): number {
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

function baseUnitPrice(line: PedidoCompraLinea, of: Quantities, unitPrice: number): number {
  const { tipo_umb, peso_medio_unid_surtido } = line.extra_data;
  switch (line.tipo_valoracion) {
    case 'B':
      return unitPrice;
    case 'P':
      return tipo_umb === 'K' ? unitPrice : unitPrice * Number(peso_medio_unid_surtido);
    case 'V':
      return tipo_umb === 'L' ? unitPrice : unitPrice * of.volume;
    default:
      return unitPrice / of.equivalence;
  }
}

function hasDiscountsOrCharges({ dto, dto2, dto_i, car, car_i, pvc, pvu, pvkg }: PedidoCompraLinea): boolean {
  return [dto, dto2, dto_i, car, car_i, pvc, pvu, pvkg].some((value) => Number(value) > 0);
}
