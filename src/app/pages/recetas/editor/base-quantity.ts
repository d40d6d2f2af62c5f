/*
 * Shows the amount that a recipe is written for as a field with its unit and the article's name,
 * and hands what is typed to the parent through an output. It keeps no copy: the field displays
 * what the recipe input holds, so the parent has to pass a changed recipe back in. The keys on the
 * screen are held back by inputmode none until a tap blurs the field, the blur handler switches it
 * to decimal, and the focus that the tap then gives brings them up.
 */
import { afterNextRender, Component, computed, ElementRef, input, output, viewChild } from '@angular/core';

import { AmountField } from '../../../components/fields/amount-field';
import { ClearButton } from '../../../components/fields/clear-button';
import { Typing } from '../../../components/fields/typing';
import { TextPipe } from '../../../components/text.pipe';
import { Recipe } from '../recipe';
import { lacksBase } from './recipe-check';

/** Of how much it is the recipe. Whoever opens it may type that at once. */
@Component({
  selector: 'app-base-quantity',
  imports: [AmountField, ClearButton, TextPipe, Typing],
  template: `
    @let quantity = recipe().cantidad_escandallo_base;
    <label for="cantidad_escandallo_base">{{ 'RECIPE_EQUALS' | text }}</label>
    <span class="field">
      <!-- Keys on the screen would cover the ingredients from the start: they wait for a tap. -->
      <input
        #field
        id="cantidad_escandallo_base"
        class="entry"
        inputmode="none"
        maxlength="5"
        appTyping="numeric"
        [attr.aria-invalid]="isLacking()"
        [appAmount]="quantity"
        (amountTyped)="changed.emit($event)"
        (pointerdown)="field.inputMode === 'none' && field.blur()"
        (blur)="field.inputMode = 'decimal'"
      />
      @if (quantity !== null) {
        <button
          appClear
          [attr.aria-label]="'DELETE' | text"
          (click)="changed.emit(null); field.focus()"
        ></button>
      }
    </span>
    <span class="what">{{ recipe().desc_unidad_medida_base }} {{ 'OF' | text }} {{ article() }}</span>
    @if (isLacking()) {
      <p class="invalid" role="alert">{{ 'E:INGREDIENT_CANT' | text }}</p>
    }
  `,
  styleUrl: './base-quantity.scss',
})
export class BaseQuantity {
  readonly recipe = input.required<Recipe>();
  /** The name of what is made. */
  readonly article = input.required<string>();
  /** A recipe for nothing is marked. */
  readonly isChecked = input.required<boolean>();

  /**
   * Null stands for an emptied amount, as the clear button sends it.
   */
  readonly changed = output<number | null>();

  /**
   * With isChecked false a base of null stays unmarked; once it is true, null or 0 shows the alert
   * and 2.5 doesn't.
   */
  protected readonly isLacking = computed(() => this.isChecked() && lacksBase(this.recipe()));
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The input element exists only after the first render. Selecting its content lets the first
    // digit typed replace the old amount.
    afterNextRender(() => this.field().nativeElement.select());
  }
}
