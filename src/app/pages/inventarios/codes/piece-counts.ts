import { inject } from '@angular/core';

import { formatQuantity } from '../../../domain/formats';
import { HelperService } from '../../../services/helper.service';
import { Texts } from '../../../services/texts';
import { LineCounts, lotNotRecorded } from '../counts/line-counts';
import { Count, OnlineCounts } from '../counts/online-counts';
import { nameOf } from '../inventario';

/** Milliseconds after which somebody has read what is missing: what comes sooner is the next piece. */
const READ_AFTER = 3000;

/** Counts pieces as their labels are read. Whoever reads one after the other learns which to read again. */
export class PieceCounts {
  private readonly helper = inject(HelperService);
  private readonly lineCounts = inject(LineCounts);
  private readonly onlineCounts = inject(OnlineCounts);
  private readonly texts = inject(Texts);

  /** Labels read in one go that weren't counted, each with how often, and when it was told last. */
  private readonly missing = new Map<string, { times: number; at: number }>();
  /** Why the last one wasn't counted, and when. */
  private reason = '';
  private missedAt = 0;
  /** Labels that were counted: goods of one weight share theirs. */
  private readonly counted = new Set<string>();
  /** Somebody has read what is missing, and reads those labels again. */
  private isGoingBack = false;

  async count(count: Count, offline: boolean): Promise<void> {
    const label = this.onlineCounts.describe(count);
    this.takeOff(label);
    try {
      if (!(await this.lineCounts.scan(count, offline))) return;
    } catch (failure) {
      this.missedAt = Date.now();
      this.missing.set(label, { times: (this.missing.get(label)?.times ?? 0) + 1, at: this.missedAt });
      this.reason = this.texts.say(failure as Error);
      this.helper.playBeep();
      return this.tellMissing();
    }
    this.counted.add(label);
    const { line, added } = count;
    const words = {
      units: formatQuantity(added.unidades),
      weight: formatQuantity(added.peso),
      article: `${nameOf(line)} (${line.articulo})`,
    };
    this.helper.displayToast(['SUM_UNIT_AND_WEIGHT', words], {
      color: 'secondary',
      duration: 6000,
      topic: 'scanned',
    });
    this.tellMissing(); // the next reading has taken that away
  }

  /** One after the other they go from the list; whoever reads something else is done with it. */
  private takeOff(label: string): void {
    const { times, at } = this.missing.get(label) ?? { times: 0, at: this.missedAt };
    const isAlone = !this.lineCounts.reading() || (times > 0 && !this.counted.has(label));
    const hasRead = isAlone && Date.now() - at > READ_AFTER;
    this.isGoingBack = times > 0 && (hasRead || this.isGoingBack);
    if (this.isGoingBack && times > 1) this.missing.set(label, { times: times - 1, at });
    else if (this.isGoingBack) this.missing.delete(label);
    else if (hasRead) this.missing.clear();
  }

  /** Whoever reads one piece after the other has to know which to read again. */
  private tellMissing(): void {
    if (!this.missing.size) return;
    const labels = [...this.missing].map(([label, { times }]) => (times > 1 ? `${times} x ${label}` : label));
    this.helper.displayToast(lotNotRecorded([this.reason, ...labels].join('\n')), { topic: 'not-counted' });
  }
}
