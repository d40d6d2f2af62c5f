import { Routes } from '@angular/router';

/** Every page of recipes, their costs and technical sheets by its address. */
export const RECETAS_ROUTES: Routes = [];
