import { chooseScale, ScaleUse } from '../../../../modal/select-balanza/choose-scale';
import { Balanza } from '../../../../models/centro';
import { Overlays } from '../../../../services/screen/overlays';

/** Asks whether each sealed piece is weighed here, or keeps the weight that its seal stands for. */
export const showAlertPesarIndividualmente = (overlays: Overlays): Promise<boolean> =>
  overlays.confirm({
    header: 'Lectura de precintos',
    message: '¿Quieres pesar individualmente cada artículo?',
    no: 'NO',
  });

/** Asks how the pieces of a selection production are read, and on which of the scales they are weighed if they are. */
export async function askSealReading(overlays: Overlays, balanzas_solo_peso: Balanza[] = [], use?: ScaleUse) {
  const permitir_pesar_con_precinto = await showAlertPesarIndividualmente(overlays);
  const selected_balanza = permitir_pesar_con_precinto
    ? await chooseScale(overlays, balanzas_solo_peso, use)
    : undefined;
  return { permitir_pesar_con_precinto, selected_balanza, balanzas_solo_peso };
}
