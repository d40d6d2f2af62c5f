/*
 * Draws a list item whose look follows from one word, the kind of change. The same key picks the
 * icon and its spoken word from SIGNS and becomes the class of the host, which sets the colour for
 * border, background and icon. A key without a colour rule keeps the muted one, as "same" does.
 * What the row says is projected by its parent.
 */
import { Component, computed, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';

/** How each change is shown, beside its colour. */
export const SIGNS = {
  removed: { icon: 'delete', word: 'INGREDIENTE_ELIMINADO' },
  changed: { icon: 'edit', word: 'INGREDIENTE_MODIFICADO' },
  added: { icon: 'add', word: 'INGREDIENTE_AGREGADO' },
  same: { icon: 'check', word: 'INGREDIENTE_NO_MODIFICADO' },
  /** It wasn't there before either, and should be. */
  missing: { icon: 'warning', word: 'INGREDIENTE_NO_MODIFICADO' },
} as const;

/** Something of a recipe in the colour of what became of it, with its sign. */
@Component({
  selector: 'li[appChange]',
  imports: [Icon, TextPipe],
  template: `
    <app-icon role="img" [name]="sign().icon" [attr.aria-label]="sign().word | text" />
    <ng-content />
  `,
  styles: `
    :host {
      --change: var(--muted);

      display: flex;
      align-items: center;
      gap: 4px var(--gap);
      padding: 10px 14px 10px 8px;
      border-inline-start: 8px solid var(--change);
      border-radius: var(--radius);
      background: color-mix(in srgb, var(--change) 12%, var(--surface));
      font-size: var(--text);
    }
    app-icon {
      color: var(--change);
    }
    :host(.removed),
    :host(.missing) {
      --change: var(--ion-color-danger);
    }
    :host(.changed) {
      --change: var(--ion-color-primary);
    }
    :host(.added) {
      --change: var(--ion-color-success);
    }
  `,
  host: { '[class]': 'appChange()' },
})
export class ChangeRow {
  /**
   * Named like the attribute in the selector, so one binding both makes the li a row and says
   * which change it shows. Its type follows the keys of SIGNS, so a word without a sign doesn't
   * compile.
   */
  readonly appChange = input.required<keyof typeof SIGNS>();

  protected readonly sign = computed(() => SIGNS[this.appChange()]);
}
