import { inject, Injectable } from '@angular/core';

import { formatDayAndTime, timeStamp } from '../../domain/formats';
import { TextKey } from '../../models/texts';
import { Overlays } from '../screen/overlays';
import { Texts } from '../texts';
import { Recall, SendOnce } from './send-once';

/** Something that is to be done on the server, whose records don't show it afterwards. */
export interface UnprovenChange<Reply> {
  /** What is done; it stands among the app's recalls. */
  kind: string;
  /** What it is done to. After a lost answer the next change of the same name asks first. */
  name: string;
  /** As people know it. */
  what: string;
  /** What they read after a lost answer: that it may have been done, and is to be looked up. */
  perhaps: TextKey;
  send(): Promise<Reply>;
}

interface Lost {
  what: string;
  perhaps: TextKey;
}

/**
 * Sends what takes stock away and leaves no record that could be read. Where the answer got lost only people can find out
 * what became of it, and they are asked before it is sent again.
 */
@Injectable({ providedIn: 'root' })
export class UnprovenChanges implements Recall<Lost> {
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** Gives the answer; nothing when the person decided against it. */
  send<Reply>(change: UnprovenChange<Reply>): Promise<Reply | undefined> {
    const { kind, name, what, perhaps } = change;
    let why = '';
    let isAsked = false;
    return this.sendOnce.send<Reply, Lost>({
      kind,
      name,
      what,
      mark: () => ({ what: `${formatDayAndTime(timeStamp())} · ${what}`, perhaps }),
      send: async () => {
        try {
          return await this.overlays.loading('SENDING_TO_API', () => change.send());
        } catch (failure) {
          why = this.texts.say(failure as Error);
          throw failure;
        }
      },
      settle: async (lost) => {
        if (isAsked) throw new Error(why); // it has failed again: that is told, and the next try asks
        isAsked = true;
        const isWanted = await this.overlays.confirm({
          message: [why, this.texts.get(lost.perhaps)].filter(Boolean).join('\n\n'),
          yes: 'SEND',
          no: 'CLOSE',
          loses: lost.what,
        });
        return isWanted ? 'undone' : 'stop';
      },
    });
  }

  async recall({ what, perhaps }: Lost): Promise<boolean> {
    await this.overlays.tell(perhaps, 'OK', what);
    return true;
  }
}
