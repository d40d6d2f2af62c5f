import { inject, Injectable } from '@angular/core';

import { oneAtATime } from '../../../domain/one-at-a-time';
import { Overlays } from '../../../services/screen/overlays';
import { LineValidationModal } from '../line-validation/line-validation.modal';
import { isShort } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PedidoCentralLinea } from '../pedido-venta';

/** Opens the dialog of a line: of one that was tapped, or of that to which the latest code belongs. */
@Injectable()
export class LineOpener {
  private readonly overlays = inject(Overlays);

  /** Read last; none once something was opened by hand: what was read before doesn't take its place. */
  private latestCode = '';
  /** Whose dialog is open. */
  private opened?: { line: string };

  /** By its key. */
  readonly openTapped = oneAtATime((line: string) => {
    this.latestCode = '';
    return this.open({ line });
  });

  /** Before somebody opens something else. False when that has to wait. */
  makeWay(): Promise<boolean> {
    this.latestCode = '';
    return this.overlays.giveWay();
  }

  /** A code was read. Whoever reads one piece after the other sees the same dialog count. */
  makeWayFor(code: string): void {
    if (code !== this.latestCode) {
      this.opened = undefined;
      void this.overlays.giveWay();
    }
    this.latestCode = code;
  }

  /** Once a code was taken: true when the dialog of its line tells that, as it does while something is missing there. */
  async openScanned(line: PedidoCentralLinea, isLatest: () => boolean): Promise<boolean> {
    const key = lineKey(line);
    if (isShort(line) && this.opened?.line === key) return true;
    const isDue = () => !!this.latestCode && isLatest();
    if (!isDue() || !(await this.overlays.giveWay())) return false;
    if (!isDue() || !isShort(line)) return false;
    void this.open({ line: key, isScanned: true });
    return true;
  }

  private async open(opened: { line: string; isScanned?: boolean }): Promise<void> {
    this.opened = opened;
    try {
      const isFree = await this.overlays.giveWay(); // another one may just be opening
      if (isFree && this.opened === opened) await this.overlays.open(LineValidationModal, opened);
    } finally {
      if (this.opened === opened) this.opened = undefined;
    }
  }
}
