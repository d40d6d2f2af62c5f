import { DBSchema, openDB } from 'idb';

import { PrintJob } from '../domain/print-job';
import { once } from './once';

interface PrintQueue extends DBSchema {
  print_queue: { key: string; value: PrintJob; indexes: { createdAt: number } };
}

/** Labels waiting to be printed. They outlive the app, the network and the printer. */
export abstract class PrintQueueStore {
  /** Stores all jobs or none. */
  abstract addMany(jobs: PrintJob[]): Promise<void>;
}

export function printQueueStore(): PrintQueueStore {
  const db = once((forget) =>
    openDB<PrintQueue>('tov_zantivo_zebra', 1, {
      terminated: forget,
      upgrade: (db) =>
        void db.createObjectStore('print_queue', { keyPath: 'id' }).createIndex('createdAt', 'createdAt'),
    }),
  );
  return {
    async addMany(jobs) {
      const transaction = (await db()).transaction('print_queue', 'readwrite');
      await Promise.all([...jobs.map((job) => transaction.store.add(job)), transaction.done]);
    },
  };
}
