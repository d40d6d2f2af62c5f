import { day } from './dates.ts';

/** A line of a production order; replies put the article's record in the place of its code. */
export interface Produccion {
  empresa: string;
  restaurante: string;
  almacen: string;
  num_prod: string;
  num_lin: string;
  articulo: string;
  lote: string;
  lote_formateado: string;
  fecha: string;
  hora: string;
  area: string;
  codigo_empleado: string;
  /** Who is to produce an order that nobody has started. */
  cod_preparador: string;
  /** '0' when no scale holds it. */
  idBalanza: string;
  nombre_balanza: string;
  pendiente_iniciar: string;
  pausada: string;
  finalizada: string;
  anulada: string;
  pendiente_cierre_definitivo: string;
  peso: string;
  unidades: string;
  etiquetas_impresas: string;
  kilos_previstos: string;
  unidades_previstas: string;
}

/** What a production line gave besides its article. */
export interface ProduccionSubproducto {
  empresa: string;
  restaurante: string;
  num_prod: string;
  num_lin: string;
  articulo_produccion: string;
  art_asociado: string;
  pesoVolRestado: string;
  unidRestadas: string;
}

export const producedSubproducts = (): ProduccionSubproducto[] => [
  {
    empresa: '1',
    restaurante: '1',
    num_prod: '1204',
    num_lin: '1',
    articulo_produccion: '32',
    art_asociado: '33',
    pesoVolRestado: '1.850',
    unidRestadas: '2',
  },
];

const PENDING = { pendiente_iniciar: 'S', codigo_empleado: '0' };

export const productions = (): Produccion[] => [
  production('1201', '21', '1', '12.480', 5, { idBalanza: '1', nombre_balanza: 'Mesa de producción' }),
  production('1202', '28', '1', '18.000', 6, { pausada: 'S' }),
  production('1203', '25', '2', '10.080', 12, {}),
  production('1204', '32', '2', '13.650', 3, { pausada: 'S' }),
  production('1205', '39', '4', '9.600', 6, { area: '3', pausada: 'S' }),
  production('1198', '24', '3', '7.200', 40, { fecha: day(-1), finalizada: 'S' }),
  production('1199', '40', '3', '3.120', 24, { fecha: day(-1), anulada: 'S', finalizada: 'S' }),
  production('1206', '26', '1', '0.000', 0, {
    ...PENDING,
    kilos_previstos: '22.000',
    unidades_previstas: '10',
  }),
  production('1207', '37', '4', '0.000', 0, {
    ...PENDING,
    area: '3',
    kilos_previstos: '15.000',
    unidades_previstas: '60',
  }),
  production('1208', '30', '3', '0.000', 0, {
    ...PENDING,
    area: '2',
    lote: '',
    lote_formateado: '',
    fecha: day(1),
  }),
];

function production(
  num_prod: string,
  articulo: string,
  employee: string,
  peso: string,
  units: number,
  fields: Partial<Produccion>,
): Produccion {
  const lote = `${day().replaceAll('-', '').slice(2)}${num_prod.slice(-2)}`;
  return {
    empresa: '1',
    restaurante: '1',
    almacen: '1',
    num_prod,
    num_lin: '1',
    articulo,
    lote,
    lote_formateado: `${lote.slice(0, 6)}-${lote.slice(6)}`,
    fecha: day(),
    hora: '08:15:00',
    area: '1',
    codigo_empleado: employee,
    cod_preparador: employee,
    idBalanza: '0',
    nombre_balanza: '',
    pendiente_iniciar: 'N',
    pausada: 'N',
    finalizada: 'N',
    anulada: 'N',
    pendiente_cierre_definitivo: 'N',
    peso,
    unidades: String(units),
    etiquetas_impresas: String(units),
    kilos_previstos: peso,
    unidades_previstas: String(units),
    ...fields,
  };
}
