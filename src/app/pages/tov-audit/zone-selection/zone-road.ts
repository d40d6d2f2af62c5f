import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';

import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';

/** Where the choice of a zone leads: to the day's tasks, to the choice of a user, or back with the tasks on the device. */
const ROADS = ['tasks-today', 'user-selection', 'menu'] as const;
export type ZoneRoad = (typeof ROADS)[number];

/** Any other address leads to the menu, and so does one whose restaurant was forgotten with the end of the app. */
export const leadsOn: CanActivateFn = ({ params: { page } }) => {
  const lacksRestaurant = page === 'menu' && !inject(SettingsService).value(SETTING.TASKS_RESTAURANTE);
  const isRoad = ROADS.some((road) => road === page) && !lacksRestaurant;
  return isRoad || new RedirectCommand(inject(Router).parseUrl('/menu'));
};
