import { Component, input, model } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';

import { TextPipe } from '../text.pipe';

export interface SelectOption<T> {
  value: T;
  text: string;
}

/** Records to choose from by their names. */
export const namedOptions = <T extends { nombre?: string }>(records: readonly T[] = []): SelectOption<T>[] =>
  records.map((value) => ({ value, text: value.nombre ?? '' }));

/** One thing to choose of many, or of a few where there is no room to show them. A tap on the field lists them. */
@Component({
  selector: 'app-select-field',
  imports: [IonSelect, IonSelectOption, TextPipe],
  template: `
    <span aria-hidden="true">{{ name() }}:</span>
    <ion-select
      class="entry"
      interface="action-sheet"
      [interfaceOptions]="{ header: name() }"
      [cancelText]="'CANCEL' | text"
      [attr.aria-label]="name()"
      [placeholder]="placeholder()"
      [value]="value()"
      (ionChange)="value.set($event.detail.value)"
    >
      @for (option of options(); track option.value) {
        <ion-select-option [value]="option.value">{{ option.text }}</ion-select-option>
      }
    </ion-select>
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      min-inline-size: 0;
      gap: 8px;
      font-weight: 650;
    }
    ion-select {
      --highlight-color-focused: currentcolor;
      --highlight-height: 0;
      --placeholder-color: var(--muted);
      --placeholder-opacity: 1;

      min-inline-size: 0;
      min-block-size: 60px; /* and its border */
      font-size: var(--text);
      font-weight: 400;
    }
    ion-select::part(container) {
      flex: 1;
    }
    /* Long names often differ only in their end. */
    ion-select::part(text),
    ion-select::part(placeholder) {
      padding-block: 4px;
      white-space: normal;
    }
  `,
})
export class SelectField<T> {
  readonly name = input.required<string>();
  readonly options = input.required<readonly SelectOption<T>[]>();
  readonly value = model<T>();
  /** What it stands for that nothing is chosen. */
  readonly placeholder = input('');
}
