import { afterNextRender, Component, ElementRef, input, model, output, viewChild } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { ClearButton } from '../fields/clear-button';
import { SelectAll } from '../fields/select-all';
import { Typing } from '../fields/typing';
import { TextPipe } from '../text.pipe';

/** A field that narrows a search. Its text is typed anew each time, as nobody corrects a search letter by letter. */
@Component({
  selector: 'app-filter-field',
  imports: [ClearButton, IonSpinner, SelectAll, TextPipe, Typing],
  templateUrl: './filter-field.html',
  styleUrl: './filter-field.scss',
})
export class FilterField {
  readonly label = input.required<string>();
  readonly placeholder = input.required<string>();
  /** The keys that it is typed with. */
  readonly keys = input<'text' | 'numeric'>('text');
  readonly isSearching = input(false);
  /** It was asked for: the next thing is to type. */
  readonly takesFocus = input(false);

  readonly value = model('');
  /** Enter was pressed: no more letters come. */
  readonly complete = output();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    afterNextRender(() => this.takesFocus() && this.focus());
  }

  /** For a dialog, which takes the focus itself while it opens. */
  focus(): void {
    this.field().nativeElement.focus();
  }
}
