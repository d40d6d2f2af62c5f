import { Routes } from '@angular/router';

import { needs } from '../../domain/needs';

/** Every page of recipes, their costs and technical sheets by its address. */
export const RECETAS_ROUTES: Routes = [
  { path: 'recipes', loadComponent: () => import('./recipes/recipes.page'), ...needs('RECIPES') },
  {
    path: 'recipes-modal/:cod_articulo/:desc_articulo',
    loadComponent: () => import('./recipes-modal/recipes-modal.page'),
    ...needs('RECIPES'),
  },
  {
    path: 'article-add/:cod_empresa',
    loadComponent: () => import('./article-add/article-add.modal').then(({ ArticleAdd }) => ArticleAdd),
    ...needs('RECIPES'),
  },
];
