export interface Proveedor {
  empresa: string;
  codigo: string;
  nom_comerc: string;
  nom_fis: string;
}

export interface Plantilla {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  /** '0' for a template of several providers. */
  proveedor: string;
  nom_comerc: string;
  cantidad_surtidos: number;
}

export interface IncidenciaCompra {
  codigo: string;
  nombre: string;
  /** JSON list of the values to choose from. */
  valores: string;
  /** 'N' no reason, 'O' a reason is a must, anything else leaves it open. */
  pedir_motivo: string;
  obligatoria: string;
  pedir_en_linea_pedido: string;
  valor_minimo: string;
  valor_maximo: string;
}

export const providers = (): Proveedor[] => [
  provider('11', 'Frutas Hermanos Soler', 'Soler Hermanos, S.L.'),
  provider('12', 'Cárnicas La Dehesa', 'La Dehesa Selección, S.A.'),
  provider('13', 'Lonja del Norte', 'Pescados Lonja del Norte, S.L.'),
  provider('14', 'Distribuciones Castell', 'Castell Hostelería, S.L.'),
  provider('15', 'Cocina Central', 'Casa Marina Elaborados, S.L.'),
  provider(
    '16',
    'Cooperativa Hortofrutícola y de Productos Ecológicos del Valle del Guadalhorce',
    'Cooperativa Hortofrutícola del Guadalhorce, S.C.A.',
  ),
];

const provider = (codigo: string, nom_comerc: string, nom_fis: string): Proveedor => ({
  empresa: '1',
  codigo,
  nom_comerc,
  nom_fis,
});

export const purchaseTemplates = (): Plantilla[] => [
  template('1', '1', 'Carne de la semana', '12', 'Cárnicas La Dehesa', 9),
  template('1', '2', 'Fruta y verdura diaria', '11', 'Frutas Hermanos Soler', 24),
  template('1', '3', 'Básicos de obrador', '0', 'Varios proveedores', 31),
  template('2', '4', 'Pescado Puerto', '13', 'Lonja del Norte', 7),
];

const template = (
  restaurante: string,
  codigo: string,
  nombre: string,
  proveedor: string,
  nom_comerc: string,
  cantidad_surtidos: number,
): Plantilla => ({ empresa: '1', restaurante, codigo, nombre, proveedor, nom_comerc, cantidad_surtidos });

export const purchaseIncidents = (): IncidenciaCompra[] => [
  incident('1', 'Entrega fuera de hora', ['Antes de hora', 'Con retraso'], { pedir_motivo: 'N' }),
  incident('2', 'Embalaje dañado', ['Caja rota', 'Palé caído', 'Otro'], { obligatoria: 'S' }),
  incident('3', 'Temperatura de llegada', [], {
    pedir_en_linea_pedido: 'S',
    valor_minimo: '-25',
    valor_maximo: '8',
  }),
  incident('4', 'Piezas golpeadas', [], { pedir_en_linea_pedido: 'S', valor_maximo: '2' }),
];

const incident = (
  codigo: string,
  nombre: string,
  values: string[],
  fields: Partial<IncidenciaCompra>,
): IncidenciaCompra => ({
  codigo,
  nombre,
  valores: JSON.stringify(
    values.map((valor, index) => ({
      codigo: String(index + 1),
      valor,
      pedir_motivo: valor === 'Otro' ? 'S' : 'N',
    })),
  ),
  pedir_motivo: 'S',
  obligatoria: 'N',
  pedir_en_linea_pedido: 'N',
  valor_minimo: '0',
  valor_maximo: '0',
  ...fields,
});
