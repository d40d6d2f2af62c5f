import { fromJson } from '../../../../domain/json';
import { listOf } from '../../../../domain/list';
import { IncidenciaCompra, ValorIncidencia } from '../../../../models/pedido-compra';
import { TextKey } from '../../../../models/texts';

/** An incident of the delivery as it is told to the server. */
export interface IncidenciaEntrega extends IncidenciaCompra {
  isChecked: boolean;
  /** The chosen value. */
  desc_valor?: string;
  otherIsSelected?: boolean;
  /** The reason; of an incident without one the chosen value. */
  incidentDetail?: string;
}

/** What the person says about one type of incident. */
export interface Finding {
  isChecked: boolean;
  value?: ValorIncidencia;
  reason: string;
}

const OTHER: ValorIncidencia = { valor: 'OTRO', pedir_motivo: 'S' };

/** What can be chosen: they come as a list or as its JSON text. */
export function valuesOf({ valores }: Pick<IncidenciaCompra, 'valores'>): ValorIncidencia[] {
  const values = listOf<ValorIncidencia>(typeof valores === 'string' ? fromJson(valores) : valores);
  return values.length ? values : [OTHER];
}

/** What the server is told of a value. */
export const codeOf = ({ codigo, valor }: ValorIncidencia): string => String(codigo ?? '').trim() || valor;

/** Whether a reason goes with it. */
export function reasonOf(
  { pedir_motivo, obligatoria }: Pick<IncidenciaCompra, 'pedir_motivo' | 'obligatoria'>,
  value?: ValorIncidencia,
): 'none' | 'optional' | 'mandatory' {
  const isAsked = value?.pedir_motivo === 'S';
  if (pedir_motivo === 'O' || (obligatoria === 'S' && isAsked)) return 'mandatory';
  return pedir_motivo === 'N' && !isAsked ? 'none' : 'optional';
}

/** What is missing before it can be told. */
export function problemOf(
  incident: IncidenciaCompra,
  { isChecked, value, reason }: Finding,
): TextKey | undefined {
  if (!isChecked) return undefined;
  if (!value) return 'A:PURCHASE_INCIDENTS_INVALID_OPTION';
  const lacksReason = reasonOf(incident, value) === 'mandatory' && !reason.trim();
  return lacksReason ? 'A:PURCHASE_INCIDENTS_EMPTY_REASON' : undefined;
}

export function toldToServer(
  incident: IncidenciaCompra,
  { isChecked, value, reason }: Finding,
): IncidenciaEntrega {
  if (!isChecked || !value) return { ...incident, isChecked: false };
  const otherIsSelected = reasonOf(incident, value) !== 'none';
  const desc_valor = codeOf(value);
  const incidentDetail = otherIsSelected ? reason.trim() : desc_valor;
  return { ...incident, isChecked, desc_valor, otherIsSelected, incidentDetail };
}
