/*
 * Keeps a lot in a two-way model: each change in the input is written to it at once, and the
 * delete button sets it to an empty text. The search button and Enter only report that they were
 * used and carry no value, so a parent reads the lot from the model.
 */
import { Component, ElementRef, inject, input, model, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SETTING } from '../../models/settings';
import { SettingsService } from '../../services/settings.service';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { ClearButton } from './clear-button';
import { SelectAll } from './select-all';
import { Typing } from './typing';

/** The lot of some goods: somebody types it, or looks for it with the button beside it. */
@Component({
  selector: 'app-lot-field',
  imports: [ClearButton, Icon, IonButton, SelectAll, TextPipe, Typing],
  template: `
    <div>
      <label>
        {{ 'LOT' | text }}:
        <input
          #field
          class="entry"
          autocomplete="off"
          autocapitalize="off"
          spellcheck="false"
          [appTyping]="showNumericKeyboard ? 'numeric' : 'text'"
          [value]="lote()"
          appSelectAll
          (input)="lote.set(field.value)"
          (keydown.enter)="complete.emit()"
        />
      </label>
      @if (lote()) {
        <button appClear [attr.aria-label]="'DELETE' | text" (click)="lote.set(''); focus()"></button>
      }
    </div>
    @if (looks()) {
      <ion-button fill="outline" [attr.aria-label]="'SEARCH_LOTS' | text" (click)="look.emit()">
        <app-icon name="search" />
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: end;
      gap: var(--gap);
    }
    div {
      position: relative;
      flex: 1;
      min-inline-size: 0;
    }
    label {
      display: grid;
      gap: 8px;
      font-weight: 650;
    }
    .entry {
      padding-inline-end: 60px;
    }
    ion-button {
      inline-size: 72px;
      block-size: 64px;
      margin: 0;
      font-size: var(--text-large);
    }
  `,
})
export class LotField {
  /**
   * No lot is an empty text, not undefined; the delete button goes away with it.
   */
  readonly lote = model.required<string>();
  /** Without it there is no button. */
  readonly looks = input(true);
  /** The button was tapped. */
  readonly look = output();
  /** Enter was pressed. */
  readonly complete = output();

  /**
   * Read once, when the field is created: a later change of the setting doesn't reach a field that
   * is already there. Only a missing setting counts as true; with `||` instead of `??` a stored
   * false would be lost.
   */
  protected readonly showNumericKeyboard =
    inject(SettingsService).value(SETTING.SHOW_NUMERIC_KEYBOARD) ?? true;
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  /**
   * The delete button calls it too, since the tap takes the focus out of the input. It needs a
   * rendered view: a required child throws when it is read earlier.
   */
  focus(): void {
    this.field().nativeElement.focus();
  }
}
