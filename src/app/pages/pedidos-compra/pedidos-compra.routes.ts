import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/** Every page of purchase orders by its address. */
export const PEDIDOS_COMPRA_ROUTES: Routes = [
  {
    path: 'ware-validation',
    loadComponent: () => import('./receive/ware-validation.page'),
    ...needs('VAL_PEDIDO_COMPRA'),
  },
];
