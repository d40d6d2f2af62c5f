import { Component, computed, inject, input, output } from '@angular/core';

import { formatDay } from '../../domain/formats';
import { oneAtATime } from '../../domain/one-at-a-time';
import { TextKey } from '../../models/texts';
import { Overlays } from '../../services/screen/overlays';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';

/** A day with its name over it and what is wrong with it below. A tap opens the calendar. */
@Component({
  selector: 'app-date-field',
  imports: [Icon, TextPipe],
  template: `
    <button class="entry" type="button" [attr.aria-label]="label()" (click)="pick()">
      <span>{{ shown() || '—' }}</span>
      <app-icon name="calendar" />
    </button>
    @if (problem(); as problem) {
      <p class="invalid" role="alert">{{ problem | text }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      gap: 8px;
      font-weight: 650;
      container-type: inline-size;
    }
    :host::before {
      content: attr(data-name);
    }
    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      inline-size: 100%;
      font-variant-numeric: tabular-nums;
      text-align: start;
      &:has(+ .invalid) {
        border-color: var(--ion-color-danger);
      }
    }
    /* Beside another field on a phone. */
    @container (width < 13rem) {
      button {
        padding-inline: 12px;
        font-size: var(--text);
      }
      app-icon {
        font-size: var(--text-large);
      }
    }
    p {
      margin: 0;
    }
  `,
  host: { '[attr.data-name]': "name() + ':'" },
})
export class DateField {
  private readonly overlays = inject(Overlays);

  readonly name = input.required<string>();
  /** YYYY-MM-DD, also with a time after it. */
  readonly day = input<string | null>();
  readonly problem = input<TextKey>();
  /** The calendar doesn't offer to leave it out. */
  readonly isNeeded = input(false);
  /** The days that it offers, as YYYY-MM-DD; without a limit "". */
  readonly earliest = input('');
  readonly latest = input('');

  /** YYYY-MM-DD; "" for none. */
  readonly picked = output<string>();

  protected readonly shown = computed(() => formatDay(this.day()));
  protected readonly label = computed(() => `${this.name()} ${this.shown()}`.trim());

  /** Opens the calendar, as a tap does. */
  readonly pick = oneAtATime(async () => {
    const { DatePicker } = await import('./date-picker');
    const day = await this.overlays.open(DatePicker, {
      name: this.name(),
      day: this.day()?.slice(0, 10) ?? '',
      isNeeded: this.isNeeded(),
      earliest: this.earliest(),
      latest: this.latest(),
    });
    if (day !== undefined) this.picked.emit(day);
  });
}
