import { inject, Injectable } from '@angular/core';

import { Picking } from '../picking/picking';

/** What is asked before the picked order is sent, and what follows then. */
@Injectable()
export class OrderEnd {
  private readonly picking = inject(Picking);

  isSending = false;

  /** True once there is nothing more to pick here. */
  async processOrder(): Promise<boolean> {
    await Promise.resolve(this.picking);
    return false;
  }
}
