import { Numeric } from '../../../models/numeric';
import { AccionOfrecida, ArticuloMuestreo, Registro, ValorOfrecido } from '../../../models/registro';
import { withIncident } from '../record/incidents';
import { checkValor, Mark, withMark } from '../record/marks';
import { isHead } from '../record/record';
import { groupMarked, groupReceives } from './groups';
import { findRecord, Reading, withRecord } from './reading';

/** Somebody has set or taken away one of the two marks of a record. */
export function mark(reading: Reading, code: Numeric, which: Mark, isOn: boolean): Reading {
  const marked = withRecord(reading, code, (record) => withMark(reading.rules, record, which, isOn));
  const record = findRecord(marked, code);
  return record ? groupMarked(marked, record) : marked;
}

/** A value on its way: it is judged when its field is left, another one begun, or the reading saved. */
export const typeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading => ({
  ...withRecord(reading.typed === String(code) ? reading : judgeTyped(reading), code, (record) => ({
    ...record,
    valor,
  })),
  typed: String(code),
});

/** Judges what was typed last, and passes it on to its group. */
export function judgeTyped(reading: Reading): Reading {
  const { typed, ...rest } = reading;
  if (typed === undefined) return reading;
  const { rules } = rest;
  const judged = withRecord(rest, typed, (record) => checkValor(rules, record));
  const record = findRecord(judged, typed);
  const passesOn = rules.copiar_valor_agrupacion_con_el_elemento && record && isHead(record);
  return passesOn ? groupReceives(judged, record, { valor: record.valor }) : judged;
}

export const takeValue = (reading: Reading, code: Numeric, valor: Numeric): Reading =>
  judgeTyped(typeValue(reading, code, valor));

/** One of the values that the record offers. It stays the record's own. */
export const chooseValue = (reading: Reading, code: Numeric, { valor, color }: ValorOfrecido): Reading =>
  withRecord(reading, code, (record) => checkValor(reading.rules, { ...record, valor, color }));

/**
 * The article that was sampled, with the name that somebody gave to one that isn't offered; without a name the earlier one
 * stays. Whoever asks for it asks for its whole group.
 */
export function chooseArticle(
  reading: Reading,
  code: Numeric,
  articulo_seleccionado: ArticuloMuestreo,
  name?: string,
): Reading {
  const chosen = withRecord(reading, code, (record) =>
    checkValor(reading.rules, {
      ...record,
      articulo_seleccionado,
      idArticulo_muestreo: articulo_seleccionado.idArticulo,
      ...(name !== undefined && { campo_descripcion_libre: name.trim() }),
    }),
  );
  const record = findRecord(chosen, code);
  if (record?.pedir_articulo_muestreo !== 'S') return chosen;
  const { idArticulo_muestreo, campo_descripcion_libre, idArticulo, articulos_muestreo } = record;
  return groupReceives(chosen, record, {
    articulo_seleccionado,
    idArticulo_muestreo,
    campo_descripcion_libre,
    idArticulo,
    articulos_muestreo,
  });
}

/** What settles an incident: an action, a comment, photos. */
export const settle = (
  reading: Reading,
  code: Numeric,
  found:
    | { accion_correctora_aplicar: AccionOfrecida }
    | Pick<Registro, 'observaciones'>
    | Pick<Registro, 'imagenes'>,
): Reading => withRecord(reading, code, (record) => withIncident(reading.rules, { ...record, ...found }));

export const showAccionesCorrectoras = (reading: Reading, code: Numeric): Reading =>
  withRecord(reading, code, (record) => ({ ...record, showAcciones: true }));

/** When a sample was taken, as YYYY-MM-DDTHH:mm:ss; "" takes that away. `judgeTimes` says what follows. */
export const setTime = (reading: Reading, code: Numeric, hora_especifica_registro: string): Reading =>
  withRecord(judgeTyped(reading), code, (record) =>
    withIncident(reading.rules, { ...record, hora_especifica_registro }),
  );
