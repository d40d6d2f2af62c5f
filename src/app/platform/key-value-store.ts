import { openDB } from 'idb';

import { once } from '../domain/once';

/** What the app keeps on the device, by name. */
export abstract class KeyValueStore {
  abstract get(key: string): Promise<unknown>;
  abstract set(key: string, value: unknown): Promise<void>;
  /** Replaces what is stored by what `change` makes of it. Nothing comes in between, from another window either. */
  abstract update(key: string, change: (stored: unknown) => unknown): Promise<void>;
  /** The same for several keys in one step: all of them change, or none does. */
  abstract updateAll(keys: string[], change: (stored: unknown[]) => unknown[]): Promise<void>;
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
  const updateAll = async (keys: string[], change: (stored: unknown[]) => unknown[]) => {
    const transaction = (await db()).transaction(store, 'readwrite');
    const values = change(await Promise.all(keys.map((key) => transaction.store.get(key) as unknown)));
    await Promise.all([...keys.map((key, at) => transaction.store.put(values[at], key)), transaction.done]);
    return values;
  };
  const update = async (key: string, change: (stored: unknown) => unknown) => {
    const [value] = await updateAll([key], ([stored]) => [change(stored)]);
    return value;
  };
  return {
    get: async (key) => (await db()).get(store, key) as Promise<unknown>,
    set: async (key, value) => void (await (await db()).put(store, value, key)),
    update: async (key, change) => void (await update(key, change)),
    updateAll: async (keys, change) => void (await updateAll(keys, change)),
    delete: async (key) => (await db()).delete(store, key),
    clear: async () => (await db()).clear(store),
    settle: (key, value) => update(key, (stored) => stored ?? value),
  };
}
