import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';
import { ESCANDALLO, FICHA_TECNICA, Sheet } from './sheets/sheets';

/** Where an article is chosen, and its sheet, which opens from the search as well as by itself. */
const sheetRoutes = (sheet: Sheet): Routes => {
  const { list, address, option } = sheet;
  return [
    { path: list, loadComponent: () => import('./sheets/sheet-article.page'), ...needs(option, { sheet }) },
    ...[address, `${list}/${address}`].map((path) => ({
      path: `${path}/:articulo`,
      loadComponent: () => import('./sheets/sheet.page'),
      ...needs(option, { sheet }),
    })),
  ];
};

/** Every page of recipes, their costs and technical sheets by its address. */
export const RECETAS_ROUTES: Routes = [
  { path: 'recipes', loadComponent: () => import('./recipes/recipes.page'), ...needs('RECIPES') },
  {
    path: 'recipes-modal/:cod_articulo/:desc_articulo',
    loadComponent: () => import('./editor/recipes-modal.page'),
    ...needs('RECIPES'),
  },
  {
    path: 'article-add/:cod_empresa',
    loadComponent: () => import('./ingredient/article-add.modal').then(({ ArticleAdd }) => ArticleAdd),
    ...needs('RECIPES'),
  },
  ...[ESCANDALLO, FICHA_TECNICA].flatMap(sheetRoutes),
];
