import { Routes } from '@angular/router';

/** Every page that moves stock, by its address. */
export const MOVIMIENTOS_ROUTES: Routes = [];
