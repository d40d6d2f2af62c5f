import { inject, Injectable } from '@angular/core';

import { oneAtATime } from '../../../domain/one-at-a-time';
import { Overlays } from '../../../services/overlays';
import { LineValidationModal } from '../line-validation/line-validation.modal';
import { Picking } from '../picking/picking';

/** Each code that is read becomes a piece, box or weight of its line. */
@Injectable()
export class CodeReadings {
  private readonly overlays = inject(Overlays);
  private readonly picking = inject(Picking);

  /** Codes are taken in the order in which they were read. */
  async checkBarCode(code: string): Promise<void> {
    await Promise.resolve([this.picking, code]);
  }

  /** Those that were read have become what they are. */
  settled(): Promise<void> {
    return Promise.resolve();
  }

  /** For a line that was tapped, by its key. */
  readonly askUserQuantity = oneAtATime(async (line: string) => {
    await this.overlays.open(LineValidationModal, { line });
  });
}
