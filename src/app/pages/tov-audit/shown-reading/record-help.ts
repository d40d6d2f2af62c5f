/*
 * Draws a button with the record's code and, on a tap, has Overlays open TaskAdditionalInfoModal
 * with that record. The button shows no more than an icon and a code, so its label for screen
 * readers adds the record's name, taken from the same nameOf that names the records elsewhere.
 */
import { Component, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Registro } from '../../../models/registro';
import { Overlays } from '../../../services/screen/overlays';
import { nameOf } from './record-texts';
import { TaskAdditionalInfoModal } from './task-additional-info.modal';

/** The number of a record, which opens what is known about it. */
@Component({
  selector: 'app-record-help',
  imports: [Icon, TextPipe],
  template: `
    <button
      type="button"
      [attr.aria-label]="('INFO' | text) + ': ' + nameOf(registro())"
      (click)="showAdditionalInfo()"
    >
      <app-icon name="info" />
      <small>({{ registro().codigo }})</small>
    </button>
  `,
  styles: `
    :host {
      align-self: start;
    }
    button {
      display: grid;
      place-content: center;
      justify-items: center;
      inline-size: 100%;
      min-block-size: 48px;
      padding: 0;
      border: 0;
      background: none;
      color: var(--ion-color-primary);
      font-size: var(--text);
    }
    small {
      color: var(--muted);
      font-size: var(--text-small);
    }
    @media (min-width: 700px) {
      :host {
        align-self: center;
      }
    }
  `,
})
export class RecordHelp {
  private readonly overlays = inject(Overlays);
  /**
   * Held as a member because the template can't call an imported function.
   */
  protected readonly nameOf = nameOf;

  readonly registro = input.required<Registro>();

  protected async showAdditionalInfo(): Promise<void> {
    // The key has to be the name of the dialog's required input, registro_lectura. The record is
    // read at the tap, so it is the one bound at that moment.
    await this.overlays.open(TaskAdditionalInfoModal, { registro_lectura: this.registro() });
  }
}
