import { inject, Injectable, signal } from '@angular/core';

import { BarcodeAssignments } from '../../../modal/barcode-assignment/barcode-assignments';
import { ArticuloConCodigos, BarcodeAssignment } from '../../../models/barcode-assignment';
import { DeviceStore, ENTRY } from '../../../services/kept/device-store';
import { ApiError } from '../../../services/server/api-error';
import { withCodes, without } from './articles';

/** A code that the server didn't take for its article, and why. */
export interface FailedCode {
  assignment: BarcodeAssignment;
  failure: ApiError;
}

/** What became of the codes that waited. */
interface Sending {
  /** So many have arrived. */
  sent: number;
  failed: readonly FailedCode[];
  /** Why it ended before the last of them. */
  end?: unknown;
}

/** No login, no right, nobody behind the gateway: the next code would fare no better. */
const SAME_FOR_ALL = [401, 403, 502, 503, 504];

/**
 * What the device has for giving barcodes without the server: articles to choose from, and the codes that they were
 * given, which wait in their order until the server has them.
 */
@Injectable({ providedIn: 'root' })
export class BarcodesOnDevice {
  private readonly assignments = inject(BarcodeAssignments);
  private readonly store = inject(DeviceStore);

  private readonly taken = signal<readonly ArticuloConCodigos[]>([]);
  readonly articles = this.taken.asReadonly();
  private readonly queue = signal<readonly BarcodeAssignment[]>([]);
  readonly waiting = this.queue.asReadonly();

  async read(): Promise<void> {
    this.taken.set((await this.store.get(ENTRY.ARTICULOS)) ?? []);
    await this.readWaiting();
  }

  /** Dialogs of other pages add to them too. */
  async readWaiting(): Promise<void> {
    this.queue.set((await this.store.get(ENTRY.BARCODES)) ?? []);
  }

  /** Articles to go on with where there is no network; none once the server lists them again. */
  async takeAlong(articles: readonly ArticuloConCodigos[]): Promise<void> {
    await this.store.set(ENTRY.ARTICULOS, () => articles);
    this.taken.set(articles);
  }

  /**
   * Sends what waits, one after the other, and tells how many it has gone through. Each leaves the queue once it has
   * arrived. One that failed stays: a refusal until somebody has read it, see {@link forgetRefused}.
   */
  async send(tell: (done: number, all: number) => void): Promise<Sending> {
    await this.readWaiting();
    const all = this.queue();
    const failed: FailedCode[] = [];
    let sent = 0;
    for (const assignment of all) {
      tell(sent + failed.length, all.length);
      try {
        await this.assignments.send(assignment);
      } catch (failure) {
        if (!isOfThisCode(failure)) return { sent, failed, end: failure };
        failed.push({ assignment, failure });
        continue;
      }
      sent++;
      // A device that is full may keep it, and send it once more: that changes nothing.
      await this.note(assignment).catch(() => undefined);
      await this.remove(assignment).catch(() => undefined);
    }
    return { sent, failed };
  }

  /** The server said no, and would say so again. After another failure it may take the code next time. */
  async forgetRefused(failed: readonly FailedCode[]): Promise<void> {
    for (const { assignment, failure } of failed) {
      if (failure.refused && failure.answered) await this.remove(assignment);
    }
  }

  /** Until the server lists the article again, people must see here that it has the code. */
  private async note({ article, codigoEAN }: BarcodeAssignment): Promise<void> {
    await this.takeAlong(
      this.taken().map((one) => (one.codigo === article ? withCodes(one, [codigoEAN]) : one)),
    );
  }

  private async remove(assignment: BarcodeAssignment): Promise<void> {
    this.queue.update((queue) => without(queue, assignment));
    await this.store.update(ENTRY.BARCODES, (queue = []) => without(queue, assignment));
  }
}

const isOfThisCode = (failure: unknown): failure is ApiError =>
  failure instanceof ApiError && !!failure.status && !SAME_FOR_ALL.includes(failure.status);
