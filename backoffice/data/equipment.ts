/*
 * Builds the printers, scales and label designs that the back office starts with. Each exported
 * list function makes new records on every call, and a helper below it fills in what they have in
 * common. The helpers are constants declared after the lists that use them, which works only
 * because the lists are functions, called once the module has loaded. The list from scales goes on
 * to serverScales, which gives a ServerScale to each scale not wired to the device; group.ts keeps
 * both, matched by code.
 */
import { ServerScale } from '../equipment/server-scale.ts';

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
  /** Where label jobs are sent. */
  ip: string;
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

/** The printer's own language, 8 dots a millimetre; {names} give way to what a record holds under them. */
const PRODUCTION = [
  '^XA^CI28^PW800^LL560',
  '^FO40,40^A0N,56^FB720,2^FH^FD{desc_corta}^FS',
  '^FO40,180^GB720,4,4^FS',
  '^FO40,210^A0N,36^FH^FDElaborado {fecha}^FS',
  '^FO40,260^A0N,36^FH^FDLote {lote_formateado}^FS',
  '^FO40,320^A0N,72^FH^FD{peso} kg^FS',
  '^FO40,420^BY2^BCN,90^FH^FD{codigo_lote}^FS^XZ',
].join('');
/**
 * Selects ^CI27 where the other designs select ^CI28, so the bytes sent for accents and for the
 * middle dot have to be in that other encoding. 400 dots make it 50 mm high.
 */
const BOX = [
  '^XA^CI27^PW800^LL400',
  '^FO40,40^A0N,48^FB720,2^FH^FD{desc_corta}^FS',
  '^FO40,160^A0N,36^FH^FD{unid_caja} unidades · Lote {lote_formateado}^FS',
  '^FO40,230^BY2^BCN,110^FH^FD{codigo_lote}^FS^XZ',
].join('');
const RECEPTION = [
  '^XA^CI28^PW800^LL480',
  '^FO40,40^A0N,48^FB720,2^FH^FD{desc_corta}^FS',
  '^FO40,160^A0N,36^FH^FDRecibido {fecha}^FS',
  '^FO40,210^A0N,36^FH^FDLote {lote}^FS',
  '^FO40,260^A0N,36^FH^FDCaduca {caduca}^FS',
  '^FO40,330^BY2^BCN,90^FH^FD{codigo_lote}^FS^XZ',
].join('');
/**
 * The customer's name may wrap to four lines of 44 dots: from 40 they end at 216, just above the
 * rule at 230. A longer name needs the fields below moved down.
 */
const DELIVERY = [
  '^XA^CI28^PW800^LL480',
  '^FO40,40^A0N,44^FB560,4^FH^FD{cliente}^FS',
  '^FO40,230^GB720,4,4^FS',
  '^FO40,260^A0N,48^FH^FDPedido {pedido}^FS',
  '^FO40,330^A0N,72^FH^FD{bulto}^FS^XZ',
].join('');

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
  ip: '127.0.0.1',
});

/**
 * The tablet's scale has tpv_balanza '0' and a serial device path, so serverScales leaves it out
 * and its map holds the codes 1, 2, 3 and 5.
 */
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

/**
 * The port name follows from the code, so scale '3' gets COM3; puerto_serie stays empty unless the
 * caller spreads the record and sets it.
 */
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

/** The scales that the server reads, by their code. */
export const serverScales = (scales: Balanza[]): Map<string, ServerScale> =>
  new Map(
    scales.flatMap(({ codigo, tpv_balanza }) =>
      tpv_balanza === '0' ? [] : [[codigo, new ServerScale()] as const],
    ),
  );

/**
 * Several labels may share one design, as 1, 3 and 4 do: a change to PRODUCTION shows in all of
 * them. The 'LOG' label has no design.
 */
export const labels = (): Etiqueta[] => [
  label('1', 'Producción 100 × 70', 'ZEB', PRODUCTION),
  label('2', 'Caja con código de barras', 'ZEB', BOX),
  label('3', 'Peso en balanza Epelsa', 'EPE', PRODUCTION),
  label('4', 'Peso en balanza Digi', 'DIG', PRODUCTION),
  label('5', 'Registro de muestras', 'LOG', ''),
  label('7', 'Recepción de compras', 'ZEB', RECEPTION),
  label('8', 'Reparto, una por bulto', 'ZEB', DELIVERY),
  { ...label('6', 'Producción 60 × 40 (antigua)', 'ZEB', PRODUCTION), situacion: 'B' },
];

/**
 * Starts with situacion 'A'; label 6 overrides that with 'B' after the call.
 */
const label = (codigo: string, nombre: string, impresora: string, definicion: string): Etiqueta => ({
  codigo,
  nombre,
  impresora,
  situacion: 'A',
  definicion,
});
