/*
 * Picks the header cells by the format of the open task: two mark names for a checklist, none
 * where each record has a format of its own, and one value title for the rest. All of it comes
 * from the injected ShownReading, whose rules throw while no reading is open, so this may be drawn
 * only once there is one.
 */
import { Component, computed, inject } from '@angular/core';

import { TextPipe } from '../../../components/text.pipe';
import { FORMATO } from '../record/rules';
import { ShownReading } from './shown-reading';

/** What stands in the columns of the records below. On a phone, where there are none, what the task calls its values. */
@Component({
  selector: 'app-column-headers',
  imports: [TextPipe],
  template: `
    <span class="info">{{ 'INFO_SHORT' | text }}</span>
    <span>{{ 'DESCRIPTION' | text }}</span>
    @switch (shown.rules().formato) {
      @case (FORMATO.CHECKLIST) {
        <span class="marks">
          <span>{{ shown.CORRECT_VALUE() }}</span>
          <span>{{ shown.INCORRECT_VALUE() }}</span>
        </span>
      }
      @case (FORMATO.DEPENDE_REGISTRO) {}
      @default {
        <span class="value" [class.own]="title()">{{ title() || ('VALUE' | text) }}</span>
      }
    }
  `,
  styleUrl: './columns.scss',
  styles: `
    :host {
      margin: var(--gap) var(--gap) 0;
      padding-inline: 16px 8px;
      color: var(--muted);
      font-size: var(--text);
      overflow-wrap: anywhere;
    }
    .info {
      white-space: nowrap; /* with large letters */
    }
    .value,
    .marks {
      grid-column: found / end;
      text-align: var(--align-value, center);
    }
    .marks {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--gap);
    }
    @media (max-width: 699px) {
      :host {
        display: block;
      }
      span:not(.own) {
        display: none;
      }
    }
  `,
})
export class ColumnHeaders {
  protected readonly shown = inject(ShownReading);
  /**
   * A template reaches only members of its class, so the imported constant is put on it for the
   * cases.
   */
  protected readonly FORMATO = FORMATO;

  /**
   * When it is missing or empty the header falls back to the general word for a value and loses
   * the class "own", so below 700 pixels nothing of it is left.
   */
  protected readonly title = computed(() => this.shown.task()?.titulo_columna_valor);
}
