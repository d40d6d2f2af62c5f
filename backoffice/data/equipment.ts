export interface Impresora {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  situacion: string;
  /** 6 prints documents, 7 prints labels. */
  TipoImpresora: string;
  /** 'PDF' or '' for a printer that production can't reach. */
  conexion_impresora_producccion: string;
}

export interface Balanza {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  clase: string;
  /** '0' for a scale wired to the device itself. */
  tpv_balanza: string;
  puerto_serie: string;
  puerto: string;
}

export interface Etiqueta {
  codigo: string;
  nombre: string;
  /** 'EPE' and 'DIG' are printed by scales, 'LOG' only recorded. */
  impresora: string;
  situacion: string;
  definicion: string;
}

export const printers = (): Impresora[] => [
  printer('1', '1', 'Etiquetas obrador', '7', 'RED'),
  printer('1', '2', 'Albaranes expedición', '6', 'RED'),
  printer('1', '3', 'Albaranes en PDF', '6', 'PDF'),
  printer('1', '4', 'Tickets de barra', '1', 'RED'),
  printer('2', '5', 'Etiquetas Puerto', '7', 'RED'),
  printer('2', '6', 'Albaranes Puerto', '6', ''),
  printer('3', '7', 'Etiquetas Mercado', '7', 'RED'),
];

const printer = (
  restaurante: string,
  codigo: string,
  nombre: string,
  TipoImpresora: string,
  connection: string,
): Impresora => ({
  empresa: '1',
  restaurante,
  codigo,
  nombre,
  situacion: 'A',
  TipoImpresora,
  conexion_impresora_producccion: connection,
});

export const scales = (): Balanza[] => [
  scale('1', '1', 'Mesa de producción', 'TOV_Perifericos_Balanza_TPV', '3'),
  scale('1', '2', 'Plataforma de recepción', 'TOV_Perifericos_Balanza_TPV', '4'),
  scale('1', '3', 'Envasado Epelsa', 'TOV_Perifericos_Balanza_BalanzaEpelsaEuroscale_Fake', '5'),
  {
    ...scale('1', '4', 'Balanza de la tablet', 'TOV_Perifericos_Balanza_TPV', '0'),
    puerto_serie: '/dev/ttyUSB0',
  },
  scale('2', '5', 'Cocina Puerto', 'TOV_Perifericos_Balanza_TPV', '6'),
];

const scale = (
  restaurante: string,
  codigo: string,
  nombre: string,
  clase: string,
  tpv_balanza: string,
): Balanza => ({
  empresa: '1',
  restaurante,
  codigo,
  nombre,
  clase,
  tpv_balanza,
  puerto_serie: '',
  puerto: `COM${codigo}`,
});

export const labels = (): Etiqueta[] => [
  label('1', 'Producción 100 × 70', 'ZEB'),
  label('2', 'Caja con código de barras', 'ZEB'),
  label('3', 'Peso en balanza Epelsa', 'EPE'),
  label('4', 'Peso en balanza Digi', 'DIG'),
  { ...label('5', 'Registro de muestras', 'LOG'), definicion: '' },
  { ...label('6', 'Producción 60 × 40 (antigua)', 'ZEB'), situacion: 'B' },
];

const label = (codigo: string, nombre: string, impresora: string): Etiqueta => ({
  codigo,
  nombre,
  impresora,
  situacion: 'A',
  definicion: '^XA^CI28^FO40,40^A0N,48^FD{desc_corta}^FS^FO40,110^A0N,36^FDLote {lote}^FS^XZ',
});
