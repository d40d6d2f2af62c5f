import { kilos, sum } from '../amounts.ts';
import { ingredient, takenLots, takenPiece } from './taken-lots.ts';
import { day } from './dates.ts';
import {
  detail,
  lotOf,
  production,
  type MateriaPrima,
  type Piece,
  type Produccion,
  type ProduccionSubproducto,
} from './production-records.ts';

export const producedSubproducts = (): ProduccionSubproducto[] => [
  besides('1204', '32', '33', [{ peso: '0.950' }, { peso: '0.900' }]),
];

const TUNA = [4.62, 3.88, 5.14, 4.27, 4.91, 3.64, 5.73, 4.05, 4.48, 5.32];
const TUNA_SELECTED = [4.55, 4.7, 4.4];
const LAMB = [1.78, 1.62, 1.94, 1.51, 2.08, 1.83, 1.69, 1.47, 1.9, 1.75];

const order = (kilograms: string, units: string) => ({
  pendiente_iniciar: 'S',
  codigo_empleado: '0',
  kilos_previstos: kilograms,
  unidades_previstas: units,
});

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
    materia_prima: [took('56', 'JS-3307', 1.44), took('57', 'L7720', 6, 1), took('51', 'HT-4471', 0.96)],
  }),
  production('1204', '32', '2', selected(), {
    pausada: 'S',
    materia_prima: [ingredient('43', selected().map(asTaken))],
  }),
  production('1205', '39', '4', pieces(6, 1.6), {
    area: '3',
    pausada: 'S',
    materia_prima: [took('61', 'QC-6643', 4.8), took('52', 'OV2281', 1.8), took('57', 'L7720', 2.1)],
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
  // Yesterday's classified pieces wait in the cold store: selecting and boning start with them.
  production('1196', '43', '2', [...sealed(730000, TUNA), ...sealed(730010, TUNA_SELECTED)], yesterday()),
  production('1197', '44', '1', sealed(730020, LAMB), yesterday()),
];

const pieces = (count: number, weight: number): Piece[] =>
  Array.from({ length: count }, () => ({ peso: kilos(weight) }));

const besides = (
  num_prod: string,
  articulo_produccion: string,
  art_asociado: string,
  pieces: (Piece & { es_tara?: string })[],
): ProduccionSubproducto => {
  const detalles = pieces.map((piece, at) => ({
    ...detail(String(at + 1), art_asociado, piece),
    es_tara: piece.es_tara ?? 'N',
  }));
  return {
    ...{
      empresa: '1',
      restaurante: '1',
      num_prod,
      num_lin: '1',
      articulo_produccion,
      art_asociado,
      detalles,
    },
    pesoVolRestado: kilos(sum(detalles.map(({ peso }) => peso))),
    unidRestadas: String(sum(detalles.map(({ unidades }) => unidades))),
  };
};

const sealed = (first: number, weights: number[]): Piece[] =>
  weights.map((weight, at) => ({ peso: kilos(weight), codigo_precinto: `BR${first + at}` }));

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
