/*
 * Lists a recipe's ingredients under column headings, or a notice when there are none, and passes
 * taps on to the parent. It changes nothing itself: the parent replaces its array, the new one
 * comes in through the input and the rows follow. Rows are tracked by art, so an edited line with
 * the same code keeps its element. After adding or removing, the parent calls showLast or goOnAt,
 * which wait for the render that shows the new array.
 */
import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  viewChildren,
} from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { RecipeIngredient } from '../recipe';
import { IngredientRow } from './ingredient-row';
import { lacksQuantity } from './recipe-check';

/** What goes into the dish, below a heading that stays in sight. */
@Component({
  selector: 'app-ingredient-list',
  imports: [Icon, IngredientRow, TextPipe],
  template: `
    <div class="heading">
      <div class="columns">
        <span>{{ 'DESCRIPTION' | text }}</span>
        <span>{{ 'GROSS_QUANTITY' | text }}</span>
        <span class="price">{{ 'TOTAL_PER_UNIT' | text }}</span>
        <span class="price">{{ 'UNIT_PRICE' | text }}</span>
        <span>{{ 'COST' | text }}</span>
      </div>
      <button type="button" [attr.aria-label]="'REFRESH' | text" (click)="refresh.emit()">
        <app-icon name="refresh" />
      </button>
    </div>
    <ul class="stack">
      @for (ingredient of ingredients(); track ingredient.art) {
        <li
          appIngredientRow
          [ingredient]="ingredient"
          [isLacking]="isChecked() && lacksQuantity(ingredient)"
          (edit)="edit.emit(ingredient)"
          (remove)="remove.emit(ingredient)"
        ></li>
      } @empty {
        <li class="notice">{{ 'NO_INGREDIENTS' | text }}</li>
      }
    </ul>
  `,
  styleUrl: './ingredient-list.scss',
})
export class IngredientList {
  private readonly injector = inject(Injector);

  readonly ingredients = input.required<readonly RecipeIngredient[]>();
  /** Those of which nothing is taken are marked. */
  readonly isChecked = input.required<boolean>();

  readonly edit = output<RecipeIngredient>();
  readonly remove = output<RecipeIngredient>();
  readonly refresh = output();

  /**
   * The template can reach only what the class has, so the imported function is held as a member.
   */
  protected readonly lacksQuantity = lacksQuantity;
  /**
   * Read as elements, because scrolling and focusing need the DOM node and not the component.
   */
  private readonly rows = viewChildren<IngredientRow, ElementRef<HTMLElement>>(IngredientRow, {
    read: ElementRef,
  });

  /** One has been added. */
  showLast(): void {
    // The new row isn't rendered yet when this is called. The injector is handed over because the
    // call comes from outside an injection context.
    afterNextRender(() => this.rows().at(-1)?.nativeElement.scrollIntoView(), { injector: this.injector });
  }

  /** One has been removed: whoever works with keys or a screen reader goes on where it was. */
  goOnAt(place: number): void {
    const focus = () => {
      // The row that moved up into the gap is taken. When the last of three goes, place is 2,
      // rows()[2] is undefined and the new last row steps in; an emptied list focuses nothing.
      const row = this.rows()[place] ?? this.rows().at(-1);
      // The first button of a row is the one that edits, so the focus doesn't land on the next
      // delete button.
      row?.nativeElement.querySelector('button')?.focus();
    };
    afterNextRender(focus, { injector: this.injector });
  }
}
