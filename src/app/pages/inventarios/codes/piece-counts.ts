/*
 * Counts one piece per call and reports how it ended. The same label follows the piece through
 * CodesToReadAgain, from being read to being taken or refused, while LineCounts does the counting,
 * online or offline. Calls may overlap, since LineOpener doesn't wait for one before the next.
 */
import { inject } from '@angular/core';

import { formatQuantity } from '../../../domain/formats';
import { CodesToReadAgain } from '../../../services/articles/codes-to-read-again';
import { HelperService } from '../../../services/screen/helper.service';
import { Texts } from '../../../services/texts';
import { LineCounts, lotNotRecorded } from '../counts/line-counts';
import { Count, OnlineCounts } from '../counts/online-counts';
import { nameOf } from '../inventario';

/** Counts pieces as their labels are read. Whoever reads one after the other learns which to read again. */
export class PieceCounts {
  private readonly helper = inject(HelperService);
  private readonly lineCounts = inject(LineCounts);
  private readonly onlineCounts = inject(OnlineCounts);
  private readonly texts = inject(Texts);

  private readonly missed = new CodesToReadAgain(lotNotRecorded);

  async count(count: Count, offline: boolean): Promise<void> {
    const label = this.onlineCounts.describe(count);
    // Asked before this piece is handed to scan, so it tells whether earlier ones are still on
    // their way.
    this.missed.read(label, this.lineCounts.reading() > 0);
    try {
      // Without a count there is neither a refusal nor a toast; the label is then not taken
      // either.
      if (!(await this.lineCounts.scan(count, offline))) return;
    } catch (failure) {
      // The failure ends here: it is told together with its label and not thrown on, so the caller
      // sees an ordinary end.
      return this.missed.refuse(label, this.texts.say(failure as Error));
    }
    this.missed.take(label);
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
    this.missed.tell();
  }
}
