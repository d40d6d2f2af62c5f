/*
 * Shows a notice of changes whose arrival on the server is in doubt, with a button to check again.
 * The list belongs to `SendOnce`: this component keeps no copy, and both the template and `kinds`
 * read its signal, so the notice follows when `recall` alters the list. `MenuPage` starts the same
 * recall when a signed-in user enters the menu.
 */
import { Component, computed, inject } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SendOnce } from '../../../services/kept/send-once';
import { HelperService } from '../../../services/screen/helper.service';

/** What was sent before the app died and has left no trace on the server yet. Without any it takes no room. */
@Component({
  selector: 'app-waiting-changes',
  imports: [Icon, TextPipe],
  template: `
    @if (sendOnce.waiting().length) {
      <section role="status">
        <app-icon name="cloud-offline" />
        <div>
          @for (kind of kinds(); track kind.text) {
            <p>
              {{ kind.text | text }}
              @for (name of kind.names; track $index) {
                <strong>{{ name }}</strong>
              }
            </p>
          }
        </div>
        <button type="button" (click)="check()">{{ 'CHECK_NOW' | text }}</button>
      </section>
    }
  `,
  styles: `
    section {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px 12px;
      padding: 12px 16px;
      border-inline-start: 8px solid var(--ion-color-warning);
      background: var(--surface);
      font-size: var(--text);
      line-height: 1.3;
    }
    div {
      display: grid;
      flex: 1 1 60%;
      gap: 8px;
      overflow-wrap: anywhere;
    }
    p {
      margin: 0;
    }
    strong {
      display: block;
    }
    button {
      flex: 0 1 auto;
      min-block-size: var(--touch);
      margin-inline-start: auto;
      padding: 0 16px;
      border: 2px solid;
      border-radius: var(--radius);
      background: none;
      color: var(--ion-color-primary);
      font: inherit;
      font-weight: 650;
    }
  `,
})
export class WaitingChanges {
  private readonly helper = inject(HelperService);
  protected readonly sendOnce = inject(SendOnce);

  /**
   * The list is read only after the recall has ended, so that it tells the new state.
   */
  protected readonly check = oneAtATime(async () => {
    await this.sendOnce.recall();
    // With nothing left the whole notice disappears, button included, and that is answer enough.
    // The toast is for a check that would otherwise seem to have done nothing.
    if (!this.sendOnce.waiting().length) return;
    this.helper.displayToast('A:OUTCOME_STILL_UNKNOWN', { color: 'warning', duration: 5000 });
  });

  /**
   * Sorts the changes under two headings. One with `what` 'A' and no `missing` puts 'A' under the
   * unknown; one with `missing` ['x', 'y'] puts 'x' and 'y' under the other heading, and its own
   * `what` isn't shown.
   */
  protected readonly kinds = computed(() => {
    const waiting = this.sendOnce.waiting();
    const unknown = waiting.filter(({ missing }) => !missing).map(({ what }) => what);
    const missing = waiting.flatMap((change) => change.missing ?? []);
    // `as const` keeps the texts as literal keys instead of plain strings. They also serve as
    // track keys in the template, so they must differ.
    const kinds = [
      { text: 'OUTCOME_UNKNOWN', names: unknown },
      { text: 'NOT_ON_SERVER', names: missing },
    ] as const;
    // A heading without names would be an empty claim, so it is dropped.
    return kinds.filter(({ names }) => names.length);
  });
}
