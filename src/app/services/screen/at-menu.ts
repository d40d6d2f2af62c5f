import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { pause } from '../../domain/pause';
import { Overlays } from './overlays';

/** Milliseconds after which it is looked again what somebody is at. */
const LOOKS_AGAIN = 1000;

/** For what would change under the work of somebody: it waits until they have ended that. */
@Injectable({ providedIn: 'root' })
export class AtMenu {
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);

  async reached(): Promise<void> {
    while (!this.router.url.startsWith('/menu') || this.overlays.depth()) await pause(LOOKS_AGAIN);
  }

  /** A dialog can't say whether it may go. */
  async dialogsClosed(): Promise<void> {
    while (this.overlays.depth()) await pause(LOOKS_AGAIN);
  }
}
