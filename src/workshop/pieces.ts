/*
 * Lists the workshop's routes, each with a page that is fetched only when its address is opened.
 * The imports name no export, so each page module has to export its component as the default.
 */
import { Routes } from '@angular/router';

/** One bare page for each piece, to try it and to test it: /workshop/<piece>. */
export const PIECES: Routes = [
  { path: 'workshop/article-selection', loadComponent: () => import('./article-selection.page') },
  {
    path: 'workshop/article-selection-new/:host',
    // The page looks `:host` up among its own setups, for example `mermas`.
    loadComponent: () => import('./article-selection-new.page'),
  },
  { path: 'workshop/barcode-reader', loadComponent: () => import('./barcode-reader.page') },
  { path: 'workshop/keyboard', loadComponent: () => import('./keyboard.page') },
  { path: 'workshop/production-lots', loadComponent: () => import('./production-lots.page') },
  { path: 'workshop/quantity-edition', loadComponent: () => import('./quantity-edition.page') },
  { path: 'workshop/server-list', loadComponent: () => import('./server-list.page') },
  { path: 'workshop/weighing', loadComponent: () => import('./weighing.page') },
];
