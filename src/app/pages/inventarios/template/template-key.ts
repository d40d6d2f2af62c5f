import { Estanteria, InventoryKey } from '../inventario';

/** What the counts by template of an inventory, or of one of its shelves, are kept under on the device. */
export const templateKey = (
  { empresa, restaurante, codigo, almacen }: InventoryKey,
  shelf?: Estanteria,
): string =>
  ['saved-inventory', empresa, restaurante, codigo, almacen, shelf?.codigo]
    .map((part) => part || 'null')
    .join('_');
