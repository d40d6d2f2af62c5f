import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';
import { leadsOn } from './zone-selection/zone-road';

/** Every page of the audit tasks by its address. */
export const TOV_AUDIT_ROUTES: Routes = [
  {
    path: 'zone-selection/:page',
    loadComponent: () => import('./zone-selection/zone-selection.page'),
    canActivate: [leadsOn],
    ...needs('TOV_AUDIT_TAREAS_HOY'),
  },
];
