/*
 * Maps addresses to pages whose code is fetched only when the route is first visited. Each import
 * resolves to a module, from which Angular takes the default export, so the page classes have to
 * stay default exports. Each route also spreads in what needs returns for its key.
 */
import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/** Every page that moves stock, by its address. */
export const MOVIMIENTOS_ROUTES: Routes = [
  { path: 'mermas', loadComponent: () => import('./mermas/mermas.page'), ...needs('MERMAS') },
  {
    path: 'pedido-a-central',
    loadComponent: () => import('./pedido-a-central/pedido-a-central.page'),
    ...needs('PEDIDO_CENTRAL'),
  },
  {
    path: 'replenish',
    loadComponent: () => import('./replenish/replenish.page'),
    ...needs('REPOSICION_AUTOMATICA'),
  },
  {
    path: 'replenish/do-replenish/:almacen/:tipoReposicion',
    // DoReplenishPage reads both parameters by these names, and ReplenishPage fills them in this
    // order, so a change here has to be made in all three places.
    loadComponent: () => import('./replenish/do-replenish.page'),
    ...needs('REPOSICION_AUTOMATICA'),
  },
  {
    path: 'status-change',
    loadComponent: () => import('./status-change/status-change.page'),
    ...needs('CAMBIO_ESTADO'),
  },
  {
    path: 'trasvase-genero-entre-centros',
    loadComponent: () => import('./trasvases/trasvase-genero-entre-centros.page'),
    ...needs('TRASV_CENTROS'),
  },
];
