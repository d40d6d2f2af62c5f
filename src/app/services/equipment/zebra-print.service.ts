import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { v7 as uuid } from 'uuid';

import {
  LabelJob,
  labelJobs,
  PrintJob,
  printJob,
  PrintStatus,
  QueuedLabel,
  queuedLabel,
} from '../../domain/equipment/print-job';
import { errorMessage } from '../../domain/error-message';
import { PrintQueueStore } from '../../platform/equipment/print-queue-store';
import { LogService } from '../log.service';
import { TcpService } from './tcp.service';

const RETRY_EVERY = 15_000;

/**
 * Keeps the labels that the server wants printed on the device, and sends them to their printers one at a
 * time. A label that can't be printed stays and is tried again until it comes out or somebody removes it.
 */
@Injectable({ providedIn: 'root' })
export class ZebraPrintService {
  private readonly store = inject(PrintQueueStore);
  private readonly log = inject(LogService);
  private readonly printers = inject(TcpService);

  readonly status$ = new BehaviorSubject<PrintStatus>({
    pending: 0,
    printing: false,
    error: '',
    storageError: '',
  });
  readonly queue$ = new BehaviorSubject<readonly QueuedLabel[]>([]);

  private isStarted = false;
  /** The queue was emptied: the running pass ends. */
  private isCancelled = false;
  /** Labels arrived that the running pass may not have seen. */
  private hasNewLabels = false;
  /** Printed, but not deleted yet: never to be sent again. */
  private readonly sent = new Set<string>();
  /** Removed by somebody while a pass may still hold them. */
  private readonly removed = new Set<string>();
  private enqueueError = '';
  private drainError = '';

  /** Prints what waits: now, from time to time, and when the network or the app is back. */
  startDrain(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    const drain = () => void this.drain();
    drain();
    setInterval(drain, RETRY_EVERY);
    window.addEventListener('online', drain);
    document.addEventListener('resume', drain);
  }

  /** Stores the label jobs of a reply, all or none; fails when one could never be printed. */
  async enqueueFromResponse(reply: unknown): Promise<void> {
    const labels = labelJobs(reply);
    if (!labels.length) return;
    try {
      await this.enqueue(labels);
    } catch (error) {
      this.enqueueError = errorMessage(error);
      this.publishStorageError();
      this.log.logError(error);
      throw error;
    }
    this.enqueueError = '';
    this.publishStorageError();
    this.hasNewLabels = true;
    void this.drain();
  }

  /** Tries every printer once. Failures stand in the status. */
  async drain(): Promise<void> {
    if (this.status$.value.printing) return;
    this.isCancelled = false;
    this.hasNewLabels = false;
    this.publishStatus({ printing: true });
    try {
      await this.store.exclusively(() => this.printAll());
    } catch (error) {
      this.storeFailed(error);
    }
    this.publishStatus({ printing: false, activeJobId: '' });
    if (this.hasNewLabels) void this.drain();
  }

  async clearQueue(): Promise<void> {
    this.isCancelled = true;
    try {
      await this.store.clear();
    } catch (error) {
      this.storeFailed(error);
      throw error;
    }
    this.sent.clear();
    this.enqueueError = '';
    this.drainError = '';
    this.publishQueue([]);
    this.publishStatus({ error: '', activeJobId: '', storageError: '' });
  }

  /** Somebody has read why labels could not be stored; what lasts is said again by the next pass. */
  dismissFailure(): void {
    this.enqueueError = '';
    this.drainError = '';
    this.publishStorageError();
  }

  async removeJob(id: string): Promise<void> {
    if (!id) return;
    this.removed.add(id);
    try {
      await this.store.remove(id);
    } catch (error) {
      this.storeFailed(error);
      throw error;
    }
    this.sent.delete(id);
    this.publishQueue(this.queue$.value.filter((label) => label.id !== id));
    const { activeJobId, error } = this.status$.value;
    this.publishStatus({
      activeJobId: activeJobId === id ? '' : activeJobId,
      error: this.queue$.value.some(({ lastError }) => lastError) ? error : '',
    });
  }

  private async enqueue(labels: LabelJob[]): Promise<void> {
    // Ids that grow keep the labels of one reply in their order.
    const jobs = labels.map((label) => printJob(label, uuid(), Date.now()));
    await this.store.addMany(jobs);
    this.publishQueue([...this.queue$.value, ...jobs.map(queuedLabel)]);
  }

  private async printAll(): Promise<void> {
    const jobs = await this.store.getAll();
    this.publishQueue(jobs.map(queuedLabel));

    let lastFailure = '';
    const failedPrinters = new Set<string>();
    for (const job of jobs) {
      // The later labels of a printer that failed wait, so that none overtakes another.
      if (failedPrinters.has(job.ip)) continue;
      const isWaiting = await this.store.has(job.id); // another window may have taken over meanwhile
      if (this.isCancelled) return;
      if (this.removed.delete(job.id) || !isWaiting) continue;

      this.publishStatus({ activeJobId: job.id });
      const failure = await this.send(job);
      const isRemoved = this.removed.delete(job.id);
      if (this.isCancelled) return;
      if (isRemoved) continue;

      if (failure) {
        failedPrinters.add(job.ip);
        lastFailure = `${job.ip}: ${errorMessage(failure)}`;
        this.publishStatus({ error: lastFailure });
        await this.keep(job, failure);
      } else {
        await this.forget(job);
      }
      this.publishStatus({ activeJobId: '' });
    }
    if (this.isCancelled) return;

    const left = await this.store.getAll();
    this.publishQueue(left.map(queuedLabel));
    this.forgetAllBut(left);
    this.publishStatus({ error: left.some(({ lastError }) => lastError) ? lastFailure : '' });
    this.drainError = '';
    this.publishStorageError();
  }

  /** Why the label could not be printed, if so. */
  private async send({ id, ip, data, encoding }: PrintJob): Promise<Error | undefined> {
    if (this.sent.has(id)) return undefined;
    try {
      await this.printers.sendRaw(ip, data, encoding);
      this.sent.add(id);
      return undefined;
    } catch (failure) {
      return failure as Error;
    }
  }

  private async forget({ id }: PrintJob): Promise<void> {
    await this.store.remove(id);
    this.sent.delete(id);
    this.publishQueue(this.queue$.value.filter((label) => label.id !== id));
  }

  private async keep(job: PrintJob, failure: Error): Promise<void> {
    const failed = { ...job, intentos: job.intentos + 1, lastError: errorMessage(failure) };
    await this.store.update(failed);
    this.publishQueue(this.queue$.value.map((label) => (label.id === job.id ? queuedLabel(failed) : label)));
    this.log.logError(failure);
    console.warn('[ZebraPrint] no enviado a', job.ip, failed.lastError);
  }

  /** Nothing need be remembered of labels that are no longer stored. */
  private forgetAllBut(stored: PrintJob[]): void {
    const ids = new Set(stored.map(({ id }) => id));
    for (const known of [this.sent, this.removed]) {
      for (const id of known) if (!ids.has(id)) known.delete(id);
    }
  }

  private storeFailed(error: unknown): void {
    this.drainError = errorMessage(error);
    this.publishStorageError();
    this.log.logError(error);
  }

  private publishStorageError(): void {
    this.publishStatus({ storageError: this.enqueueError || this.drainError });
  }

  private publishQueue(labels: readonly QueuedLabel[]): void {
    this.queue$.next(labels);
    this.publishStatus({ pending: labels.length });
  }

  private publishStatus(change: Partial<PrintStatus>): void {
    this.status$.next({ ...this.status$.value, ...change });
  }
}
