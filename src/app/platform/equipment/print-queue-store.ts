import { DBSchema, IDBPObjectStore, openDB } from 'idb';

import { PrintJob } from '../../domain/equipment/print-job';
import { once } from '../../domain/once';

interface PrintQueue extends DBSchema {
  print_queue: { key: string; value: PrintJob; indexes: { createdAt: number } };
}

/** Labels waiting to be printed. They outlive the app, the network and the printer. */
export abstract class PrintQueueStore {
  /** Stores all jobs or none. */
  abstract addMany(jobs: PrintJob[]): Promise<void>;
  /** The jobs, oldest first. */
  abstract getAll(): Promise<PrintJob[]>;
  abstract has(id: string): Promise<boolean>;
  /** Writes a job anew, unless it was removed meanwhile. */
  abstract update(job: PrintJob): Promise<void>;
  abstract remove(id: string): Promise<void>;
  abstract clear(): Promise<void>;
  /** Does the work when no other window of the app is at the same: they share the labels. */
  abstract exclusively(work: () => Promise<void>): Promise<void>;
}

export function printQueueStore(): PrintQueueStore {
  const db = once(async (forget) => {
    if (!('indexedDB' in globalThis)) throw new Error('IndexedDB no disponible');
    return openDB<PrintQueue>('tov_zantivo_zebra', 1, {
      terminated: forget,
      upgrade: (db) =>
        void db.createObjectStore('print_queue', { keyPath: 'id' }).createIndex('createdAt', 'createdAt'),
    });
  });

  /** Does the work in one transaction; `failure` says what went wrong when the database doesn't. */
  async function within<Mode extends IDBTransactionMode, T>(
    mode: Mode,
    failure: string,
    work: (store: IDBPObjectStore<PrintQueue, ['print_queue'], 'print_queue', Mode>) => Promise<T>,
  ): Promise<T> {
    // What the printers wait for must also outlive a battery that dies at this moment.
    const transaction = (await db()).transaction('print_queue', mode, { durability: 'strict' });
    try {
      const [result] = await Promise.all([work(transaction.store), transaction.done]);
      return result;
    } catch (error) {
      if ((error as Error).name !== 'AbortError') throw error;
      throw transaction.error ?? new Error(failure);
    }
  }

  const notRead = 'No se ha podido leer la cola de impresión';
  const notUpdated = 'No se ha podido actualizar la cola de impresión';
  return {
    addMany: (jobs) =>
      within('readwrite', 'No se ha podido guardar la cola de impresión', async (store) => {
        await Promise.all(jobs.map((job) => store.add(job)));
      }),
    getAll: async () => {
      const jobs = await within('readonly', notRead, (store) => store.getAll());
      return jobs.sort((one, other) => one.createdAt - other.createdAt);
    },
    has: async (id) => !!(await within('readonly', notRead, (store) => store.count(id))),
    update: (job) =>
      within('readwrite', notUpdated, async (store) => {
        if (await store.count(job.id)) await store.put(job);
      }),
    remove: (id) => within('readwrite', notUpdated, (store) => store.delete(id)),
    clear: () => within('readwrite', 'No se ha podido vaciar la cola de impresión', (store) => store.clear()),
    // Browsers offer locks only to pages that came safely.
    exclusively: (work) =>
      window.isSecureContext ? navigator.locks.request('zantivo-print-queue', work) : work(),
  };
}
