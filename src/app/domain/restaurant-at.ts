import type { Centre, Restaurante } from '../models/centro';

/** The one with these codes. The back office writes them as numbers too. */
export const restaurantAt = (
  restaurants: readonly Restaurante[],
  { empresa, restaurante }: Partial<Centre>,
): Restaurante | undefined =>
  restaurants.find(
    (one) => String(one.codigo) === String(restaurante) && String(one.empresa) === String(empresa),
  );
