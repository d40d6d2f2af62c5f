import { inject } from '@angular/core';

import { MissedCodes } from '../../domain/barcodes/missed-codes';
import { HelperService } from '../screen/helper.service';

let lists = 0;

/** Tells people which codes to read again; who reads without looking hears of each. */
export class CodesToReadAgain extends MissedCodes {
  private readonly helper = inject(HelperService);

  /** Of its own: what is missing on a page still is when nothing is in the dialog over it. */
  private readonly topic = `codes-to-read-again-${++lists}`;

  constructor(private readonly sentence = (missing: string) => missing) {
    super();
  }

  refuse(code: string, why: string, name?: string): void {
    this.helper.playBeep();
    this.miss(code, why.trim(), name);
    this.tell();
  }

  /** Again, where something else was told or opened meanwhile: that has taken it away. */
  tell(): void {
    const missing = this.words();
    if (missing) this.helper.displayToast(this.sentence(missing), { topic: this.topic });
    else this.helper.closeMessages(this.topic);
  }
}
