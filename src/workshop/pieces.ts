import { Routes } from '@angular/router';

/** One bare page for each piece, to try it and to test it: /workshop/<piece>. */
export const PIECES: Routes = [];
