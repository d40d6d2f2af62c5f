/*
 * Maps the addresses of inventories to pages that load on demand, each with what it needs. The
 * order matters: "inventories/templates" comes before "inventories/:path", which would otherwise
 * take "templates" for its parameter.
 */
import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/**
 * Shared by two routes. The import runs only when one of them is opened, and the router takes the
 * module's default export.
 */
const inventories = () => import('./list/inventories.page');

/** Every page of inventories by its address. */
export const INVENTARIOS_ROUTES: Routes = [
  {
    path: 'inventories/templates',
    loadComponent: inventories,
    ...needs('INVENTARIO_POR_PLANTILLA', { isInventoryByTemplate: true }),
  },
  // The address ends in an empty segment.
  { path: 'inventories/:path', loadComponent: inventories, ...needs('INVENTARIO') },
  { path: 'inventories', redirectTo: '/inventories/' },
  {
    path: 'inventory-validation',
    loadComponent: () => import('./counting/inventory-validation.page'),
    ...needs('INVENTARIO'),
  },
  {
    path: 'article-list/:offline',
    loadComponent: () => import('./article-list/article-list.page'),
    ...needs('INVENTARIO'),
  },
  {
    path: 'inventory-validation-by-template',
    loadComponent: () => import('./template/inventory-validation-by-template.page'),
    ...needs('INVENTARIO_POR_PLANTILLA'),
  },
];
