import { Routes } from '@angular/router';

/** Every page of the audit tasks by its address. */
export const TOV_AUDIT_ROUTES: Routes = [];
