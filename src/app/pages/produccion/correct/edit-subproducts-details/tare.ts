import { formatWeight } from '../../../../domain/formats';
import { SubproductoProducido } from '../../../../models/produccion';
import { NuevoDetalle } from '../../produccion-actions';

/** Why nothing of the subproduct can have lain in something that weighs so many kilograms; "" if it can. */
export function tareError(tara: number, { cantidad_teorica_por_peso: total }: SubproductoProducido): string {
  if (tara >= total) return `La tara no puede ser mayor o igual al peso total (${formatWeight(total)})`;
  return tara < 0 ? 'No puede indicarse una tara con peso negativo' : '';
}

/** A tare is a ticket that takes its weight off. */
export const tareTicket = (tara: number, hora_impresion: string): NuevoDetalle => ({
  cajas: 0,
  unidades: 0,
  peso: -tara,
  hora_impresion,
  observaciones: `Tara de ${tara}Kgs indicada a las ${hora_impresion}`,
  es_tara: 'S',
});
