import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  untracked,
  viewChildren,
} from '@angular/core';

import { AmountField } from '../../../../components/fields/amount-field';
import { Typing } from '../../../../components/fields/typing';
import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { AskedArticles } from './asked-articles';

/**
 * Stands where the next row of the order will be: what is on its way, and what could not be added. Its quantity is typed
 * at once, however slow the line is and whatever comes of it.
 */
@Component({
  selector: 'li[appAskedRows]',
  imports: [AmountField, Icon, TextPipe, Typing],
  templateUrl: './asked-rows.html',
  styleUrl: './asked-rows.scss',
})
export class AskedRows {
  protected readonly articles = inject(AskedArticles);

  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');

  /** Of what is in people's hands: one that was refused keeps the cursor, but doesn't take it. */
  private readonly newest = computed(() => this.articles.asked().at(-1));

  constructor() {
    afterRenderEffect(() => {
      const newest = this.newest();
      if (!newest || untracked(newest.refusal)) return;
      untracked(this.fields).at(-1)?.nativeElement.focus({ preventScroll: true });
    });
    // It stays where it is while rows come above it, and in sight when it says why it was refused.
    afterRenderEffect(() => {
      this.articles.refused();
      const typedInto = document.activeElement;
      if (typedInto?.closest('[appAskedRows]')) typedInto.scrollIntoView({ block: 'center' });
    });
  }
}
