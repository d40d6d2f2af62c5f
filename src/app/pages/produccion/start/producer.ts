import { SETTING } from '../../../models/settings';
import { UserService } from '../../../services/centre/user.service';
import { SettingsService } from '../../../services/settings.service';

/** Who starts a production, and where. */
export interface Producer {
  empresa_empleado: string;
  restaurante_empleado: string;
  codigo_empleado: string;
}

/** The chosen employee, else the device's own. Fails with the text for the person when there is neither. */
export const producerOf = (settings: SettingsService, users: UserService): Producer => ({
  empresa_empleado: users.empresa_default,
  restaurante_empleado: users.restaurante_default,
  codigo_empleado: settings.getProducer(settings.value(SETTING.EMPLOYEE)),
});
