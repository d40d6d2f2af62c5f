/*
 * Ties each address to a page that is loaded when first visited, and to the permission keys and
 * data passed to needs(). The router takes the first match, so providers-orders/true has to stay
 * ahead of providers-orders/:incidents, which would otherwise take "true" as its parameter. The
 * redirect to /providers-orders/ lands on that second route with an empty parameter.
 */
import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/**
 * Shared by two routes; es_pedido_agrupado in the data of one tells them apart.
 */
const newOrder = () => import('./create/create-purchase-order.page');
/**
 * Serves both reception and incidents: the page reads incidents from the route's data, not from
 * the address.
 */
const orders = () => import('./orders/providers-orders.page');

/** Every page of purchase orders by its address. */
export const PEDIDOS_COMPRA_ROUTES: Routes = [
  {
    path: 'providers-orders/true',
    loadComponent: orders,
    ...needs(['ORDER_INCIDENT_ENTRY', 'VAL_PEDIDO_COMPRA'], { incidents: true }),
  },
  // The address ends in an empty segment.
  { path: 'providers-orders/:incidents', loadComponent: orders, ...needs('VAL_PEDIDO_COMPRA') },
  { path: 'providers-orders', redirectTo: '/providers-orders/' },
  // The lines open from the list: the address names no order.
  { path: 'order-lines-incidents', redirectTo: '/providers-orders/true' },
  {
    path: 'ware-validation',
    loadComponent: () => import('./receive/ware-validation.page'),
    ...needs('VAL_PEDIDO_COMPRA'),
  },
  {
    path: 'providers-list/',
    loadComponent: () => import('./create/places/providers-list.page'),
    ...needs('CREATE_PURCHASE_ORDER_PROVIDER'),
  },
  {
    path: 'purchase-order-templates-list/',
    loadComponent: () => import('./create/places/purchase-order-templates-list.page'),
    ...needs('CREATE_PURCHASE_ORDER_PROVIDER_WITH_TEMPLATE'),
  },
  {
    path: 'choose-restaurante-warehouse/',
    loadComponent: () => import('./create/places/choose-restaurante-warehouse.page'),
    ...needs('CREATE_PURCHASE_ORDERS_WITHOUT_TEMPLATE'),
  },
  {
    path: 'create-purchase-order',
    loadComponent: newOrder,
    ...needs(['CREATE_PURCHASE_ORDER_PROVIDER', 'CREATE_PURCHASE_ORDER_PROVIDER_WITH_TEMPLATE']),
  },
  {
    path: 'create-purchase-order/true',
    loadComponent: newOrder,
    ...needs('CREATE_PURCHASE_ORDERS_WITHOUT_TEMPLATE', { es_pedido_agrupado: 'true' }),
  },
  ...['delivery-note', 'invoice'].map((document) => ({
    path: `scan-doc-purchase/${document}`,
    // Yields two routes: scan-doc-purchase/invoice, for one, comes with document "invoice". Both
    // name the same two keys.
    loadComponent: () => import('./documents/scan-doc-purchase.page'),
    ...needs(['SCAN_DOC_PURCHASE_DELIVERY_NOTE', 'SCAN_DOC_PURCHASE_INVOICE'], { document }),
  })),
];
