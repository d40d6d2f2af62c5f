import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { filter, skip, take } from 'rxjs';

import { isEnd } from '../../../../services/screen/back-in-history';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';

/** What the dialog has to know stands in the address: `?empresa=1&restaurante=1&num_prod=…`. */
const INPUTS = [
  'empresa',
  'restaurante',
  'num_prod',
  'num_lin',
  'articulo',
  'articulo_produccion',
  'nombre_materia_prima',
] as const;

/** Opens the lots of an ingredient over the menu. No page of the app leads to this address; one of the back office may. */
export const opensLots: CanActivateFn = ({ queryParamMap }) => {
  const overlays = inject(Overlays);
  const router = inject(Router);
  const texts = inject(Texts);
  const inputs = Object.fromEntries(INPUTS.map((name) => [name, queryParamMap.get(name) ?? ''])) as Record<
    (typeof INPUTS)[number],
    string
  >;
  const open = async () => {
    const page = import('./edit-production-lots.page');
    await texts.loadAll(); // the menu does without them
    const { EditProductionLotsPage } = await page;
    await overlays.open(EditProductionLotsPage, inputs);
  };
  const outcome = router.events.pipe(
    filter(isEnd),
    skip(1), // the way here ends first
    take(1),
  );
  // Whoever has to log in first, or names no production, sees the page alone.
  if (inputs.num_prod) outcome.subscribe(() => router.url === '/menu' && void open());
  return new RedirectCommand(router.parseUrl('/menu'));
};
