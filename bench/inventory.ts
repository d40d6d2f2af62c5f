/*
 * Describes a long inventory to compareScans, which does the measuring.
 */
import type { Browser } from '@playwright/test';

import { addLongInventory } from '../backoffice/additions/long-inventory.ts';
import { compareScans } from './scans.ts';

/** Goods that are counted. */
export const compareInventory = (browser: Browser): Promise<string> =>
  compareScans(browser, {
    name: 'an inventory',
    lines: 2000,
    // Each line gives the first barcode of its article, so a line without ficha or barcode would
    // throw here instead of being skipped.
    make(data, lines) {
      const { almacen, codigo, lineas } = addLongInventory(data, lines);
      return {
        address: `/inventory-validation?empresa=1&restaurante=3&almacen=${almacen}&codigo=${codigo}`,
        codes: lineas.map(({ ficha }) => ficha!.cods_ean[0]!.cod_ean),
      };
    },
    page: 'app-inventory-validation',
    dialog: 'app-inventory-info-modal',
  });
