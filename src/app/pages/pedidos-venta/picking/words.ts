/*
 * Spanish messages for orders that can't be picked; Picking throws the two constants as errors.
 */
import { Numeric } from '../../../models/numeric';

export const ONE_COLUMN =
  'Desde Tov Zantivo sólo se pueden gestionar pedidos si el consolidado tiene una columna.';
export const NO_LINES = 'No hay artículos en este consolidado.';

export const noConsolidate = (numped: Numeric): string =>
  `No se ha encontrado ningún consolidado con datos para el pedido ${numped}`;
