/*
 * Walks a table of selector combinations through setRouterNavigate and compares the resulting
 * segments, joined by commas.
 */
import { expect, it } from 'vitest';

import { SETTING, SettingKey, Settings } from '../../../models/settings';
import { setRouterNavigate } from './way-to-tasks';

it.each([
  ['tasks-today', '', '/tasks-today'],
  ['tasks-today', 'E', '/employee-selection,tasksToday'],
  ['tasks-today', 'EU', '/employee-selection,userSelection'],
  ['tasks-today', 'EZ', '/employee-selection,zoneSelection,tasks-today'],
  ['tasks-today', 'EZU', '/employee-selection,zoneSelection,user-selection'],
  ['tasks-today', 'Z', '/zone-selection,tasks-today'],
  ['tasks-today', 'ZU', '/zone-selection,user-selection'],
  ['tasks-today', 'U', '/user-selection,tasks-today'],
  ['tasks-today', 'EZU offline', '/tasks-today'],
  ['menu', 'E', ''],
  ['menu', 'EZ', '/zone-selection,menu'],
] as const)('the way to %s, with %j asked for, is %j', (route, asked, way) => {
  // The capitals E, Z and U switch a selector on; "offline" is in small letters, so it sets none
  // of them. Without Z the zone setting holds the text 'true', which must not count as asked for.
  const settings: Settings = {
    [SETTING.MOSTRAR_SELECTOR_EMPLEADO_TAREAS_HOY]: asked.includes('E'),
    [SETTING.MOSTRAR_SELECTOR_ZONA_TAREAS_HOY]: asked.includes('Z') || 'true',
    [SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY]: asked.includes('U'),
    [SETTING.OFFLINE_DATA_KEY]: asked.includes('offline'),
  };
  const value = <T>(key: SettingKey<T>) => settings[key] as T;
  // An empty way joins to '', as in the row of "menu" with E.
  expect(setRouterNavigate({ value }, route).join()).toBe(way);
});
