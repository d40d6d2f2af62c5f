import { isGiven } from '../../domain/rounding';
import { Numeric } from '../../models/numeric';
import { Produccion } from '../../models/produccion';

/** What has been weighed of a production, or of a lot, so far. */
export type Weighed = NonNullable<Produccion['etiquetas_peso']>;

/** What was weighed before this time; nothing when there is none to show. */
export function lastWeighing({
  peso_actual: peso,
  cant_etiquetas: etiquetas,
  peso_total = peso,
}: Weighed = {}): { peso: Numeric; etiquetas: Numeric } | undefined {
  const isWhole = isGiven(peso) && isGiven(etiquetas) && Number(peso_total) !== 0;
  return isWhole ? { peso, etiquetas } : undefined;
}
