import { Component, input, linkedSignal, model, untracked } from '@angular/core';

import { TextKey } from '../../models/texts';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { Choice } from './choice';

interface Option {
  codigo: string;
  nombre?: string;
  /** Tells it apart from others of the same name. */
  nombre_formateado?: string;
}

/** One thing to choose of a few. A list in the way of others folds up; the choice stays in sight. */
@Component({
  selector: 'app-option-list',
  imports: [Choice, Icon, TextPipe],
  template: `
    <fieldset>
      @let more = note();
      <legend>{{ name() | text }}{{ more ? ' (' + (more | text) + ')' : '' }}:</legend>
      @if (mayFold()) {
        <button
          type="button"
          class="fold"
          [attr.aria-expanded]="isOpen()"
          [attr.aria-label]="name() | text"
          (click)="isOpen.set(!isOpen())"
        >
          <app-icon [name]="isOpen() ? 'eye' : 'eye-off'" />
        </button>
      }
      @if (problem(); as problem) {
        <p class="invalid" role="alert">{{ problem | text }}</p>
      }
      <div class="options">
        @for (option of options(); track option) {
          @if (isOpen() || option === chosen()) {
            <button appChoice [chosen]="option === chosen()" (click)="choose(option)">
              @if (sign()?.(option); as icon) {
                <app-icon [name]="icon" />
              }
              {{ option.nombre_formateado || option.nombre || option.codigo }}
            </button>
          }
        }
      </div>
    </fieldset>
  `,
  styleUrl: './option-list.scss',
})
export class OptionList<T extends Option> {
  readonly name = input.required<TextKey>();
  /** Stands beside the name. */
  readonly note = input<TextKey>();
  readonly options = input.required<readonly T[]>();
  readonly chosen = model<T>();
  /** Gives the icon before the name of an option that has one. */
  readonly sign = input<(option: T) => string | undefined>();
  readonly problem = input<TextKey>();
  readonly mayFold = input(true);
  /** While one is chosen the others are out of the way: what comes next is below them. */
  readonly folds = input(false);

  protected readonly isOpen = linkedSignal(() => !(this.folds() && untracked(this.chosen)));

  protected choose(option: T): void {
    this.chosen.set(option);
    if (this.folds()) this.isOpen.update((isOpen) => !isOpen);
  }
}
