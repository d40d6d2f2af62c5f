import type { RestaurantGroup } from '../data/group.ts';
import { inventory, manyLines, type Inventario } from '../data/inventories.ts';

/** One more inventory of restaurant 3, with so many lines, each of an article of its own that has a barcode. */
export function addLongInventory(
  { inventories }: RestaurantGroup,
  lineCount: number,
  fields: Partial<Inventario> = {},
): Inventario {
  const codigo = String(Math.max(...inventories.map((one) => Number(one.codigo))) + 1);
  const place = { restaurante: '3', almacen: '6' };
  const long = inventory(codigo, `Inventario de ${lineCount} líneas`, manyLines(lineCount), {
    ...place,
    ...fields,
  });
  inventories.push(long);
  return long;
}
