import { SETTING } from '../../../models/settings';
import { Duty } from '../../../services/centre/duty';
import { SettingsService } from '../../../services/settings.service';

/** Who starts a production, and where. */
export interface Producer {
  empresa_empleado: string;
  restaurante_empleado: string;
  codigo_empleado: string;
}

/** The chosen employee, else the device's own. Fails with the text for the person when there is neither. */
export const producerOf = (settings: SettingsService, duty: Duty): Producer => ({
  empresa_empleado: duty.empresa_default,
  restaurante_empleado: duty.restaurante_default,
  codigo_empleado: settings.getProducer(settings.value(SETTING.EMPLOYEE)),
});
