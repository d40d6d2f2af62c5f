/*
 * Lists the cost figures of an order line as label, value and, for prices, the unit they refer to.
 * The two prices come first and are there for any line; average weight and conversion follow only
 * where they apply.
 */
import { formatWeight } from '../../../../domain/formats';
import { numberOrZero } from '../../../../domain/rounding';
import { Figure, figure, money } from '../../lines/line-figures';
import { pricePer } from '../../lines/order-line';
import { LineaNueva, priceUnit } from '../order/new-line';

/** What follows from the price of a line, and from how much of it is ordered. */
export function costFigures(line: LineaNueva, currency: string): Figure[] {
  const { extra_data, equivalencia_con_umb, unids_totales = 0 } = line;
  const { desc_umb, descripcion_umb_umc, tipo_precio_coste, peso_medio_unid_surtido } = extra_data;
  // A missing or zero equivalence counts as 1, which leaves out the conversion rows. With 6 and 3
  // units in total, they show 6 and 18.
  const equivalence = numberOrZero(equivalencia_con_umb) || 1;
  const figures: Figure[] = [
    ['NET_PRICE', money(line.precio_neto_calculado, currency), priceUnit(line, currency)],
    ['PRICE_TO_UMB', money(line.precio_equiv_umb_calculado, currency), pricePer(currency, desc_umb)],
  ];
  if (tipo_precio_coste === 'P') figures.push(['WEIGHT_AVG', formatWeight(peso_medio_unid_surtido)]);
  if (equivalence !== 1 && descripcion_umb_umc) {
    figures.push(
      ['CONVERSION_FACT', figure(equivalence, descripcion_umb_umc)],
      ['TOTAL_QTY', figure(unids_totales * equivalence, desc_umb ?? '')], // those in boxes too
    );
  }
  return figures;
}
