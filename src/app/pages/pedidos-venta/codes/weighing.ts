import { inject, Injectable } from '@angular/core';

import { PickedOrder } from '../picked/picked-order';

/** Weighs on a scale what is sold by weight. */
@Injectable({ providedIn: 'root' })
export class Weighing {
  private readonly picked = inject(PickedOrder);

  /** By its key. */
  async pesarArticulo(line: string): Promise<void> {
    await Promise.resolve(this.picked.line(line));
  }
}
