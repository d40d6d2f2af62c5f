/*
 * Offers a select when the user has more than one restaurant, and otherwise shows just the name of
 * the given one, if any. The choice isn't kept here: the parent hears of it and passes it back in.
 */
import { Component, inject, input, output } from '@angular/core';

import { Restaurante } from '../../models/centro';
import { CurrentUser } from '../../services/centre/current-user';
import { TextPipe } from '../text.pipe';
import { namedOptions, SelectField } from './select-field';

/** Of which restaurant a list is. Who works in several may choose another one. */
@Component({
  selector: 'app-restaurant-field',
  imports: [SelectField, TextPipe],
  template: `
    @if (options.length > 1) {
      <app-select-field
        [name]="'RESTAURANTE' | text"
        [options]="options"
        [value]="restaurante()"
        (valueChange)="$event && choose.emit($event)"
      />
    } @else if (restaurante(); as only) {
      <p>
        {{ 'RESTAURANTE' | text }}: <b>{{ only.nombre }}</b>
      </p>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    p {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class RestaurantField {
  readonly restaurante = input<Restaurante>();
  /**
   * An empty value from the select is held back in the template.
   */
  readonly choose = output<Restaurante>();

  /**
   * Taken once, at creation.
   */
  protected readonly options = namedOptions(inject(CurrentUser).user().restaurantes);
}
