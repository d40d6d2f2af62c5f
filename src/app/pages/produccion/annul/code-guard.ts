import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

import { CODE_GIVEN } from '../../../services/screen/code-given';

/** Lets in who has just given the code at the choice of the employee; anybody else is sent there. */
export const codeGuard: CanActivateFn = () => {
  const router = inject(Router);
  return (
    router.currentNavigation()?.extras.info === CODE_GIVEN.info ||
    router.parseUrl('/employee-selection/cancelProduction')
  );
};
