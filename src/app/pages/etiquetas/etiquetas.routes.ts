import { Routes } from '@angular/router';

/** Every page of labels and barcodes by its address. */
export const ETIQUETAS_ROUTES: Routes = [];
