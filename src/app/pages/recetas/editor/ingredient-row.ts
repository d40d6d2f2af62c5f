/*
 * Draws one ingredient as a list item with two buttons, a wide one that asks to edit it and a
 * small one that asks to remove it. Whether the quantity is marked as lacking is decided by the
 * parent, which passes it in. Whether the article is sold is worked out here from its type, and
 * shows both as a label and as a class on the host element.
 */
import { Component, computed, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { RecipeIngredient } from '../recipe';

/** A line of the recipe, to tap. On a phone it says what is taken and what that costs; its prices need a tablet. */
@Component({
  selector: 'li[appIngredientRow]',
  imports: [Icon, PreciseNumberFormatPipe, TextPipe],
  template: `
    @let line = this.ingredient();
    <button type="button" class="columns" (click)="edit.emit()">
      <span class="name">
        {{ line.desc_corta }}
        @if (isSold()) {
          <small><app-icon name="etiquetar-articulos-venta" />{{ 'INGREDIENT_SOLD' | text }}</small>
        }
      </span>
      <span class="taken" [class.invalid]="isLacking()">
        @if (isLacking()) {
          <app-icon name="error" />
        }
        {{ line.cant | preciseNumberFormat }} {{ line.desc_tipo }}
      </span>
      <span class="price">{{ line.cantidad_por_unidad }}</span>
      <span class="price">{{ line.ultimo_coste | preciseNumberFormat }} {{ line.tipo_precio_coste }}</span>
      <strong>{{ line.coste | preciseNumberFormat }}€</strong>
    </button>
    <button
      type="button"
      class="remove"
      [attr.aria-label]="('DELETE' | text) + ': ' + line.desc_corta"
      (click)="remove.emit()"
    >
      <app-icon name="delete" />
    </button>
  `,
  styleUrl: './ingredient-row.scss',
  host: { '[class.sold]': 'isSold()' },
})
export class IngredientRow {
  readonly ingredient = input.required<RecipeIngredient>();
  /** Its quantity is what keeps the recipe from being saved. */
  readonly isLacking = input(false);

  /**
   * Carries no value: the list that draws this row knows its ingredient and adds it when it passes
   * the event on.
   */
  readonly edit = output();
  readonly remove = output();

  /**
   * Read in two places, by the template for the label and by the host binding for the class.
   */
  protected readonly isSold = computed(() => this.ingredient().tipo_articulo === 'V');
}
