import { inject, signal } from '@angular/core';

import { PageLoad } from '../../../../components/lists/load-again';
import { SETTING } from '../../../../models/settings';
import { TextKey } from '../../../../models/texts';
import { SettingsService } from '../../../../services/settings.service';
import { ProduccionesPendientes } from '../../produccion-actions';

/** What waits to be produced or labelled. Nobody is asked who does it: the device's own preparer does. */
export class PendingProductions {
  private readonly settings = inject(SettingsService);

  /** None until they have arrived. */
  readonly productions = signal<ProduccionesPendientes | undefined>(undefined);
  readonly pageLoad = new PageLoad();

  constructor(
    private readonly message: TextKey,
    private readonly fetch: () => Promise<ProduccionesPendientes>,
  ) {}

  /** Each time the page is entered: what has been done meanwhile waits no more. */
  async load(): Promise<void> {
    void this.settings.setValue(SETTING.EMPLOYEE, null);
    this.productions.set(await this.pageLoad.run(this.message, this.fetch));
  }
}
