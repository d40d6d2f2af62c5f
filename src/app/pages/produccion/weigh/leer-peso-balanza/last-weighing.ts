import { isGiven } from '../../../../domain/rounding';
import { DesglosePeso } from '../../../../models/escandallo';
import { Numeric } from '../../../../models/numeric';
import { Produccion } from '../../../../models/produccion';

/** What was weighed of a production or of a lot before this time; nothing when there is none to show. */
export function lastWeighing(
  production?: Produccion | null,
  lot?: DesglosePeso,
): { peso: Numeric; etiquetas: Numeric } | undefined {
  const ofLot: Produccion['etiquetas_peso'] = { peso_actual: lot?.peso_total, cant_etiquetas: lot?.cantidad };
  const weighed = production ? production.etiquetas_peso : ofLot;
  const { peso_actual: peso, cant_etiquetas: etiquetas, peso_total = peso } = weighed ?? {};
  const isWhole = isGiven(peso) && isGiven(etiquetas) && Number(peso_total) !== 0;
  return isWhole ? { peso, etiquetas } : undefined;
}
