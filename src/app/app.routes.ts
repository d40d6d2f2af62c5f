import { Route, Routes } from '@angular/router';

import { authGuard, closeDialogFirst, codeGuard } from './app.guard';

/** Lets in who holds one of the menu options. */
const guarded = (...idOpcionMenu: string[]) => ({ canActivate: [authGuard], data: { idOpcionMenu } });

const LABELLING = [
  'ETIQUETAR_ARTICULOS_COMPRA',
  'ETIQUETAR_ARTICULOS_VENTA',
  'ETIQUETAR_ARTICULOS_PRODUCCION',
];

/** What leads through the choice of an employee. */
const WITH_EMPLOYEE = [
  'INICIAR_PRODUCCION',
  'FINALIZAR_PRODUCCION',
  'PAUSAR_PRODUCCION',
  'REANUDAR_PRODUCCION',
  'ANULAR_PRODUCCION',
  'MOD_MATERIA_PRIMA',
  ...LABELLING,
  'TOV_AUDIT_TAREAS_HOY',
];

type LoadPage = Route['loadComponent'];

const employeeSelection = () => import('./pages/employee-selection/employee-selection.page');
const userSelection = () => import('./pages/user-selection/user-selection.page');

/** The ways to pick an article: all of them, or one kind for its labels. The page reads which from the data. */
const articleSelection = (path: string, loadComponent: LoadPage): Routes => [
  { path, loadComponent, ...guarded('INICIAR_PRODUCCION') },
  { path: `${path}/recipes`, loadComponent, ...guarded('INICIAR_PRODUCCION') },
  {
    path: `${path}/only-purchase-products`,
    loadComponent,
    canActivate: [authGuard],
    data: { idOpcionMenu: ['ETIQUETAR_ARTICULOS_COMPRA'], only_purchase_products: true },
  },
  {
    path: `${path}/only-sell-products`,
    loadComponent,
    canActivate: [authGuard],
    data: { idOpcionMenu: ['ETIQUETAR_ARTICULOS_VENTA'], only_sell_products: true },
  },
  {
    path: `${path}/only-production-products`,
    loadComponent,
    canActivate: [authGuard],
    // The tiles of production lead here when they have none to show.
    data: {
      idOpcionMenu: ['ETIQUETAR_ARTICULOS_PRODUCCION', 'INICIAR_PRODUCCION'],
      only_production_products: true,
    },
  },
];

/** Every page by its address. The menu shows a tile once the page that it opens stands here. */
const PAGES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/menu' },
  { path: '*', redirectTo: '/wizard' },

  // The device and its user
  { path: 'token-config', loadComponent: () => import('./pages/token-config/token-config.page') },
  { path: 'wizard', loadComponent: () => import('./pages/wizard/wizard.page') },
  { path: 'login', loadComponent: () => import('./pages/login/login.page') },
  { path: 'password', loadComponent: () => import('./modal/password/password.page') },

  // The menu and the choices on the way from it
  { path: 'menu', loadComponent: () => import('./pages/menu/menu.page') },
  { path: 'shortcut/:ID', loadComponent: () => import('./pages/shortcut/shortcut.page') },
  {
    path: 'warehouse-selection',
    loadComponent: () => import('./pages/warehouse-selection/warehouse-selection.page'),
  },
  { path: 'employee-selection/:page', loadComponent: employeeSelection, ...guarded(...WITH_EMPLOYEE) },
  {
    path: 'employee-selection/:page/:secondPage',
    loadComponent: employeeSelection,
    ...guarded(...WITH_EMPLOYEE),
  },
  ...['user-selection', 'user-selection/:page', 'user-selection/:cod_empresa/:cod_restaurante'].map(
    (path) => ({
      path,
      loadComponent: userSelection,
      ...guarded('TOV_AUDIT_TAREAS_HOY', 'VAL_PEDIDO_COMPRA'),
    }),
  ),

  // Production
  {
    path: 'produccion',
    loadComponent: () => import('./pages/produccion/produccion.page'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'article-production-selection-visual' },
      ...articleSelection(
        'article-production-selection-visual',
        () =>
          import('./pages/produccion/article-production-selection-visual/article-production-selection-visual.page'),
      ),
      ...articleSelection(
        'article-production-selection',
        () => import('./pages/produccion/article-production-selection/article-production-selection.page'),
      ),
      {
        path: 'select-ingredients-production',
        loadComponent: () =>
          import('./pages/produccion/select-ingredients-production/select-ingredients-production.page'),
        ...guarded('INICIAR_PRODUCCION', 'INICIAR_ORDEN_PRODUCCION', 'MOD_MATERIA_PRIMA', ...LABELLING),
      },
      {
        path: 'etiquetas-peso-articulo/:article',
        loadComponent: () =>
          import('./pages/produccion/etiquetas-peso-articulo/etiquetas-peso-articulo.page'),
        canActivate: [authGuard],
        // A back-office page behind a shortcut may lead here too.
        data: {
          idOpcionMenu: ['INICIAR_PRODUCCION', 'INICIAR_ORDEN_PRODUCCION', ...LABELLING],
          fromShortcuts: true,
        },
      },
    ],
  },
  {
    path: 'start-order-production',
    pathMatch: 'full',
    redirectTo: '/start-order-production/list-pending-productions',
  },
  {
    path: 'start-order-production/list-pending-productions',
    loadComponent: () => import('./pages/start-order-production/list-pending-productions.page'),
    ...guarded('INICIAR_ORDEN_PRODUCCION'),
  },
  { path: 'end-production', pathMatch: 'full', redirectTo: '/end-production/list-productions' },
  {
    path: 'end-production/list-productions',
    loadComponent: () => import('./pages/end-production/list-productions/list-productions.page'),
    ...guarded('FINALIZAR_PRODUCCION'),
  },
  {
    path: 'end-production/set-quantity-produced-labels/:production_data',
    loadComponent: () =>
      import('./pages/end-production/set-quantity-produced-labels/set-quantity-produced-labels.page'),
    ...guarded('FINALIZAR_PRODUCCION'),
  },
  {
    path: 'end-production/validate-production/:production_data',
    loadComponent: () => import('./pages/end-production/validate-production/validate-production.page'),
    ...guarded(
      'FINALIZAR_PRODUCCION',
      'REANUDAR_PRODUCCION',
      'INICIAR_PRODUCCION',
      'INICIAR_ORDEN_PRODUCCION',
      ...LABELLING,
    ),
  },
  { path: 'pause-production', pathMatch: 'full', redirectTo: '/pause-production/list-paused-productions' },
  {
    path: 'pause-production/list-paused-productions',
    loadComponent: () => import('./pages/pause-production/list-paused-productions.page'),
    ...guarded('PAUSAR_PRODUCCION'),
  },
  { path: 'resume-production', pathMatch: 'full', redirectTo: '/resume-production/list-resumed-productions' },
  {
    path: 'resume-production/list-resumed-productions',
    loadComponent: () => import('./pages/resume-production/list-resumed-productions.page'),
    ...guarded('REANUDAR_PRODUCCION'),
  },
  {
    path: 'modify-materia-prima',
    pathMatch: 'full',
    redirectTo: '/modify-materia-prima/list-modify-materia-prima',
  },
  {
    path: 'modify-materia-prima/list-modify-materia-prima',
    loadComponent: () => import('./pages/modify-materia-prima/list-modify-materia-prima.page'),
    ...guarded('MOD_MATERIA_PRIMA'),
  },
  {
    path: 'cancel-production',
    loadComponent: () => import('./pages/cancel-production/cancel-production.page'),
    canActivate: [authGuard, codeGuard],
    data: { idOpcionMenu: ['ANULAR_PRODUCCION'] },
  },
  ...['label-final-product', 'list-production-pending-closure'].map((path) => ({
    path,
    loadComponent: () => import('./pages/label-final-product/list-production-pending-closure.page'),
    ...guarded('ETIQUETAR_PRODUCTO_FINAL'),
  })),
  {
    path: 'summary-units-labels-produced',
    loadComponent: () =>
      import('./pages/label-final-product/summary-units-labels-produced/summary-units-labels-produced.page'),
    ...guarded('ETIQUETAR_PRODUCTO_FINAL'),
  },

  // These have an address of their own, but nothing leads there: without a production they have nothing to show.
  ...[
    'summary-escandallo',
    'leer-peso-balanza',
    'pesar-articulo-balanza',
    'set-quality-number',
    'set-quantity-produced-labels',
    'validate-production',
    'edit-production-details',
    'edit-subproducts-details',
    'edit-production-lots',
    'set-lot-weight',
    'select-label',
  ].map((path) => ({ path, redirectTo: '/menu' })),

  // Scales
  {
    path: 'scale',
    loadComponent: () => import('./pages/scale/scale.page'),
    ...guarded('TOV_AUDIT_TAREAS_HOY'),
  },
  { path: 'select-balanza', loadComponent: () => import('./modal/select-balanza/select-balanza.page') },
];

/** Any page may open a dialog. */
const withDialogs = (route: Route): Route =>
  route.children
    ? { ...route, children: route.children.map(withDialogs) }
    : { ...route, ...(route.loadComponent && { canDeactivate: [closeDialogFirst] }) };

export const APP_ROUTES: Routes = PAGES.map(withDialogs);
