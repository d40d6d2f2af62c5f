/*
 * Follows the print service's status and queue, shows them in a bar that opens, and asks for
 * confirmation before a label or the whole queue is removed. Each status reaches the template as a
 * signal and also goes to `follow`, which closes the bar, tells of a failure once per run and
 * takes the message away when the run is over. `failureNotified` carries that run from one status
 * to the next.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { PrintStatus, QueuedLabel } from '../../domain/equipment/print-job';
import { ZebraPrintService } from '../../services/equipment/zebra-print.service';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { Icon } from '../icon';
import { DrawnRows } from '../lists/drawn-rows';
import { NearEnd } from '../lists/near-end';
import { TextPipe } from '../text.pipe';

/**
 * The topic under which `follow` shows its messages and later closes them; both calls must use the
 * same one.
 */
const PRINTING = 'printing';

/** The labels that wait to be printed, below every page: a bar that opens. Without any it takes no room. */
@Component({
  selector: 'app-zebra-print-queue',
  imports: [Icon, IonButton, IonSpinner, NearEnd, TextPipe],
  templateUrl: './zebra-print-queue.component.html',
  styleUrl: './zebra-print-queue.component.scss',
})
export class ZebraPrintQueueComponent {
  protected readonly printer = inject(ZebraPrintService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);

  /**
   * `requireSync` needs a source that emits on subscription, or creating the component throws; in
   * return the signal has a value from the start.
   */
  protected readonly status = toSignal(this.printer.status$, { requireSync: true });
  protected readonly expanded = signal(false);
  private readonly queue = toSignal(this.printer.queue$, { requireSync: true });
  protected readonly rows = new DrawnRows(this.queue, this.expanded);

  /** The present run of failures has been told; it ends when a pass leaves no failure behind. */
  private failureNotified = false;

  constructor() {
    // A subscription gets each status in turn; an effect would see only the last of several set in
    // quick succession and could miss the end of a run.
    this.printer.status$.pipe(takeUntilDestroyed()).subscribe((status) => this.follow(status));
  }

  private follow(status: PrintStatus): void {
    const hasFailed = !!(status.error || status.storageError);
    // A storage error keeps an open bar open even with nothing pending.
    if (!status.pending && !hasFailed) this.expanded.set(false);
    if (hasFailed && !this.failureNotified) {
      const message = status.storageError ? 'ZEBRA_PRINT_QUEUE_STORAGE_ERROR' : 'ZEBRA_PRINT_QUEUE_ERROR';
      this.helper.displayToast(message, { duration: 10_000, closable: false, topic: PRINTING });
    }
    // A status without an error during a pass changes nothing: the pass may still fail, and the
    // same trouble would then be told twice.
    if (hasFailed) this.failureNotified = true;
    else if (!status.printing) {
      this.failureNotified = false;
      this.helper.closeMessages(PRINTING);
    }
  }

  protected async confirmClearQueue(): Promise<void> {
    const isSure = await this.overlays.confirm({
      header: 'ZEBRA_PRINT_QUEUE_CLEAR',
      message: 'ZEBRA_PRINT_QUEUE_CLEAR_CONFIRM',
      loses: true,
    });
    if (isSure) await this.printer.clearQueue().catch(shownByStatus);
  }

  protected async confirmRemoveJob({ id, nombre, ip }: QueuedLabel): Promise<void> {
    const isSure = await this.overlays.confirm({
      header: 'ZEBRA_PRINT_QUEUE_REMOVE',
      message: ['ZEBRA_PRINT_QUEUE_REMOVE_CONFIRM', { label: nombre || ip }],
      loses: true,
    });
    if (isSure) await this.printer.removeJob(id).catch(shownByStatus);
  }

  protected time(milliseconds: number): string {
    // The format gives "05/01, 04:03", from which the comma is taken out.
    return DAY_AND_TIME.format(milliseconds).replace(',', '');
  }
}

/** A queue that can't be written says so in its status, which stands in the panel. */
const shownByStatus = () => undefined;

/** As 05/01 14:30; the Spanish form would leave out the zeros. */
const DAY_AND_TIME = new Intl.DateTimeFormat('en-GB', {
  day: '2-digit',
  month: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
});
