import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { v4 as uuid } from 'uuid';

import { labelJobs, printJob, PrintStatus, QueuedLabel } from '../domain/print-job';
import { PrintQueueStore } from '../platform/print-queue-store';
import { LogService } from './log.service';

/** Keeps the labels that the server wants printed. */
@Injectable({ providedIn: 'root' })
export class ZebraPrintService {
  private readonly queue = inject(PrintQueueStore);
  private readonly log = inject(LogService);

  readonly status$ = new BehaviorSubject<PrintStatus>({
    pending: 0,
    printing: false,
    error: '',
    storageError: '',
  });
  readonly queue$ = new BehaviorSubject<readonly QueuedLabel[]>([]);

  startDrain(): void {}
  async drain(): Promise<void> {}
  async clearQueue(): Promise<void> {}
  async removeJob(_id: string): Promise<void> {}

  /** Stores the label jobs of a reply, all or none; fails when one could never be printed. */
  async enqueueFromResponse(reply: unknown): Promise<void> {
    const labels = labelJobs(reply);
    if (!labels.length) return;
    try {
      await this.queue.addMany(labels.map((label) => printJob(label, uuid(), Date.now())));
    } catch (error) {
      this.log.logError(error);
      throw error;
    }
  }
}
