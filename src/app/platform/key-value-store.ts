import { openDB } from 'idb';

import { once } from '../domain/once';

/** What the app keeps on the device, by name. */
export abstract class KeyValueStore {
  abstract get(key: string): Promise<unknown>;
  abstract set(key: string, value: unknown): Promise<void>;
  abstract clear(): Promise<void>;
}

interface NamedStore extends KeyValueStore {
  delete(key: string): Promise<void>;
  /** What is stored under the key, after storing `value` there if nothing was. */
  settle(key: string, value: unknown): Promise<unknown>;
}

/** A named store of the browser's database. */
export function keyValueStore(database: string, store: string): NamedStore {
  const db = once((forget) =>
    openDB(database, 1, { upgrade: (db) => void db.createObjectStore(store), terminated: forget }),
  );
  return {
    get: async (key) => (await db()).get(store, key) as Promise<unknown>,
    set: async (key, value) => void (await (await db()).put(store, value, key)),
    delete: async (key) => (await db()).delete(store, key),
    clear: async () => (await db()).clear(store),
    async settle(key, value) {
      const transaction = (await db()).transaction(store, 'readwrite');
      const stored = (await transaction.store.get(key)) as unknown;
      if (stored === undefined) await transaction.store.put(value, key);
      await transaction.done;
      return stored ?? value;
    },
  };
}
