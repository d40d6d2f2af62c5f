import { Balanza } from '../../models/centro';
import { ClaveProduccion } from '../../models/produccion';
import { SETTING } from '../../models/settings';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import SelectBalanzaPage from './select-balanza.page';

/** What a scale is chosen for. */
export interface ScaleUse {
  /** The production that is weighed there. */
  own?: ClaveProduccion;
  /** Nobody weighs yet: whether the scale is free is asked then. */
  isForLater?: boolean;
}

/** Asks which of the scales to weigh on, or which of the centre's when none are given. */
export async function chooseScale(
  overlays: Overlays,
  scales?: Balanza[],
  use: ScaleUse = {},
): Promise<Balanza | undefined> {
  return (await overlays.open(SelectBalanzaPage, { balanzas_validas: scales, ...use }))?.balanza;
}

/** The same; the chosen one is the scale of what is produced from now on. */
export async function chooseProductionScale(
  overlays: Overlays,
  settings: SettingsService,
  scales?: Balanza[],
  use?: ScaleUse,
): Promise<Balanza | undefined> {
  const scale = await chooseScale(overlays, scales, use);
  if (scale) void settings.setValue(SETTING.SELECTED_BALANZA, scale);
  return scale;
}
