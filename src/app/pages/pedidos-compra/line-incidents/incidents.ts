import { isGiven, numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { IncidenciaCompra, IncidenciaLinea, PedidoCompraLinea } from '../../../models/pedido-compra';

/** An incident of a line while it is measured. All of it goes to the server. */
export interface IncidenciaMedida extends IncidenciaLinea {
  nombre: string;
  /** No range is set for the incident itself, or for the line's subfamily. */
  incidencia_valor0: boolean;
  valor_linea0: boolean;
  /** Both ranges as they were set; the one in force stands in `valor_minimo` and `valor_maximo`. */
  valor_minimo_incidencia: Numeric;
  valor_maximo_incidencia: Numeric;
  valor_minimo_linea_incidencia: Numeric;
  valor_maximo_linea_incidencia: Numeric;
  /** Which is in force: "S" the subfamily's, "I" that of the incident. */
  tipo: 'S' | 'I';
  showLine: boolean;
  /** "N": the value lies outside the range. */
  correcto?: 'S' | 'N';
  class: '' | 'fuera_rango';
  /** Somebody has seen to it. */
  isModified?: boolean;
}

/** By the code of the incident's type, as the line has them. */
export type Medidas = Readonly<Record<string, IncidenciaLinea | IncidenciaMedida>>;

/** The incidents of a line, ready to be measured. Those of a type that the device doesn't know stay as they are. */
export function measurable(
  { incidencias = {} }: Pick<PedidoCompraLinea, 'incidencias'>,
  types: readonly IncidenciaCompra[],
): Medidas {
  const known = types.flatMap((type) => {
    const incident = incidencias[type.codigo];
    return incident ? [[type.codigo, withRange(incident, type)] as const] : [];
  });
  return { ...incidencias, ...Object.fromEntries(known) };
}

function withRange(incident: IncidenciaLinea, type: IncidenciaCompra): IncidenciaMedida {
  const { valor_minimo, valor_maximo } = incident;
  const valor_linea0 = isZero(valor_minimo) && isZero(valor_maximo);
  return checked({
    ...incident,
    nombre: type.nombre,
    incidencia_valor0:
      type.pedir_en_linea_pedido === 'S' && isZero(type.valor_minimo) && isZero(type.valor_maximo),
    valor_linea0,
    valor_minimo_incidencia: type.valor_minimo,
    valor_maximo_incidencia: type.valor_maximo,
    valor_minimo_linea_incidencia: valor_minimo,
    valor_maximo_linea_incidencia: valor_maximo,
    tipo: valor_linea0 ? 'I' : 'S',
    ...(valor_linea0 && { valor_minimo: type.valor_minimo, valor_maximo: type.valor_maximo }),
    showLine: !incident.valor0,
    class: '',
  });
}

/** Those to fill in, in the order of their types. */
export const shown = (measures: Medidas, types: readonly IncidenciaCompra[]) =>
  types.flatMap(({ codigo }) => {
    const measure = measures[codigo];
    return measure && 'showLine' in measure && measure.showLine ? [{ codigo, measure }] : [];
  });

/** Says whether the value lies in its range, the bounds included. */
export function checked(measure: IncidenciaMedida): IncidenciaMedida {
  const { valor, valor_minimo, valor_maximo } = measure;
  if (!isGiven(valor)) return { ...measure, class: '' };
  const isOutside = Number(valor) < Number(valor_minimo) || Number(valor) > Number(valor_maximo);
  return { ...measure, correcto: isOutside ? 'N' : 'S', class: isOutside ? 'fuera_rango' : '' };
}

/** The keys for numbers have no minus sign, so it has a button. */
export const opposite = (measure: IncidenciaMedida): IncidenciaMedida =>
  Number(measure.valor) ? checked({ ...measure, valor: -Number(measure.valor), isModified: true }) : measure;

/** All incidents of a line as the server takes them: it knows by the missing name which have been seen to. */
export const posted = (measures: Medidas): object[] =>
  Object.values(measures).map((measure) => {
    if (!('nombre' in measure)) return measure;
    const { nombre, ...rest } = checked(measure);
    return rest.isModified && rest.valor !== '' ? rest : { nombre, ...rest };
  });

/** What has been noted of a line. */
export const noted = (line: Pick<PedidoCompraLinea, 'incidencias'>, types: readonly IncidenciaCompra[]) =>
  shown(measurable(line, types), types)
    .filter(({ measure }) => isGiven(measure.valor))
    .map(({ codigo, measure }) => ({
      codigo,
      text: `${measure.nombre}: ${String(measure.valor).replace('.', ',')}`,
      isOutside: measure.correcto === 'N',
    }));

/** The incidents as they were, with what has been measured. */
export const withValues = (
  { incidencias = {} }: Pick<PedidoCompraLinea, 'incidencias'>,
  measures: Medidas,
): Record<string, IncidenciaLinea> =>
  Object.fromEntries(
    Object.entries(incidencias).map(([codigo, incident]) => [
      codigo,
      { ...incident, valor: measures[codigo]?.valor },
    ]),
  );

const isZero = (value: Numeric): boolean => numberOrZero(value) === 0;
