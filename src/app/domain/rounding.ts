import type { Numeric } from '../models/numeric';

/** The server says nothing in three ways. */
export const isGiven = (value: Numeric): boolean => value !== '' && value !== null && value !== undefined;

/** A number of labels or pieces: whole, from 1 up. */
export const isCount = (value: number | null): boolean => Number.isSafeInteger(value) && Number(value) > 0;

/** The value itself, or 0 when it is missing or doesn't read as a number. */
export function setToZeroIfUndefined(value: Numeric): number | string {
  return value === null || value === undefined || value === '' || Number.isNaN(Number(value)) ? 0 : value;
}

export const numberOrZero = (value: Numeric): number => Number(setToZeroIfUndefined(value));

/** The value as a number, or 0 when it is above the maximum. */
export function limitNumericValue(value: Numeric, maximum: number): number {
  const number = Number(value);
  return number > maximum ? 0 : number;
}

/** Rounds halves away from zero, as the exact binary value stands: 1.005 is a little less than a half. */
export const roundTo = (value: number, decimals: Numeric): number =>
  Number(value.toFixed(decimalCount(decimals))) + 0;

/** Of weights or units, without the noise of binary fractions. */
export const sum = (amounts: Numeric[]): number =>
  roundTo(
    amounts.reduce<number>((total, amount) => total + numberOrZero(amount), 0),
    4,
  );

/**
 * An amount as text. Given cost decimals, an amount that needs more than its own decimals is rounded to
 * these and shows them all: with 2 and 4, 1.5 reads "1.50" and 5.775 reads "5.7750".
 */
export function Redondea(value: Numeric, decimals?: Numeric, costDecimals?: Numeric): string {
  const shown = decimalCount(given(decimals, 2));
  const exact = costPrecision(decimals, costDecimals);
  const scale = 10 ** exact;
  // Math.round takes halves upwards; adding 0 turns its -0 into 0.
  const rounded = Math.round(numberOrZero(value) * scale) / scale + 0;
  const short = rounded.toFixed(shown);
  return Number(short) === rounded ? short : rounded.toFixed(exact);
}

/** To how many decimals a cost is worked out. The back office writes -1 for none of its own. */
export const costPrecision = (decimals: Numeric, costDecimals: Numeric): number =>
  decimalCount(Number(given(costDecimals, -1)) === -1 ? given(decimals, 2) : costDecimals);

const given = (value: Numeric, otherwise: number) => (isGiven(value) ? value : otherwise);

const decimalCount = (decimals: Numeric) => Math.max(0, Math.trunc(numberOrZero(decimals)));
