/*
 * Shows the two selections of an order's place and writes them straight into the `OrderPlace` that
 * the parent passes in, so parent and fields work on the same object. Choosing a restaurant goes
 * through `choose`, while the warehouse is bound two ways to `almacen`. The warehouse field
 * appears once a restaurant is chosen; if loading the warehouses has failed, a button to try again
 * takes its place.
 */
import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { namedOptions, SelectField } from '../../../../components/fields/select-field';
import { TextPipe } from '../../../../components/text.pipe';
import { Restaurante } from '../../../../models/centro';
import { OrderPlace } from './order-place';

/** Where the restaurant and the warehouse of an order are chosen. */
@Component({
  selector: 'app-order-place-fields',
  imports: [IonButton, SelectField, TextPipe],
  template: `
    @let almacenes = place().almacenes;
    <app-select-field
      [name]="'RESTAURANTE' | text"
      [placeholder]="'MISSING_RESTAURANT' | text"
      [options]="restaurants()"
      [value]="place().restaurante()"
      (valueChange)="choose($event)"
    />
    @if (almacenes.hasFailed()) {
      <ion-button fill="outline" (click)="almacenes.load()">
        {{ 'WAREHOUSE' | text }}: {{ 'TRY_AGAIN' | text }}
      </ion-button>
    } @else if (place().restaurante()) {
      <app-select-field
        [name]="'WAREHOUSE' | text"
        [placeholder]="(almacenes.isLoading() ? 'A:LOADING' : 'SELECT_WAREHOUSE') | text"
        [options]="warehouses()"
        [(value)]="place().almacen"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 360px), 1fr));
      align-items: end;
      gap: var(--gap);
      padding: var(--gap) var(--gap) 0;
    }
    ion-button {
      min-block-size: 64px;
    }
  `,
})
export class OrderPlaceFields {
  readonly place = input.required<OrderPlace>();
  /** What is listed of the earlier one no longer holds. */
  readonly restaurantChange = output();

  protected readonly restaurants = computed(() => namedOptions(this.place().restaurantes));
  /**
   * Reads `items()` inside the computation, so the options follow the warehouses as they are
   * loaded.
   */
  protected readonly warehouses = computed(() => namedOptions(this.place().almacenes.items()));

  protected choose(restaurante: Restaurante | undefined): void {
    // The place is updated before the event goes out. The event carries no value, so a listener
    // has to read the restaurant from the place and must find the new one there. A choice that the
    // parent makes on the place itself doesn't pass through here and emits nothing.
    this.place().choose(restaurante);
    this.restaurantChange.emit();
  }
}
