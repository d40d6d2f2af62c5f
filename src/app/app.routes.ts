import { inject } from '@angular/core';
import { CanActivateFn, Route, Routes } from '@angular/router';

import { authGuard, mayLeave } from './app.guard';
import { needs } from './domain/needs';
import { ETIQUETAS_ROUTES } from './pages/etiquetas/etiquetas.routes';
import { INVENTARIOS_ROUTES } from './pages/inventarios/inventarios.routes';
import { MOVIMIENTOS_ROUTES } from './pages/movimientos/movimientos.routes';
import { PEDIDOS_COMPRA_ROUTES } from './pages/pedidos-compra/pedidos-compra.routes';
import { PEDIDOS_VENTA_ROUTES } from './pages/pedidos-venta/pedidos-venta.routes';
import { PRODUCCION_ROUTES } from './pages/produccion/produccion.routes';
import { RECETAS_ROUTES } from './pages/recetas/recetas.routes';
import { TOV_AUDIT_ROUTES } from './pages/tov-audit/tov-audit.routes';
import { Texts } from './services/texts';

/** What leads through the choice of an employee. */
const WITH_EMPLOYEE = [
  'INICIAR_PRODUCCION',
  'FINALIZAR_PRODUCCION',
  'PAUSAR_PRODUCCION',
  'REANUDAR_PRODUCCION',
  'ANULAR_PRODUCCION',
  'MOD_MATERIA_PRIMA',
  'ETIQUETAR_ARTICULOS_COMPRA',
  'ETIQUETAR_ARTICULOS_VENTA',
  'ETIQUETAR_ARTICULOS_PRODUCCION',
  'TOV_AUDIT_TAREAS_HOY',
];

const employeeSelection = () => import('./pages/menu/employee-selection/employee-selection.page');
const userSelection = () => import('./pages/menu/user-selection/user-selection.page');

/** The texts of a subsystem come after those of the start: see `Texts.loadAll`. */
const withAllTexts = (route: Route): Route => ({
  ...route,
  resolve: { ...route.resolve, texts: () => inject(Texts).loadAll() },
});

/** Every page by its address. The menu shows a tile once the page that it opens stands here. */
const PAGES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/menu' },
  { path: '*', redirectTo: '/wizard' },

  // The device and its user
  { path: 'token-config', loadComponent: () => import('./pages/device/token-config/token-config.page') },
  { path: 'wizard', loadComponent: () => import('./pages/device/wizard/wizard.page') },
  { path: 'login', loadComponent: () => import('./pages/device/login/login.page') },
  { path: 'password', loadComponent: () => import('./modal/password/password.page') },

  // The menu and the choices on the way from it
  { path: 'menu', loadComponent: () => import('./pages/menu/menu/menu.page') },
  { path: 'shortcut/:ID', loadComponent: () => import('./pages/menu/shortcut/shortcut.page') },
  {
    path: 'warehouse-selection',
    loadComponent: () => import('./pages/menu/warehouse-selection/warehouse-selection.page'),
  },
  { path: 'employee-selection/:page', loadComponent: employeeSelection, ...needs(WITH_EMPLOYEE) },
  {
    path: 'employee-selection/:page/:secondPage',
    loadComponent: employeeSelection,
    ...needs(WITH_EMPLOYEE),
  },
  ...['user-selection', 'user-selection/:page', 'user-selection/:cod_empresa/:cod_restaurante'].map(
    (path) => ({
      path,
      loadComponent: userSelection,
      ...needs(['TOV_AUDIT_TAREAS_HOY', 'VAL_PEDIDO_COMPRA']),
    }),
  ),

  ...[
    ...ETIQUETAS_ROUTES,
    ...INVENTARIOS_ROUTES,
    ...MOVIMIENTOS_ROUTES,
    ...PEDIDOS_COMPRA_ROUTES,
    ...PEDIDOS_VENTA_ROUTES,
    ...PRODUCCION_ROUTES,
    ...RECETAS_ROUTES,
    ...TOV_AUDIT_ROUTES,
  ].map(withAllTexts),

  // Scales
  {
    path: 'scale',
    loadComponent: () => import('./pages/scale/scale.page'),
    ...needs(['SERIAL', 'TOV_AUDIT_TAREAS_HOY']),
  },
  { path: 'select-balanza', loadComponent: () => import('./modal/select-balanza/select-balanza.page') },
];

/** A page that needs a menu option is guarded, and any page may open a dialog or have something to lose. */
const withGuards = (route: Route): Route => ({
  ...route,
  ...(route.children && { children: route.children.map(withGuards) }),
  ...(!!route.data?.['idOpcionMenu'] && {
    canActivate: [authGuard, ...((route.canActivate ?? []) as CanActivateFn[])],
  }),
  ...(route.loadComponent && !route.children && { canDeactivate: [mayLeave] }),
});

export const APP_ROUTES: Routes = PAGES.map(withGuards);
