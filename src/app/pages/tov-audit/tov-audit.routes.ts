/*
 * Ties the addresses of the audit pages to their components, each brought in by a dynamic import.
 */
import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';
import { leadsOn } from './zone-selection/zone-road';

/** Every page of the audit tasks by its address. */
export const TOV_AUDIT_ROUTES: Routes = [
  ...[
    'tasks-today',
    'tasks-today/:cod_empresa/:cod_restaurante',
    'tasks-today/:cod_empresa/:cod_restaurante/:tipos_usuario',
  ].map((path) => ({
    path,
    // One page serves three addresses: the bare one, one with company and restaurant, and one with
    // user types too. Being a default export, it needs no `then`.
    loadComponent: () => import('./tasks-today/tasks-today.page'),
    ...needs('TOV_AUDIT_TAREAS_HOY'),
  })),
  {
    path: 'tasks-today-historical/:historical',
    loadComponent: () => import('./past-tasks/past-tasks.page'),
    ...needs('TOV_AUDIT_HISTORICO_DE_TAREAS'),
  },
  {
    path: 'zone-selection/:page',
    loadComponent: () => import('./zone-selection/zone-selection.page'),
    canActivate: [leadsOn],
    ...needs('TOV_AUDIT_TAREAS_HOY'),
  },
];
