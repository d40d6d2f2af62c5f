import { ActivatedRouteSnapshot, Params } from '@angular/router';

import { fromJson } from '../../domain/json';
import { Estanteria, Inventario, InventoryKey } from './inventario';

/** The inventory that an address names. */
export interface InventoryAddress extends InventoryKey {
  /** The shelf that is counted; none for the whole inventory. */
  shelf?: Estanteria;
}

export const addressOf = (
  { empresa, restaurante, codigo, almacen }: Inventario,
  shelf?: Estanteria,
): Params => ({
  empresa,
  restaurante,
  codigo,
  almacen,
  ...(shelf && { estanteria: JSON.stringify(shelf) }),
});

export function inventoryOf({ queryParamMap }: ActivatedRouteSnapshot): InventoryAddress {
  const text = (name: string) => queryParamMap.get(name) ?? '';
  return {
    empresa: text('empresa'),
    restaurante: text('restaurante'),
    codigo: text('codigo'),
    almacen: text('almacen'),
    shelf: shelfIn(queryParamMap.get('estanteria')),
  };
}

/** A shelf has a code and a name; anything else in the address is none. */
function shelfIn(text: string | null): Estanteria | undefined {
  const { codigo, nombre } = (fromJson(text) ?? {}) as Partial<Record<keyof Estanteria, unknown>>;
  const isCode = typeof codigo === 'string' || typeof codigo === 'number';
  return isCode && codigo && typeof nombre === 'string' && nombre ? { codigo, nombre } : undefined;
}
