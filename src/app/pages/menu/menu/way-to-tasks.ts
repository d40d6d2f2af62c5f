/*
 * Turns the selector settings into router commands: the first selection page to open, then
 * segments naming what follows it.
 */
import { SETTING, SettingKey } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';

/** The way to today's tasks, or to those that are taken along ("menu"), through all that this device asks for. */
export function setRouterNavigate(
  settings: Pick<SettingsService, 'value'>,
  route: 'tasks-today' | 'menu',
): string[] {
  const isForToday = route === 'tasks-today';
  // Offline data cuts out the selectors for today's tasks, but not for "menu".
  const isAsked = !(isForToday && settings.value(SETTING.OFFLINE_DATA_KEY));
  // Strictly true: a stored text 'true' doesn't count.
  const asks = (key: SettingKey<boolean>) => isAsked && settings.value(key) === true;
  const employee = isForToday && asks(SETTING.MOSTRAR_SELECTOR_EMPLEADO_TAREAS_HOY);
  const zone = asks(SETTING.MOSTRAR_SELECTOR_ZONA_TAREAS_HOY);
  const user = asks(SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY);
  // With zone and user asked for, "menu" gives /zone-selection, user-selection.
  const afterZone = user ? 'user-selection' : route;
  if (employee && zone) return ['/employee-selection', 'zoneSelection', afterZone];
  if (employee) return ['/employee-selection', user ? 'userSelection' : 'tasksToday'];
  if (zone) return ['/zone-selection', afterZone];
  if (user) return ['/user-selection', route];
  return isForToday ? ['/tasks-today'] : [];
}
