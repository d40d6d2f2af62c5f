import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/** Every page of the restaurants' orders by its address. */
export const PEDIDOS_VENTA_ROUTES: Routes = [
  {
    path: 'sell-orders',
    loadComponent: () => import('./list/sell-orders.page'),
    ...needs('VAL_PEDIDO_VENTA'),
  },
  {
    path: 'sell-order-validation',
    loadComponent: () => import('./picking/sell-order-validation.page'),
    ...needs('VAL_PEDIDO_VENTA'),
  },
];
