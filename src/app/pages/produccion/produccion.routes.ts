/*
 * Ties each address of production to its page and to the rights it needs. The first branch nests
 * the start of a production, where a frame stays while the selection, the ingredients or the
 * fixed-weight labels change inside it; the other pages stand alone. The short addresses that
 * redirect to a list match in full only, because by prefix they would also catch the longer ones,
 * such as "end-production/list-productions". The last redirects have no such limit, so anything
 * below "select-label" goes to the menu too.
 */
import { Route, Routes } from '@angular/router';

import { needs } from '../../domain/needs';
import { codeGuard } from './annul/code-guard';
import { opensLots } from './correct/edit-production-lots/lots-address';

/**
 * The three rights travel together wherever one page serves the labelling of any kind of article.
 * The selections below name them one by one instead, since each address there stands for a single
 * kind.
 */
const LABELLING = [
  'ETIQUETAR_ARTICULOS_COMPRA',
  'ETIQUETAR_ARTICULOS_VENTA',
  'ETIQUETAR_ARTICULOS_PRODUCCION',
];

/**
 * Borrowed from Angular's own Route, so an import function fits the helper as it is. The helper is
 * called with two pages and makes five addresses for each, ten in all; a new kind of selection
 * added there appears on both pages at once.
 */
type LoadPage = Route['loadComponent'];

/** The ways to pick an article: all of them, or one kind for its labels. The page reads which from the data. */
const articleSelection = (path: string, loadComponent: LoadPage): Routes => [
  { path, loadComponent, ...needs('INICIAR_PRODUCCION') },
  { path: `${path}/recipes`, loadComponent, ...needs('INICIAR_PRODUCCION') },
  {
    path: `${path}/only-purchase-products`,
    loadComponent,
    ...needs('ETIQUETAR_ARTICULOS_COMPRA', { only_purchase_products: true }),
  },
  {
    path: `${path}/only-sell-products`,
    loadComponent,
    ...needs('ETIQUETAR_ARTICULOS_VENTA', { only_sell_products: true }),
  },
  {
    path: `${path}/only-production-products`,
    loadComponent,
    // The tiles of production lead here when they have none to show.
    ...needs(['ETIQUETAR_ARTICULOS_PRODUCCION', 'INICIAR_PRODUCCION'], { only_production_products: true }),
  },
];

/** Every page of production by its address. */
export const PRODUCCION_ROUTES: Routes = [
  {
    path: 'produccion',
    // The import runs when the address is first visited, which keeps the page out of the initial
    // bundle. Angular takes the default export of the module, so these page classes must stay
    // default exports; with a named one, the import would need a step that picks the class.
    loadComponent: () => import('./produccion.page'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'article-production-selection-visual' },
      ...articleSelection(
        'article-production-selection-visual',
        () => import('./start/article-production-selection-visual/article-production-selection-visual.page'),
      ),
      ...articleSelection(
        'article-production-selection',
        () => import('./start/article-production-selection/article-production-selection.page'),
      ),
      {
        path: 'select-ingredients-production',
        // Several jobs meet on this page: starting a production or an order, correcting the raw
        // material, and labelling. Each brings its own right, so a new job that leads here needs
        // its right added to this list.
        loadComponent: () =>
          import('./ingredients/select-ingredients-production/select-ingredients-production.page'),
        ...needs(['INICIAR_PRODUCCION', 'INICIAR_ORDEN_PRODUCCION', 'MOD_MATERIA_PRIMA', ...LABELLING]),
      },
      {
        path: 'etiquetas-peso-articulo/:article',
        // The article is part of the address, so the route doesn't match without it:
        // "etiquetas-peso-articulo" alone finds nothing here, while "etiquetas-peso-articulo/55"
        // opens the page with "55" as its article.
        loadComponent: () => import('./fixed-weight/etiquetas-peso-articulo.page'),
        // A back-office page behind a shortcut may lead here too.
        ...needs(['INICIAR_PRODUCCION', 'INICIAR_ORDEN_PRODUCCION', ...LABELLING], { fromShortcuts: true }),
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
    // The redirect before this route repeats its path as text, so a rename has to be made in both;
    // the same goes for the other lists behind a short address.
    loadComponent: () => import('./start/list-pending-productions/list-pending-productions.page'),
    ...needs('INICIAR_ORDEN_PRODUCCION'),
  },
  { path: 'end-production', pathMatch: 'full', redirectTo: '/end-production/list-productions' },
  {
    path: 'end-production/list-productions',
    loadComponent: () => import('./end/list-productions/list-productions.page'),
    ...needs('FINALIZAR_PRODUCCION'),
  },
  {
    path: 'end-production/set-quantity-produced-labels/:production_data',
    // The production travels in the address. The bare "set-quantity-produced-labels" near the end
    // of the list has none and goes to the menu.
    loadComponent: () => import('./end/set-quantity-produced-labels/set-quantity-produced-labels.page'),
    ...needs('FINALIZAR_PRODUCCION'),
  },
  {
    path: 'end-production/validate-production/:production_data',
    // Lists more rights than its neighbours under "end-production": those to resume, to start and
    // to label stand beside the one to end a production.
    loadComponent: () => import('./end/validate-production/validate-production.page'),
    ...needs([
      'FINALIZAR_PRODUCCION',
      'REANUDAR_PRODUCCION',
      'INICIAR_PRODUCCION',
      'INICIAR_ORDEN_PRODUCCION',
      ...LABELLING,
    ]),
  },
  { path: 'pause-production', pathMatch: 'full', redirectTo: '/pause-production/list-paused-productions' },
  {
    path: 'pause-production/list-paused-productions',
    // ProductionPause asks for the same right in its free method, where a production is paused
    // without this page; a change of the right concerns both places.
    loadComponent: () => import('./pause/list-paused-productions.page'),
    ...needs('PAUSAR_PRODUCCION'),
  },
  { path: 'resume-production', pathMatch: 'full', redirectTo: '/resume-production/list-resumed-productions' },
  {
    path: 'resume-production/list-resumed-productions',
    loadComponent: () => import('./pause/list-resumed-productions.page'),
    ...needs('REANUDAR_PRODUCCION'),
  },
  {
    path: 'modify-materia-prima',
    pathMatch: 'full',
    redirectTo: '/modify-materia-prima/list-modify-materia-prima',
  },
  {
    path: 'modify-materia-prima/list-modify-materia-prima',
    loadComponent: () => import('./ingredients/list-modify-materia-prima.page'),
    ...needs('MOD_MATERIA_PRIMA'),
  },
  {
    path: 'cancel-production',
    loadComponent: () => import('./annul/cancel-production.page'),
    canActivate: [codeGuard],
    ...needs('ANULAR_PRODUCCION'),
  },
  ...['label-final-product', 'list-production-pending-closure'].map((path) => ({
    path,
    // Two addresses open one page: the map makes a route for each with the same import and the
    // same right, so a change here applies to both.
    loadComponent: () =>
      import('./final-labels/list-production-pending-closure/list-production-pending-closure.page'),
    ...needs('ETIQUETAR_PRODUCTO_FINAL'),
  })),
  {
    path: 'summary-units-labels-produced',
    loadComponent: () =>
      import('./final-labels/summary-units-labels-produced/summary-units-labels-produced.page'),
    ...needs('ETIQUETAR_PRODUCTO_FINAL'),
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
    'set-lot-weight',
    'select-label',
  ].map((path) => ({ path, redirectTo: '/menu' })),
  { path: 'edit-production-lots', canActivate: [opensLots], children: [] },
];
