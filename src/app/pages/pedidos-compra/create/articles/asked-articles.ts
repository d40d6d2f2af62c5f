import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  output,
  viewChildren,
} from '@angular/core';

import { AmountField } from '../../../../components/amount-field';
import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { Typing } from '../../../../components/typing';
import { AddedArticles, AskedArticle } from './added-articles';

/**
 * Stands where the next row of the order will be: what could not be added, and what is on its way. Its quantity is typed
 * at once, however slow the line is.
 */
@Component({
  selector: 'li[appAskedArticles]',
  imports: [AmountField, Icon, TextPipe, Typing],
  templateUrl: './asked-articles.html',
  styleUrl: './asked-articles.scss',
})
export class AskedArticles {
  protected readonly articles = inject(AddedArticles);

  readonly again = output<AskedArticle>();

  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');

  /** Of what is in people's hands. */
  private readonly newest = computed(() => this.fields().at(-1)?.nativeElement);

  constructor() {
    afterRenderEffect(() => {
      this.newest()?.focus({ preventScroll: true });
      this.newest()?.scrollIntoView({ block: 'center' });
    });
  }
}
