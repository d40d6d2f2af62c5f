/*
 * Draws two toggle buttons for one record, correct and incorrect, with words that come from the
 * form. A tap goes to mark, which works out the new state from the record and passes it to
 * TaskForm; no copy of the mark is kept here. The altered record comes back through the input and
 * sets aria-pressed, by which the styles fill the button. The one thing remembered here is when a
 * tap was last accepted.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { Registro } from '../../../../models/registro';
import { Mark } from '../../record/marks';
import { nameOf } from '../../shown-reading/record-texts';
import { TaskForm } from '../task-form';

/** Milliseconds in which a wet hand taps twice: the second tap would take the mark away. */
const SECOND_TAP = 500;

/** Correct or incorrect. */
@Component({
  selector: 'app-record-marks',
  imports: [Icon, TitleCasePipe],
  template: `
    @let correct = form.CORRECT_VALUE() | titlecase;
    @let incorrect = form.INCORRECT_VALUE() | titlecase;
    <button
      type="button"
      class="ok"
      [attr.aria-pressed]="!!registro().okChecked"
      [attr.aria-label]="correct + ': ' + name()"
      (click)="mark('okChecked', $event)"
    >
      <app-icon name="check" />
      {{ correct }}
    </button>
    <button
      type="button"
      class="ko"
      [attr.aria-pressed]="!!registro().koChecked"
      [attr.aria-label]="incorrect + ': ' + name()"
      (click)="mark('koChecked', $event)"
    >
      <app-icon name="close" />
      {{ incorrect }}
    </button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 6.25rem), 1fr));
      gap: 8px;
      container-type: inline-size;
    }
    button {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 4px;
      min-inline-size: 0;
      min-block-size: 64px;
      padding: 4px;
      border: 3px solid color-mix(in srgb, var(--mark) 55%, var(--surface));
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--mark);
      font: 650 var(--text) / 1.2 var(--ion-font-family);
      overflow-wrap: anywhere;
    }
    /* Side by side, but too narrow for an icon beside its word. */
    @container (13rem <= inline-size < 17rem) {
      button {
        flex-direction: column;
        gap: 0;
      }
    }
    .ok {
      --mark: var(--ion-color-success);
      --on-mark: var(--ion-color-success-contrast);
    }
    .ko {
      --mark: var(--ion-color-danger);
      --on-mark: var(--ion-color-danger-contrast);
    }
    [aria-pressed='true'] {
      border-color: var(--mark);
      background: var(--mark);
      color: var(--on-mark);
    }
  `,
})
export class RecordMarks {
  protected readonly form = inject(TaskForm);

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  /**
   * Starts a full interval below zero so that the first tap is never too early: at timeStamp 0 the
   * difference is 500, which is not below 500.
   */
  private markedAt = -SECOND_TAP;

  /**
   * Toggles: tapping a mark that is on takes it off. The names in Mark are also the names of the
   * TaskForm methods that set them, so renaming either breaks the call below.
   */
  protected mark(which: Mark, { timeStamp }: Event): void {
    const isOn = !this.registro()[which];
    // Just taking away is held back, so a wrong mark can be corrected at once. Correct at 1000 ms
    // and incorrect at 1200 both count; incorrect again at 1400 would take it away after 200 ms
    // and is ignored.
    if (!isOn && timeStamp - this.markedAt < SECOND_TAP) return;
    // Set after the check, so ignored taps don't prolong the wait.
    this.markedAt = timeStamp;
    this.form[which](this.registro(), isOn);
  }
}
