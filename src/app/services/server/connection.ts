import { inject, Injectable, signal } from '@angular/core';

import { pause } from '../../domain/pause';
import { withScheme } from '../../domain/server/server-address';
import { Duty } from '../centre/duty';
import { Messages } from '../screen/messages';
import { Texts } from '../texts';

/** Milliseconds after which a server that gave no answer is asked again. */
const AGAIN_AFTER = 5000;

/** The topic of what is told about a lost connection: when the server answers again, people read that instead. */
export const NO_CONNECTION = 'connection';

/** Whether the server can be reached, as far as the last request tells. */
@Injectable({ providedIn: 'root' })
export class Connection {
  private readonly messages = inject(Messages);
  private readonly duty = inject(Duty);
  private readonly texts = inject(Texts);

  private readonly lost = signal(false);
  readonly isLost = this.lost.asReadonly();

  noteAnswer(): void {
    this.lost.set(false);
  }

  /** The server answers, whatever it says. */
  isThere(): Promise<boolean> {
    const asking = fetch(withScheme(this.duty.inForce().server.address), {
      mode: 'no-cors',
      cache: 'no-store',
    });
    return asking.then(
      () => true,
      () => false,
    );
  }

  /** Nobody else may ask the server anything for long, so it is asked here until it answers. */
  async noteSilence(): Promise<void> {
    if (this.lost()) return;
    this.lost.set(true);
    while (this.lost()) {
      await pause(AGAIN_AFTER);
      if (await this.isThere()) this.noteAnswer();
    }
    // Not at once: where only one of several requests got lost, people still read why something is missing.
    if (!this.messages.shown().some(({ topic }) => topic === NO_CONNECTION)) return;
    // Who turned away while it was being sent would take a page without any message for done.
    const text = this.texts.get('A:CONNECTION_IS_BACK');
    this.messages.tell({ text, color: 'warning', topic: NO_CONNECTION });
  }
}
