import { inject, signal } from '@angular/core';

import { TextKey } from '../../models/texts';
import { HelperService } from '../screen/helper.service';
import { Texts } from '../texts';
import { KeptWork } from './kept-work';

interface Version {
  name: string;
  work?: object;
}

/** What the device has of the order, or the like, that a page works on. `notKept` is said when it didn't fit. */
export class DeviceCopy {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly texts = inject(Texts);

  private readonly isWritten = signal(false);
  /** It is the order as it stands. */
  readonly isCurrent = this.isWritten.asReadonly();
  /** What was changed last didn't fit on the device: it goes with the page. */
  isLacking = false;
  private newest?: Version;
  private writing?: Promise<void>;

  constructor(private readonly notKept: TextKey = 'E:RECEPTION_NOT_KEPT') {}

  /** `isThere`: the order was read from the device. */
  begin(isThere = false): void {
    this.isWritten.set(isThere);
    this.isLacking = false;
  }

  /** The server has the order: what isn't written yet needn't be any more. */
  end(): void {
    this.newest = undefined;
    this.begin();
  }

  /** Without `work` there is nothing to keep. */
  write(name: string, work?: object): Promise<void> {
    this.isWritten.set(false);
    this.newest = { name, work };
    return (this.writing ??= this.writeNewest());
  }

  /** People learn where their work is. False when there is none. */
  async leave(): Promise<boolean> {
    await this.writing;
    const isThere = this.isWritten();
    if (isThere)
      this.helper.displayToast('ORDER_DATA_SAVE_EDIT_IN_SAME_DEVICE', { color: 'warning', duration: 8000 });
    return isThere;
  }

  /** One after the other, and the newest last: somebody may type faster than a slow device writes. */
  private async writeNewest(): Promise<void> {
    let written: Version | undefined;
    while (this.newest && this.newest !== written) {
      written = this.newest;
      const { name, work } = written;
      try {
        await (work ? this.kept.keep(name, work) : this.kept.forget(name));
        this.isLacking = false;
        this.isWritten.set(!!work && this.newest === written);
      } catch (error) {
        this.isLacking = !!this.newest;
        this.helper.displayToast([this.notKept, { error: this.texts.say(error as Error) }]);
      }
    }
    this.writing = undefined;
  }
}
