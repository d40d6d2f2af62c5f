import { RecepcionGuardada } from '../kept-reception';
import { isValidated, LineaRecepcion } from '../reception-line';
import { Reception } from './open-reception';

/**
 * Goes on with what the device has kept. Another one may have received some of it since: what is pending of a line by
 * now tells. Such lines start afresh, and `changed` are those on which something had been recorded here.
 */
export function resume(
  opened: Reception,
  { cabecera, lineas }: RecepcionGuardada,
): { reception: Reception; changed: LineaRecepcion[] } {
  const kept = lineas.filter(({ isNewLine }) => !isNewLine);
  const added = lineas.filter(({ isNewLine }) => isNewLine);
  const going = new Set<LineaRecepcion>();
  const lines = opened.lines.map((line) => {
    const own = kept.find((one) => isSameLine(one, line) && isPendingAsBefore(one, line));
    if (own) going.add(own);
    return own ?? line;
  });
  const changed = kept.filter((line) => !going.has(line) && (isValidated(line) || line.deleted));
  const codes = added.flatMap(({ codigoEanAsignado }) => codigoEanAsignado ?? []);
  const barcodes = [
    ...opened.barcodes,
    ...codes.filter(({ cod_ean }) => !opened.barcodes.some((one) => one.cod_ean === cod_ean)),
  ];
  const order = { ...opened.order, ...cabecera };
  return { reception: { ...opened, order, lines: [...lines, ...added], barcodes }, changed };
}

const isSameLine = (one: LineaRecepcion, other: LineaRecepcion) =>
  String(one.articulo) === String(other.articulo) && String(one.num_linea) === String(other.num_linea);

const isPendingAsBefore = (one: LineaRecepcion, other: LineaRecepcion) =>
  one.cant_unid === other.cant_unid &&
  one.cant_cajas === other.cant_cajas &&
  one.kgs_pedidos === other.kgs_pedidos;
