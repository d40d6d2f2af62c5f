import { Balanza } from '../../models/centro';
import { Overlays } from '../../services/overlays';
import SelectBalanzaPage from './select-balanza.page';

/** Asks which of the scales to weigh on, or which of the centre's when none are given. */
export async function chooseScale(overlays: Overlays, scales?: Balanza[]): Promise<Balanza | undefined> {
  const options = { label: 'SELECT_BALANZA', backdropDismiss: false } as const; // a second tap on what asked would land there
  const inputs = { balanzas_validas: scales };
  return (await overlays.open<{ balanza: Balanza }>(SelectBalanzaPage, inputs, options))?.balanza;
}
