import { openDB } from 'idb';

import { once } from './once';

/** What the app keeps on the device, by name. */
export abstract class KeyValueStore {
  abstract get(key: string): Promise<unknown>;
  abstract set(key: string, value: unknown): Promise<void>;
  abstract clear(): Promise<void>;
}

/** A named store of the browser's database. */
export function keyValueStore(
  database: string,
  store: string,
): KeyValueStore & { delete(key: string): Promise<void> } {
  const db = once(() => openDB(database, 1, { upgrade: (db) => void db.createObjectStore(store) }));
  return {
    get: async (key) => (await db()).get(store, key) as Promise<unknown>,
    set: async (key, value) => void (await (await db()).put(store, value, key)),
    delete: async (key) => (await db()).delete(store, key),
    clear: async () => (await db()).clear(store),
  };
}
