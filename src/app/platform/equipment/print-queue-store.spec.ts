/*
 * The store is made without a database; only its first use rejects.
 */
import { expect, it } from 'vitest';

import { printQueueStore } from './print-queue-store';

it('says so where the browser has no database, such as here', async () => {
  await expect(printQueueStore().getAll()).rejects.toThrow('IndexedDB no disponible');
});
