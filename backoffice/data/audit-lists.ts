/**
 * Supplies the fixed lists that tasks refer to by code: control plans, corrective actions, zones
 * and classes of chapters. Each call builds a new list, so a caller may change what it gets. The
 * codes are strings and tie the lists to the tasks: the first digit of a chapter's code is its
 * plan, and a record finds the name of its zone by restaurant and code together.
 */
export interface PlanControl {
  codigo: string;
  nombre: string;
}

export interface AccionCorrectora {
  codigo: string;
  accion: string;
}

/** A part of a restaurant that one person walks through. */
export interface Zona {
  empresa: string;
  restaurante: string;
  /**
   * Unique only within its restaurant: '1' is 'Cámaras' in the first and 'Cocina' in the second.
   */
  codigo: string;
  nombre: string;
  situacion: string;
}

export interface ClaseCapitulo {
  /**
   * A task takes the first digit of its own code as its class unless it names another.
   */
  codigo: string;
  nombre: string;
  /** Path of its picture below the server's address; '' for none. */
  image: string;
}

export const controlPlans = (): PlanControl[] => [
  { codigo: '1', nombre: 'Control de temperaturas' },
  { codigo: '2', nombre: 'Limpieza y desinfección' },
  { codigo: '3', nombre: 'Control de producción' },
  { codigo: '4', nombre: 'Mantenimiento de instalaciones, agua potable y prevención de plagas' },
  { codigo: '5', nombre: 'Preparación de pedidos' },
  { codigo: '6', nombre: 'Formación del personal' },
];

/**
 * The code is the position, from 1. Putting an action in between would shift the codes that the
 * records list and that the comments in the history are keyed by.
 */
export const correctiveActions = (): AccionCorrectora[] =>
  [
    'Ajustar el termostato y volver a medir en 30 minutos',
    'Trasladar el género a otra cámara',
    'Desechar el producto y anotar la merma',
    'Avisar al servicio técnico',
    'Repetir la limpieza',
    'Seguir cociendo hasta alcanzar la temperatura',
    'Devolver la mercancía al proveedor y pedir que firme el albarán con la incidencia',
  ].map((accion, at) => ({ codigo: String(at + 1), accion }));

export const zones = (): Zona[] => [
  zone('1', '1', 'Cámaras'),
  zone('1', '2', 'Cocina caliente'),
  zone('1', '3', 'Muelle de carga y almacén de productos de limpieza'),
  { ...zone('1', '4', 'Obrador antiguo'), situacion: 'B' },
  zone('2', '1', 'Cocina'),
  zone('2', '2', 'Sala y terraza'),
];

const zone = (restaurante: string, codigo: string, nombre: string): Zona => ({
  empresa: '1',
  restaurante,
  codigo,
  nombre,
  situacion: 'A',
});

/** The last one has no task today. */
export const chapterClasses = (): ClaseCapitulo[] => [
  { codigo: '0', nombre: 'Todas', image: '' },
  { codigo: '1', nombre: 'Temperaturas', image: '/imgs/clases_capitulo/termometro.svg' },
  { codigo: '2', nombre: 'Limpieza', image: '/imgs/clases_capitulo/cepillo.svg' },
  { codigo: '3', nombre: 'Producción', image: '' },
  { codigo: '4', nombre: 'Formación', image: '' },
];
