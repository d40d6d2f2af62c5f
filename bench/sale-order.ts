import type { Browser } from '@playwright/test';

import { addLongSaleOrder } from '../backoffice/additions/many-sale-orders.ts';
import { articleEan } from '../backoffice/goods/lot-codes.ts';
import { compareScans } from './scans.ts';

/** Goods that are picked: the server is asked for each code, and the device keeps the order after it. */
export const compareSaleOrder = (browser: Browser): Promise<string> =>
  compareScans(browser, {
    name: "a restaurant's order",
    lines: 300,
    make(data, lines) {
      const { anyped, numped, lineas } = addLongSaleOrder(data, lines);
      return {
        address: `/sell-order-validation?empresa=1&anyped=${anyped}&numped=${numped}`,
        codes: lineas.map(({ articulo }) => articleEan(articulo)),
      };
    },
    page: 'app-sell-order-validation',
    dialog: 'app-line-validation-modal',
  });
