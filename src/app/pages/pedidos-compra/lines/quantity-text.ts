/*
 * Joins boxes, units and kilos into one text, leaving out those that are zero or missing.
 */
import { formatQuantity, formatWeight } from '../../../domain/formats';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';

/** "2 Cajas / 3 Unidad / 12,500 KGs": only what there is of it. */
export function quantityText(
  unit: string | undefined,
  boxes: Numeric,
  units: Numeric,
  kilos: Numeric,
): string {
  // A zero passes through && and is filtered out below: 2, 0 and null give "2 Cajas".
  const parts = [
    numberOrZero(boxes) && `${formatQuantity(boxes)} Cajas`,
    numberOrZero(units) && `${formatQuantity(units)} ${unit ?? ''}`.trim(),
    numberOrZero(kilos) && formatWeight(kilos),
  ];
  return parts.filter(Boolean).join(' / ');
}
