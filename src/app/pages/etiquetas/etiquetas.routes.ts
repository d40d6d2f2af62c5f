/*
 * Ties each address to a page that is loaded when somebody first goes there, and spreads into each
 * route what needs() returns for the named permissions.
 */
import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/** Every page of labels and barcodes by its address. */
export const ETIQUETAS_ROUTES: Routes = [
  {
    path: 'barcode-assignment',
    // The router takes the default export of the module, so the page class must stay that.
    loadComponent: () => import('./barcode-assignment/barcode-assignment.page'),
    ...needs('CODIGOS_EAN'),
  },
  {
    path: 'free-labelling',
    loadComponent: () => import('./free-labels/free-labelling.page'),
    ...needs('PRINT_ARTICLE_LABEL'),
  },
  {
    path: 'free-label-printing',
    loadComponent: () => import('./free-labels/free-label-printing.page'),
    ...needs(['PRINT_GENERIC_LABEL', 'PRINT_ARTICLE_LABEL']),
  },
  ...['relabelling', 'relabelling/article-selection/:visual'].map((path) => ({
    path,
    // Both addresses open the same page; only the second carries the parameter visual.
    loadComponent: () => import('./relabelling/relabelling.page'),
    ...needs('REETIQUETAR_PRODUCTO'),
  })),
];
