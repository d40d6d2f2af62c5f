/*
 * Warns when the two dates kept in the settings differ, and draws nothing otherwise. The computed
 * value settles both: undefined leaves the template empty, and an object carries the two texts to
 * show.
 */
import { Component, computed, inject } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { formatDayAndTime } from '../../../domain/formats';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';

/** The server's two dates, when they differ: what is done now may count for another day. */
@Component({
  selector: 'app-server-dates',
  imports: [Icon, TextPipe],
  template: `
    @if (dates(); as dates) {
      <p>
        <app-icon name="warning" />
        <span
          >{{ 'CURRENT_DATE' | text }}: {{ dates.current }}<br />{{ 'SYSTEM_DATE' | text }}:
          {{ dates.system }}</span
        >
      </p>
    }
  `,
  styles: `
    p {
      display: flex;
      align-items: center;
      gap: var(--gap);
      margin: var(--gap) var(--gap) 0;
      padding: var(--gap);
      border-radius: var(--radius);
      background: var(--ion-color-warning);
      color: var(--ion-color-warning-contrast);
      font-size: var(--text);
    }
  `,
})
export class ServerDates {
  private readonly settings = inject(SettingsService);

  protected readonly dates = computed(() => {
    const current = this.settings.value(SETTING.CURRENT_DATE);
    const system = this.settings.value(SETTING.SYSTEM_DATE);
    // One date alone can't be compared, so a missing one gives no warning. The two are compared as
    // they are stored, before formatting, so a difference that the format doesn't show still
    // counts.
    if (!current || !system || current === system) return undefined;
    // Where formatting yields nothing, the stored text is shown as it is, so that neither date is
    // left blank.
    return { current: formatDayAndTime(current) || current, system: formatDayAndTime(system) || system };
  });
}
