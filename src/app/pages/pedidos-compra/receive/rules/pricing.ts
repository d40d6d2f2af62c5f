import {
  linePrices,
  lineQuantities,
  pricedQuantity,
  Quantities,
  writePrices,
} from '../../../../domain/purchase-line';
import { pricePer } from '../../lines/order-line';
import { LineaRecepcion } from '../reception-line';

/** Prices a line by what came of it, and gives its amount with VAT. It touches nothing but prices. */
export function RecalculaLinia(line: LineaRecepcion): string | number {
  const quantities = lineQuantities(line);
  const prices = linePrices(line, quantities, receivedQuantity(line, quantities), line.extra_data.peso_unid);
  line.precio_neto_calculado = prices.unit;
  return writePrices(line, prices);
}

/** What the cost of a line is for, after the currency in which it is paid. */
export const priceUnit = (line: LineaRecepcion, currency = '€'): string =>
  pricePer(currency, costIsFor(line));

/** Goods valued by volume are priced by their own one; a base unit has its price before any has come. */
function receivedQuantity(line: LineaRecepcion, quantities: Quantities): number {
  const { units, volume, equivalence } = quantities;
  if (line.tipo_valoracion === 'V') return units * volume;
  if (line.tipo_valoracion === 'B') return (units || 1) * equivalence;
  return pricedQuantity(line, quantities);
}

function costIsFor(line: LineaRecepcion): string | undefined {
  switch (line.tipo_valoracion) {
    case 'B':
      return line.extra_data.desc_umb;
    case 'C':
      return '';
    case 'P':
      return 'KG';
    case 'V':
      return 'LIT';
    default:
      return line.unidad_medida_des;
  }
}
