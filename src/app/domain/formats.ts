import type { Numeric } from '../models/numeric';
import { numberOrZero, roundTo } from './rounding';

/** A text as searches compare it: "Salmón" is found by "salmon". */
export const searchable = (text: string): string =>
  text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** The records that hold the term in any value, at any depth. */
export function filterRecords<List extends readonly object[] | null | undefined>(
  records: List,
  term: string | null | undefined,
): List {
  if (!term || !records) return records;
  const wanted = searchable(term);
  return records.filter((record) => searchText(record).includes(wanted)) as readonly object[] as List;
}

/** All that a record says, at any depth, as searches compare it. A long list makes it once, not at every key. */
export const searchText = (record: object): string => searchable(valuesOf(record, new Set()).join('\n'));

/** What was read before is passed over: records may refer to each other in a circle. */
function valuesOf(record: object, read: Set<object>): unknown[] {
  if (read.has(record)) return [];
  read.add(record);
  return Object.values(record).flatMap((value: unknown) =>
    typeof value === 'object' && value ? valuesOf(value, read) : [value],
  );
}

/** A quantity without the zeros that end its decimals: a text while it has decimals, else a number. */
export function trimZeros(value: Numeric): number | string {
  if (typeof value === 'number') return value;
  const [, whole, decimals = ''] = /(?=\.?\d)(\d*)\.?(\d*)/.exec(value ?? '') ?? [];
  const sign = Number.parseFloat(value ?? '') < 0 ? '-' : '';
  const fraction = decimals.replace(/0+$/, '');
  if (fraction) return `${sign}${Number(whole)}.${fraction}`;
  return Number(`${sign}${Number(whole ?? 0)}`) + 0;
}

/** A quantity or amount in the Spanish manner: whole, or with two decimals. */
export function formatNumber(value: Numeric, decimals?: number): string | number | null {
  return format(value, 2, (rounded) => (Number.isInteger(rounded) ? 0 : 2), decimals);
}

/** A cost or weight in the Spanish manner: with two decimals, or four when it needs them. */
export function formatPreciseNumber(value: Numeric, decimals?: number): string | number | null {
  return format(value, 4, preciseDecimals, decimals);
}

/** A count or volume as the production screens show it: whole, or with three decimals, or four when it needs them. */
export function formatQuantity(value: Numeric): string {
  const quantity = roundTo(numberOrZero(value), 4);
  if (Number.isInteger(quantity)) return SPANISH[0].format(quantity);
  return SPANISH[roundTo(quantity, 3) === quantity ? 3 : 4].format(quantity);
}

/** A number as people type it: with a comma, and no more decimals than it has. */
export const formatTyped = (value: Numeric): string => String(numberOrZero(value)).replace('.', ',');

/** What stands after kilograms. */
export const KG = 'KGs';

/**
 * Kilograms as scales show them: always to the gram, so that the figures of a list stand in line; tenths of a gram where
 * there are any. Without a unit it stands somewhere near.
 */
export function formatWeight(value: Numeric, unit = KG): string {
  const weight = roundTo(numberOrZero(value), 4);
  const text = SPANISH[roundTo(weight, 3) === weight ? 3 : 4].format(weight);
  return unit ? `${text}\u00a0${unit}` : text;
}

/** A number in the manner of the back office: with a point. A comma between thousands would be read as the other one. */
export const formatDecimal = (value: Numeric, minimum = 0, maximum = 3): string =>
  new Intl.NumberFormat('en-US', {
    minimumFractionDigits: minimum,
    maximumFractionDigits: maximum,
    useGrouping: false,
  }).format(numberOrZero(value));

/** The day of a date that begins YYYY-MM-DD, as people write it; "" for none, which the server writes in zeros. */
export function formatDay(date: string | null | undefined): string {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(date ?? '') ?? [];
  return Number(year) ? `${day}/${month}/${year}` : '';
}

/** The same with the time of day that follows it. */
export function formatDayAndTime(date: string | null | undefined): string {
  const day = formatDay(date);
  return day && `${day} ${date?.slice(11, 19)}`.trim();
}

/** As YYYY-MM-DD: the day on the device's own clock. */
export const today = (): string => dayFromToday(0);

/** The same so many days later, or earlier with a minus. */
export function dayFromToday(days: number): string {
  const day = new Date();
  day.setDate(day.getDate() + days);
  return day.toLocaleDateString('sv-SE');
}

/** A moment, or now, as the server writes it: YYYY-MM-DD HH:mm:ss in the device's own time. */
export const timeStamp = (moment = new Date()): string => moment.toLocaleString('sv-SE');

/** Rounds first, then writes; decimals asked for are written plainly, with a point. */
function format(
  value: Numeric,
  precision: number,
  decimalsOf: (rounded: number) => 0 | 2 | 4,
  decimals = 0,
): string | number | null {
  if (value === 0) return 0;
  if (value === null || value === undefined) return null;
  if (Number.isInteger(value)) return SPANISH[0].format(Number(value));
  const rounded = roundTo(Number(value), precision);
  if (Number.isNaN(rounded)) return null;
  if (Number.isInteger(decimals) && decimals > 0) return rounded.toFixed(decimals);
  return SPANISH[decimalsOf(rounded)].format(rounded);
}

/** Third and fourth decimals of 00 or 99 are taken for the noise of a binary fraction. */
function preciseDecimals(value: number): 2 | 4 {
  const fraction = String(Math.abs(value - Math.trunc(value)));
  return fraction.length < 5 || /^(00|99)/.test(fraction.slice(4)) ? 2 : 4;
}

const spanish = (decimals: number) =>
  new Intl.NumberFormat('es-ES', { minimumFractionDigits: decimals, maximumFractionDigits: decimals });

// Making a formatter is slow, and long lists format on every row.
const SPANISH = { 0: spanish(0), 2: spanish(2), 3: spanish(3), 4: spanish(4) };
