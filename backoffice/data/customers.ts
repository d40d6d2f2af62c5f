/** A restaurant that orders from the kitchen. */
export interface Cliente {
  empresa: string;
  codigo: string;
  nombre: string;
}

/**
 * Identified by `ruta`, not by `codigo` as customers are.
 */
export interface Ruta {
  empresa: string;
  ruta: string;
  nombre: string;
}

/**
 * Codes count up from '501' by position, so 'TABERNA EL ANCLA' is '502'. Append new names at the
 * end: inserting or removing one would give every later customer another code.
 */
export const customers = (): Cliente[] =>
  [
    'CASA MARINA PUERTO',
    'TABERNA EL ANCLA',
    "CAN BORRELL DE L'ESCORXADOR",
    'ASADOR LOS OLIVOS',
    'BODEGA SANTA EULALIA',
    'HOTEL MIRADOR DE LA BAHÍA',
    'CAFÉ DEL TEATRO',
    'LA CANTINA DE LOLA',
    'MESÓN DEL ARRIERO',
    'RESTAURANTE EL FARO',
    'SIDRERÍA IÑAKI',
    'COLEGIO SANT JORDI, COMEDOR',
    'LA TERRASSA DEL PARC',
    'MARISQUERÍA O GROVE',
    'HOTEL BALNEARIO DE LAS CALDAS, SALÓN DE BANQUETES Y TERRAZA DE VERANO',
    'CLUB NÁUTICO',
    'EL RINCÓN DE PEPA',
    'FONDA EUROPA',
    'GASTROBAR 1912',
    'LA ESQUINA DEL MERCADO',
    'CAN XIRGU',
    'CHIRINGUITO LA ROTONDA',
    'RESIDENCIA LOS ALMENDROS',
    'PIZZERÍA DA MARCO',
    'CERVECERÍA EL TONEL',
    'LA MASÍA DEL LLAC',
    'HOSPITAL COMARCAL, CAFETERÍA',
    'TASCA DE MANOLO',
    'LA BARRACA DE VICENT',
    'HOTEL PLAZA MAYOR',
  ].map((nombre, at) => ({ empresa: '1', codigo: String(501 + at), nombre }));

/**
 * These codes are written out and have gaps, so unlike those of the customers they do not depend
 * on the order of the rows.
 */
export const deliveryRoutes = (): Ruta[] => [
  { empresa: '1', ruta: '3', nombre: 'Costa y puerto' },
  { empresa: '1', ruta: '5', nombre: 'Centro histórico' },
  { empresa: '1', ruta: '7', nombre: 'Pueblos del interior' },
];
