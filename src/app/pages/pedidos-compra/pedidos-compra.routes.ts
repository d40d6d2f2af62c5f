import { Routes } from '@angular/router';

/** Every page of purchase orders by its address. */
export const PEDIDOS_COMPRA_ROUTES: Routes = [];
