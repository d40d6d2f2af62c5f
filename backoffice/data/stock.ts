import { day } from './dates.ts';

export interface StockLotes {
  empresa: string;
  restaurante: string;
  almacen: string;
  articulo: string;
  idRegistro: string;
  lote: string;
  fecha_entrada: string;
  /** '0000-00-00' when the lot does not expire. */
  fecha_caducidad: string;
  unidades: string;
  kgs: string;
  litros: string;
}

export const lots = (): StockLotes[] => [
  lot('101', '51', 'HT-4471', -20, 160, '75.000'),
  lot('102', '52', 'OV2281', -3, 18, '20.000'),
  lot('103', '53', 'MB-0932', -9, 50, '14.000'),
  lot('104', '54', 'T24-118', -30, 400, '48.000'),
  lot('105', '55', 'TR-5510', -1, 3, '22.400'),
  lot('106', '55', 'TR-5498', -3, 1, '6.150'),
  lot('107', '56', 'JS-3307', -12, 45, '8.000'),
  lot('108', '57', 'L7720', -5, 60, '54.000'),
  lot('109', '58', 'LONJA-0912', -1, 2, '18.700'),
  lot('110', '59', 'PA-220', -6, 25, '90.000'),
  lot('111', '60', 'AOVE-17', -40, 500, '41.220'),
  lot('112', '61', 'QC-6643', -4, 30, '16.000'),
  lot('113', '55', 'TR-5461', -8, -2, '0.000'),
];

const lot = (
  idRegistro: string,
  articulo: string,
  lote: string,
  entered: number,
  expires: number,
  kgs: string,
): StockLotes => ({
  empresa: '1',
  restaurante: '1',
  almacen: '1',
  articulo,
  idRegistro,
  lote,
  fecha_entrada: day(entered),
  fecha_caducidad: day(expires),
  unidades: '0',
  kgs,
  litros: '0.000',
});
