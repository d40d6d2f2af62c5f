/*
 * Builds the lots in stock and the seals of suppliers, with dates counted from today. lots joins a
 * fixed list, what dispatchLots gives for two restaurants and what finishedLots derives from
 * productions. They all pass through lot, which puts goods in restaurant 1; inMarket or a later
 * spread moves them elsewhere. Record numbers are handed out by range, 101 on for the fixed list,
 * then from 201, 301 and 401, and a range must not grow into the next.
 */
import { sum } from '../goods/amounts.ts';
import { day } from './dates.ts';
import { finishedProductions, finishedSubproducts } from './finished-productions.ts';
import { isSame, lotOf } from './production-records.ts';

export interface StockLotes {
  empresa: string;
  restaurante: string;
  almacen: string;
  articulo: string;
  /**
   * Tells lots apart even where article and lot code are the same, as with records 134 and 146.
   */
  idRegistro: string;
  lote: string;
  fecha_entrada: string;
  /** '0000-00-00' when the lot does not expire. */
  fecha_caducidad: string;
  /**
   * Can be zero or negative: a lot that is used up or counted short stays in the list.
   */
  unidades: string;
  /**
   * The weight of the whole lot, not of one unit: record 101 has 3 units and 75.000.
   */
  kgs: string;
  litros: string;
}

/** A tie that a supplier has fixed to a piece; the production that classifies the piece records it. */
export interface BridaProveedor {
  empresa: string;
  precinto: string;
}

/**
 * Takes the code from the production's number and day, so that it follows the calendar instead of
 * being fixed text. Days before today are negative.
 */
const made = (num_prod: string, days: number) => lotOf(num_prod, day(days)).lote;

/**
 * Builds new objects at each call. A lot added by hand needs a free number below 201, in the
 * market too, since inMarket keeps the number.
 */
export const lots = (): StockLotes[] => [
  lot('101', '51', 'HT-4471', -20, 160, 3, 75),
  lot('102', '52', 'OV2281', -3, 18, 20, 20),
  lot('103', '53', 'MB-0932', -9, 50, 14, 14),
  lot('104', '54', 'T24-118', -30, 400, 12, 48),
  lot('105', '55', 'TR-5510', -1, 3, 5, 22.4),
  lot('106', '55', 'TR-5498', -3, 1, 2, 6.15),
  lot('107', '56', 'JS-3307', -12, 45, 8, 8),
  lot('108', '57', 'L7720', -5, 60, 9, 54),
  lot('109', '58', 'LONJA-0912', -1, 2, 7, 18.7),
  lot('110', '59', 'PA-220', -6, 25, 9, 90),
  lot('111', '60', 'AOVE-17', -40, 500, 9, 41.22),
  lot('112', '61', 'QC-6643', -4, 30, 8, 16),
  lot('113', '55', 'TR-5461', -8, -2, 0, 0),
  lot('114', '54', 'T24-131', -8, 430, 24, 96),
  lot('115', '57', 'L7741', -1, 64, 4, 24),
  lot('116', '64', 'SN-80342', -1, 5, 4, 19.85),
  lot('117', '64', 'SN-80297', -3, 2, 1, 4.62),
  lot('118', '65', 'ATR-0615', -1, 4, 12, 57.3),
  lot('119', '66', 'CL-1187', -2, 4, 24, 43.1),
  lot('120', '67', 'PC-0471', -1, 5, 18, 34.4),
  lot('121', '67', 'PC-0466', -2, 3, 6, 11.2),
  lot('122', '68', 'HUERTA-24', -1, 8, 60, 18),
  lot('123', '69', 'HUERTA-22', -2, 9, 56, 14),
  lot('124', '70', 'SM-003', -90, null, 25, 25),
  lot('125', '71', 'AZ-5521', -45, 700, 40, 40),
  lot('126', '72', 'CH70-118', -25, 240, 6, 15),
  lot('127', '73', 'H-2291', -4, 17, 180, 10.8),
  lot('128', '73', 'H-2304', -1, 20, 360, 21.6),
  lot('129', '28', made('1181', -2), -2, 5, 6, 18),
  lot('130', '28', made('1192', -1), -1, 6, 4, 12),
  lot('131', '36', made('1193', -1), -1, 3, 5, 25),
  lot('132', '29', made('1194', -1), -1, 9, 8, 8),
  // What yesterday's productions have given.
  lot('134', '43', made('1196', -1), -1, 4, 10, 46.04),
  lot('135', '44', made('1197', -1), -1, 5, 10, 17.57),
  lot('136', '24', made('1198', -1), -1, 5, 40, 7.2),
  lot('137', '80', made('1186', -1), -1, 4, 3, 18.4),
  lot('138', '81', made('1187', -1), -1, 6, 60, 9),
  lot('139', '79', made('1188', -1), -1, 5, 24, 24.48),
  lot('140', '84', 'LB-2207', -2, 12, 4, 24.6),
  lot('141', '85', 'QM-118', -15, 90, 6, 18.2),
  inMarket(lot('142', '51', 'HT-4480', -6, 150, 2, 50)),
  inMarket(lot('143', '66', 'CL-1190', -1, 5, 3, 5.45)),
  inMarket(lot('144', '67', 'PC-0475', -1, 5, 7, 13.2)),
  inMarket(lot('145', '73', 'H-2310', -2, 19, 95, 5.7)),
  // The central kitchen keeps some of its classified pieces here.
  inMarket(lot('146', '43', made('1196', -1), -1, 4, 10, 46.04)),
  inMarket(lot('147', '44', made('1197', -1), -1, 5, 10, 17.57)),
  // Counted short: its units have gone, its weight has not.
  lot('133', '60', 'AOVE-15', -80, 430, -1, 3.2),
  ...dispatchLots('1'),
  ...dispatchLots('3'),
  ...finishedLots(),
];

/** What a kitchen sends to those who order from it: much of a new lot, OB-2401 or ME-2401, and the rest of an old one. */
export function dispatchLots(restaurante: string): StockLotes[] {
  const [first, mark] = restaurante === '1' ? [201, 'OB'] : [301, 'ME'];
  // Two lots for each article, numbered once their position is known. Article 24 gives OB-2401
  // with 400 units and 72.000 kg as record 201, then OB-2402 with 2 units and 0.360 kg as 202. The
  // bigger must stay first, because the orders look for an article's first lot.
  const lots = DISPATCHED.flatMap(([articulo, units, kgs]) => [
    lot('', articulo, `${mark}-${articulo}01`, -1, 12, units, units * kgs),
    lot('', articulo, `${mark}-${articulo}02`, -4, 9, 2, 2 * kgs),
  ]).map((one, at) => ({ ...one, idRegistro: String(first + at) }));
  return restaurante === '1' ? lots : lots.map(inMarket);
}

/** What the productions of the last days have given. */
function finishedLots(): StockLotes[] {
  const subproducts = finishedSubproducts();
  // A subproduct is a copy of its production with article, units and weight replaced, so it keeps
  // the lot, date, restaurant and warehouse.
  const goods = finishedProductions().flatMap((production) => [
    production,
    ...subproducts
      .filter((one) => isSame(one, production))
      .map((one) => ({
        ...production,
        articulo: one.art_asociado,
        unidades: one.unidRestadas,
        peso: one.pesoVolRestado,
      })),
  ]);
  // Records without units are dropped before grouping. Those of the same restaurant, article and
  // lot become one lot in stock, so repeated productions don't list it twice.
  const lots = Map.groupBy(
    goods.filter(({ unidades }) => Number(unidades)),
    ({ restaurante, articulo, lote }) => `${restaurante}/${articulo}/${lote}`,
  );
  return [...lots.values()].map((parts, at) => {
    // The warehouse and date are not part of the group's key, so those of its first record stand
    // for all. A group has at least one.
    const { restaurante, almacen, articulo, lote, fecha } = parts[0]!;
    const units = sum(parts.map(({ unidades }) => unidades));
    const weight = sum(parts.map(({ peso }) => peso));
    // The spread sets restaurant 1 and today as defaults; the fields after it put the production's
    // own place and date instead, so they must come last.
    return {
      ...lot(String(401 + at), articulo, lote, 0, 6, units, weight),
      restaurante,
      almacen,
      fecha_entrada: fecha,
    };
  });
}

/** Units, and kilograms of each. */
const DISPATCHED: [articulo: string, units: number, kgs: number][] = [
  ['24', 400, 0.18],
  ['25', 240, 0.84],
  ['74', 60, 1.2],
  ['77', 120, 0.1],
  ['81', 600, 0.15],
  ['82', 90, 0.3],
];

/**
 * entered and expires are days from today: -8 and -2 make a lot that came eight days ago and
 * expired two days ago. null means that it does not expire.
 */
const lot = (
  idRegistro: string,
  articulo: string,
  lote: string,
  entered: number,
  expires: number | null,
  units: number,
  kgs: number,
): StockLotes => ({
  empresa: '1',
  restaurante: '1',
  almacen: '1',
  articulo,
  idRegistro,
  lote,
  fecha_entrada: day(entered),
  fecha_caducidad: expires === null ? '0000-00-00' : day(expires),
  unidades: String(units),
  kgs: kgs.toFixed(3),
  litros: '0.000',
});

const inMarket = (lot: StockLotes): StockLotes => ({ ...lot, restaurante: '3', almacen: '6' });

/**
 * Runs from BR730000 to BR730059.
 */
export const supplierSeals = (): BridaProveedor[] =>
  Array.from({ length: 60 }, (_, at) => ({ empresa: '1', precinto: `BR${730000 + at}` }));
