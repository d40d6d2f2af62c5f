import { Component, ElementRef, inject, input, model, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TextKey } from '../../models/texts';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { FilterField } from './filter-field';
import { FilteredList } from './filtered-list';

/** What was chosen in the panel, and what the filters are `without` it. */
export type ChosenFilter<Filters> = [name: TextKey, value: string, without: Partial<Filters>];

/**
 * Narrows a list down by a name, and by what its panel holds inside. While that is closed, a tap takes back what was
 * chosen there.
 */
@Component({
  selector: 'app-list-filters',
  imports: [FilterField, Icon, IonButton, TextPipe],
  templateUrl: './list-filters.html',
  styleUrl: './list-filters.scss',
})
export class ListFilters<Filters extends object> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly list = input.required<FilteredList<unknown, Filters>>();
  readonly label = input.required<TextKey>();
  readonly placeholder = input.required<TextKey>();
  readonly name = model.required<string>();
  readonly chosen = input.required<readonly ChosenFilter<Filters>[]>();

  protected readonly isOpen = signal(false);

  /** The field stays in sight over a list that was scrolled down: what is found begins at its top. */
  protected type(name: string): void {
    this.scrollToTop();
    this.name.set(name);
  }

  protected toggle(): void {
    this.isOpen.update((isOpen) => !isOpen);
    this.scrollToTop(500);
  }

  private scrollToTop(duration?: number): void {
    void this.element.closest('ion-content')?.scrollToTop(duration);
  }
}
