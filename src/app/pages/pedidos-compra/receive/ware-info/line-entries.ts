import { preselected } from '../../../../domain/list';
import { isGiven, numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { PedidoCompraLinea } from '../../../../models/pedido-compra';
import { TextKey } from '../../../../models/texts';
import { ESTADO_RECEPCION, LineaRecepcion, setReceived } from '../reception-line';
import { lackingDetails } from '../rules/details';
import { settled } from '../rules/line-changes';
import { GoodsLabel } from '../rules/scan';

/** What is typed of a line; an emptied amount is null. */
export interface Entries {
  unids: Numeric;
  cajas: Numeric;
  kgs: Numeric;
  lote: string;
  temperatura: Numeric;
  /** YYYY-MM-DD */
  expiration_date: string;
  /** The code of the state in which it came. */
  estado: string | undefined;
  num_etiquetas_imprimir: Numeric;
  coste_bruto: Numeric;
}

/** What is missing, by the names of the fields. */
export type Problems = Partial<Record<keyof Entries, TextKey>>;

interface Quantity {
  name: 'unids' | 'cajas' | 'kgs';
  text: TextKey;
  isAsked: keyof PedidoCompraLinea;
  /** What was ordered, and what of the central kitchen. */
  ordered: keyof LineaRecepcion;
  orderedCentral: keyof LineaRecepcion;
  orderedText: TextKey;
}

const UNITS: Quantity = {
  name: 'unids',
  text: 'AMOUNT_RECEIVED',
  isAsked: 'mostrar_unidades',
  ordered: 'cant_unid',
  orderedCentral: 'unid_pedidas_central',
  orderedText: 'AMOUNT_REQUESTED',
};
const QUANTITIES: Quantity[] = [
  UNITS,
  {
    name: 'cajas',
    text: 'AMOUNT_BOXES_RECEIVED',
    isAsked: 'mostrar_cajas',
    ordered: 'cant_cajas',
    orderedCentral: 'cajas_pedidas_central',
    orderedText: 'AMOUNT_BOXES_REQUESTED',
  },
  {
    name: 'kgs',
    text: 'AMOUNT_KGS_RECEIVED',
    isAsked: 'mostrar_kilos',
    ordered: 'kgs_pedidos',
    orderedCentral: 'kgs_pedidos',
    orderedText: 'AMOUNT_KGS_REQUESTED',
  },
];

/** Where the fields of a line begin: with what was recorded of it, or what its label says. */
export function entriesOf(line: LineaRecepcion, label: GoodsLabel = {}): Entries {
  const { estados = [] } = line.extra_data;
  return {
    unids: line.unids,
    cajas: line.cajas,
    kgs: label.peso || line.kgs_recibidos,
    lote: label.lote || (line.lote ?? ''),
    temperatura: line.temperatura,
    expiration_date: label.fecha_caducidad || (line.expiration_date ?? ''),
    estado: (
      estados.find(({ codigo }) => codigo === line.estado) ?? preselected(estados, 'estado_por_defecto')
    )?.codigo,
    num_etiquetas_imprimir: numberOrZero(line.num_etiquetas_imprimir ?? 1),
    // One that was typed here holds, also a 0; the server's 0 stands for none.
    coste_bruto: numberOrZero(
      line.precio_bruto_calculado ?? (numberOrZero(line.coste_bruto) || line.precio_coste),
    ),
  };
}

/** The quantities that it was ordered in. */
export function askedQuantities(line: LineaRecepcion): Quantity[] {
  const asked = QUANTITIES.filter(({ isAsked }) => line[isAsked]);
  return asked.length ? asked : [UNITS];
}

/** Goods that never came have neither lot, date nor temperature. */
export function problemsOf(line: LineaRecepcion, entries: Entries): Problems {
  const problems: Problems = {};
  for (const { name } of askedQuantities(line)) {
    if (!isGiven(entries[name])) problems[name] = 'E:QUANTITY_MANDATORY';
  }
  if (hasCome(line, entries)) {
    for (const detail of lackingDetails(line, 'S', entries)) problems[detail] = 'REQUIRED_INFO';
  }
  if (!Number.isSafeInteger(entries.num_etiquetas_imprimir)) {
    problems.num_etiquetas_imprimir = 'E:QUANTITY_MANDATORY';
  }
  return problems;
}

/** What to ask about before the line is accepted. */
export function doubtAbout(line: LineaRecepcion, entries: Entries): TextKey | undefined {
  if (!hasCome(line, entries)) return 'A:QUANTITY_ZERO';
  if (line.isNewLine) return undefined;
  // The central kitchen may have been asked for more than it has sent.
  const { status } = receivedLine(line, entries, false);
  const isAsOrdered = status === ESTADO_RECEPCION.OK || status === ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL;
  return isAsOrdered && !isOddWeight(line, entries) ? undefined : 'A:DIFFERENT_QUANTITIES';
}

/** No two pieces weigh the same, but a comma in the wrong place stands out. */
function isOddWeight(line: LineaRecepcion, { kgs }: Entries): boolean {
  if (!line.mostrar_kilos || !line.kgs_pedidos) return false;
  const share = numberOrZero(kgs) / line.kgs_pedidos;
  return share < 0.5 || share > 2;
}

/** The line with what was typed, and all that follows from it. The one given stays as it is. */
export function receivedLine(
  line: LineaRecepcion,
  entries: Entries,
  isOriginCentral: boolean,
): LineaRecepcion {
  const { lote, temperatura, expiration_date, estado, num_etiquetas_imprimir, coste_bruto } = entries;
  const received: LineaRecepcion = {
    ...line,
    lote: lote.trim(),
    temperatura: temperatura ?? '',
    expiration_date,
    fecha_caducidad: expiration_date.replaceAll('-', ''),
    estado: estado ?? '',
    num_etiquetas_imprimir,
    coste_bruto: coste_bruto ?? '',
    precio_bruto_calculado: coste_bruto ?? line.precio_coste,
    dtos_y_cargos: 0,
    validado: 'S',
    status: ESTADO_RECEPCION.NONE,
  };
  // A quantity without a field is as ordered, unless nothing came.
  setReceived(received, hasCome(line, entries) ? entries : { unids: 0, cajas: 0, kgs: 0 });
  const next = settled(received, isOriginCentral);
  const isIncomplete = next.status === ESTADO_RECEPCION.OK && lackingDetails(line, 'SO', entries).length;
  return isIncomplete ? { ...next, status: ESTADO_RECEPCION.INCOMPLETE_INFO_OPTIONAL } : next;
}

const hasCome = (line: LineaRecepcion, entries: Entries): boolean =>
  askedQuantities(line).some(({ name }) => numberOrZero(entries[name]));
