import { Routes } from '@angular/router';

import { authGuard } from './app.guard';

/** Lets in who holds one of the menu options. */
const guarded = (...idOpcionMenu: string[]) => ({ canActivate: [authGuard], data: { idOpcionMenu } });

/** Every page by its address. */
export const APP_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/menu' },
  { path: 'menu', loadComponent: () => import('./pages/menu/menu.page') },
];
void guarded;
