/*
 * Supplies the Spanish texts shown around counting an inventory offline: fixed notices, and
 * functions that put a reason or figures into a sentence. Several carry br tags, so they need a
 * place that renders markup. Nothing here keeps state or decides when a text is shown.
 */
import { Inventario, InventoryKey } from '../inventario';

export const GOES_OFFLINE =
  'La APP se pondrá en modo offline para que puedas realizar el inventario sin conexión.';

export const SEVERAL_AGENTS =
  '<br>Al pasar a modo online, las cantidades que hayas contado SE SUMARÁN a las cantidades inventariadas anteriormente o por parte de otros usuarios.<br>Si hay varias personas haciendo el inventario en el mismo almacén, debéis tener la precaución de evitar contar varias personas la misma zona.';

export const OFFLINE_IS_DIFFERENT =
  'Cuando la APP se pone un modo offline para que puedas realizar el inventario sin conexión es un poco diferente cuando está habilitado el parámetro de utilizar varios agentes.';

export const refusedLock = (reason: string): string =>
  `Error al pasar a modo offline.<br/>Descripción del error:<br>${reason}`;

export const notSent = (reason: string): string =>
  `Error al enviar los datos del inventario. Comprueba que tienes conexión WiFi e inténtalo de nuevo.<br/><br/>Descripción del error: ${reason}`;

export const NO_ARTICLES = 'El servidor no ha enviado los artículos del inventario';

export const tooManyArticles = (most: number, articles: number): string =>
  `No es posible trabajar en offline con un inventario de más de ${most} artículos (este inventario tiene ${articles} artículos)`;

/** Counts of `kept` wait here, and another inventory was opened. */
export function otherInventoryKept(kept: Inventario | undefined, wanted: InventoryKey): string {
  // Compared as strings, so 1 and '1' are the same place while '3' and '03' are not. Without a
  // kept inventory this is undefined, and the wanted one is described at length.
  const isSamePlace = kept && PLACE.every((key) => String(kept[key]) === String(wanted[key]));
  // Within one place the code alone tells the two apart; otherwise company, restaurant and store
  // are spelled out, because the codes might even be equal.
  const place = (one: InventoryKey) =>
    isSamePlace
      ? String(one.codigo)
      : `${one.codigo} (empresa=${one.empresa}|restaurante=${one.restaurante}|almacen=${one.almacen})`;
  return (
    'En la memoria del dispositivo está guardado un inventario con código diferente al que se está accediendo ' +
    `<br>En dispositivo:${kept ? place(kept) : '-'} <br>Cargado: ${place(wanted)} ` +
    '<br><br>MUY IMPORTANTE: Si decide elmininar los datos del dispositivo no se podrán recuperar.'
  );
}
/**
 * May stand below the function that reads it, since that runs after the module has loaded.
 */
const PLACE = ['empresa', 'restaurante', 'almacen'] as const;
