import { Component, computed, input, output } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { Escandallo } from '../../../../models/escandallo';
import { liveSeals } from '../recipe-line';
import { amountOf, stateOf } from './ingredient-state';

const ICONS = { done: 'check-circle', idle: 'check-circle', incomplete: 'warning', pending: 'circle' };

/** An ingredient with what has been recorded of it. It is drawn again only when its record is replaced. */
@Component({
  selector: 'li[appIngredient]',
  imports: [ArticleNamePipe, Icon, TextPipe],
  templateUrl: './ingredient-row.html',
  styleUrl: './ingredient-row.scss',
})
export class IngredientRow {
  readonly line = input.required<Escandallo>();
  readonly oneLot = input(false);
  /** There is nothing to fill in here. */
  readonly isComplete = input(false);
  readonly edit = output();

  protected readonly state = computed(() => stateOf(this.line(), this.oneLot()));
  protected readonly icon = computed(() => ICONS[this.state().name]);
  protected readonly amount = computed(() => amountOf(this.line()));
  protected readonly seals = computed(() => liveSeals(this.line()).length);
}
