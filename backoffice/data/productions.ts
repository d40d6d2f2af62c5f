/*
 * Builds anew, at each call, the production orders in their various states and the by-products
 * that some of them gave. Small helpers turn plain weights into pieces, `production` and `besides`
 * fill in the remaining fields and totals, and the finished records are appended from their own
 * module. Records refer to one another by production number, article and seal, so a number changed
 * in one place has to change wherever it is repeated. The helpers are constants declared below the
 * two exported functions, which therefore can only be called once the module has loaded.
 */
import { kilos } from '../goods/amounts.ts';
import { day } from './dates.ts';
import { finishedProductions, finishedSubproducts } from './finished-productions.ts';
import {
  besides,
  lotOf,
  production,
  type MateriaPrima,
  type Piece,
  type Produccion,
  type ProduccionSubproducto,
} from './production-records.ts';
import { ingredient, takenLots, takenPiece } from './taken-lots.ts';

/**
 * Number and article repeat those of the production in the list below, such as 1214 with 74. The
 * negative tare lowers the weight but brings no unit: 0.850 - 0.200 + 0.640 + 0.710 + 0.580 gives
 * 2.58 kg in 4 units for article 75.
 */
export const producedSubproducts = (): ProduccionSubproducto[] => [
  besides('1204', '32', '33', [{ peso: '0.950' }, { peso: '0.900' }]),
  // The tub of the first box was weighed along with the meat.
  besides('1214', '74', '75', [
    { peso: '0.850', num_caja: '1' },
    { peso: '-0.200', num_caja: '1', unidades: '0', es_tara: 'S' },
    { peso: '0.640', num_caja: '1' },
    { peso: '0.710', num_caja: '1' },
    { peso: '0.580', num_caja: '2' },
  ]),
  besides('1214', '74', '76', pieces(2, 1)),
  ...finishedSubproducts(),
];

/**
 * Adds up to 4.88 kg; with 2.58 kg of article 75 and 2 kg of 76, production 1214 stays within the
 * 9.6 kg that it took.
 */
const ENTRECOTES = [1.24, 1.18, 1.31, 1.15];
/**
 * Ten weights use up the seals BR730000 to BR730009; an eleventh would repeat the first seal of
 * the selected pieces.
 */
const TUNA = [4.62, 3.88, 5.14, 4.27, 4.91, 3.64, 5.73, 4.05, 4.48, 5.32];
/**
 * Both the sealed pieces of 1196 and the pieces read by 1204 come from this list, and the position
 * decides the seal: 4.4 is BR730012 in both.
 */
const TUNA_SELECTED = [4.55, 4.7, 4.4];
/**
 * Sealed from BR730020 on, in this order.
 */
const LAMB = [1.78, 1.62, 1.94, 1.51, 2.08, 1.83, 1.69, 1.47, 1.9, 1.75];

/**
 * Replaces what `production` derives: without pieces the forecast would be zero. The employee
 * becomes '0' while `cod_preparador` keeps the one passed in, so 1206 has nobody at work and '1'
 * as its preparer.
 */
const order = (kilograms: string, units: string) => ({
  pendiente_iniciar: 'S',
  codigo_empleado: '0',
  kilos_previstos: kilograms,
  unidades_previstas: units,
});

/**
 * The fields in the last argument win over the derived ones, and a stated `fecha` also moves the
 * lot: 1198 gets yesterday's date followed by 98. An empty `lote` has to be stated, as in 1208,
 * because a lot is derived otherwise.
 */
export const productions = (): Produccion[] => [
  production('1201', '21', '1', pieces(5, 2.496), {
    idBalanza: '1',
    nombre_balanza: 'Mesa de producción',
    materia_prima: [took('55', 'TR-5510', 8.25), took('28', lotOf('1192', day(-1)).lote, 4.5)],
  }),
  production('1202', '28', '1', pieces(6, 3), {
    pausada: 'S',
    materia_prima: [took('54', 'T24-118', 17.4, 5), took('60', 'AOVE-17', 0.9)],
  }),
  production('1203', '25', '2', pieces(12, 0.84), {
    materia_prima: [took('56', 'JS-3307', 1.44), took('57', 'L7720', 7.8, 1), took('51', 'HT-4471', 0.96)],
  }),
  production('1204', '32', '2', selected(), {
    pausada: 'S',
    materia_prima: [ingredient('43', selected().map(asTaken))],
  }),
  production('1205', '39', '4', pieces(6, 1.6), {
    area: '3',
    pausada: 'S',
    materia_prima: [took('61', 'QC-6643', 5.4), took('52', 'OV2281', 1.8), took('57', 'L7720', 2.7)],
  }),
  production('1198', '24', '3', pieces(40, 0.18), { fecha: day(-1), finalizada: 'S' }),
  production('1199', '40', '3', pieces(24, 0.13), { fecha: day(-1), anulada: 'S', finalizada: 'S' }),
  production('1206', '26', '1', [], order('22.000', '10')),
  production('1207', '37', '4', [], { ...order('15.000', '60'), area: '3' }),
  production('1208', '30', '3', [], {
    ...order('0.000', '0'),
    area: '2',
    lote: '',
    lote_formateado: '',
    fecha: day(1),
  }),
  production('1209', '21', '1', [], order('25.000', '10')),
  production('1210', '24', '3', [], order('9.000', '50')),
  production('1211', '31', '3', [], { ...order('11.000', '10'), area: '2' }),
  production('1212', '32', '2', [], { ...order('18.000', '4'), area: '2' }),
  production('1213', '35', '4', [], {
    ...order('12.500', '5'),
    area: '2',
    tipo_escandallo: '1',
    tipo_escandallo_desc: 'Producción para eventos',
    fecha: day(1),
  }),
  // Joan has one for every way to end.
  production('1214', '74', '4', ENTRECOTES.map(asPiece), {
    pausada: 'S',
    materia_prima: [took('84', 'LB-2207', 9.6, 2)],
  }),
  production('1215', '82', '4', pieces(8, 0.31), {
    area: '3',
    materia_prima: [took('85', 'QM-118', 2.6, 1)],
  }),
  production('1216', '31', '4', pieces(5, 1.12), {
    area: '2',
    num_calidad_inicial: '3',
    materia_prima: [took('64', 'SN-80342', 8.5, 2)],
  }),
  production('1217', '28', '4', pieces(3, 3), {
    idBalanza: '2',
    nombre_balanza: 'Plataforma de recepción',
    materia_prima: [took('54', 'T24-131', 9)],
  }),
  production('1218', '80', '4', [], {
    materia_prima: [
      took('68', 'HUERTA-24', 6),
      took('69', 'HUERTA-22', 4),
      took('54', 'T24-131', 2.4),
      took('60', 'AOVE-17', 0.4),
    ],
  }),
  production('1219', '79', '4', [], {
    area: '2',
    materia_prima: [took('54', 'T24-131', 18), took('69', 'HUERTA-22', 4), took('60', 'AOVE-17', 1.2)],
  }),
  production('1220', '37', '4', [], {
    area: '3',
    materia_prima: [took('51', 'HT-4471', 6), took('60', 'AOVE-17', 0.4)],
  }),
  // Yesterday's orders of manufacture wait for their final labels.
  production('1186', '80', '4', [provisional('18.400', 3)], unlabelled('1')),
  production('1187', '81', '4', [provisional('9.000', 60)], unlabelled('3')),
  production('1188', '79', '4', [provisional('24.480', 24)], unlabelled('1')),
  // Yesterday's classified pieces wait in the cold store: selecting and boning start with them.
  production('1196', '43', '2', [...sealed(730000, TUNA), ...sealed(730010, TUNA_SELECTED)], yesterday()),
  production('1197', '44', '1', sealed(730020, LAMB), yesterday()),
  ...finishedProductions(),
];

/**
 * The weight is that of one piece, not of the batch: five of 2.496 come to 12.48 kg. Pieces name
 * no units, so each counts as one.
 */
const pieces = (count: number, weight: number): Piece[] =>
  Array.from({ length: count }, () => ({ peso: kilos(weight) }));

/**
 * Seals run on from `first`, so the ranges of two calls must not overlap: 730010 with three
 * weights ends at BR730012.
 */
const sealed = (first: number, weights: number[]): Piece[] =>
  weights.map((weight, at) => ({ peso: kilos(weight), codigo_precinto: `BR${first + at}` }));

/**
 * Takes the weight alone, so it can be handed to `map` directly; the index that comes along is
 * ignored.
 */
const asPiece = (weight: number): Piece => ({ peso: kilos(weight) });

/** What an order of manufacture came to at its end. */
const provisional = (peso: string, units: number): Piece => ({
  ...{ peso, unidades: String(units), detalle_fake: 'S', fecha_hora_impresion: '' },
});

/**
 * Finished and yet waiting for the definitive close: both flags are 'S' at once.
 */
const unlabelled = (area: string) => ({ ...yesterday(), area, pendiente_cierre_definitivo: 'S' });

/**
 * A function, so that the date is worked out at each call and not once at loading.
 */
const yesterday = () => ({ fecha: day(-1), finalizada: 'S' });

/** The classified pieces that a selection production has read. */
const selected = () =>
  TUNA_SELECTED.map((weight, at) => ({
    peso: kilos(weight),
    codigo_precinto_seleccion: `BR${730010 + at}`,
  }));

const asTaken = ({ peso, codigo_precinto_seleccion: precinto }: ReturnType<typeof selected>[number]) =>
  takenPiece({
    ...{ precinto, peso, units: 1 },
    produccion_clave: '1196_1',
    produccion_lote: lotOf('1196', day(-1)).lote,
  });

/** What a production under way has taken: the stock is down by it already. */
const took = (articulo: string, lote: string, weight: number, units = 0): MateriaPrima =>
  ingredient(articulo, takenLots({ art_asociado: articulo, lotes: [lote], pesos: [weight], units: [units] }));
