import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  untracked,
  viewChildren,
} from '@angular/core';

import { AmountField } from '../../../../components/amount-field';
import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { Typing } from '../../../../components/typing';
import { Connection } from '../../../../services/connection';
import { AddedArticles } from './added-articles';

/**
 * Stands where the next row of the order will be: what is on its way, and what could not be added. Its quantity is typed
 * at once, however slow the line is and whatever comes of it.
 */
@Component({
  selector: 'li[appAskedArticles]',
  imports: [AmountField, Icon, TextPipe, Typing],
  templateUrl: './asked-articles.html',
  styleUrl: './asked-articles.scss',
})
export class AskedArticles {
  protected readonly articles = inject(AddedArticles);

  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');

  /** Of what is in people's hands: one that was refused keeps the cursor, but doesn't take it. */
  private readonly newest = computed(() => this.articles.asked().at(-1));

  constructor() {
    const connection = inject(Connection);
    effect(() => {
      if (connection.isLost()) return;
      const unreached = untracked(this.articles.refused).filter(({ isUnreached }) => isUnreached);
      for (const article of unreached) void this.articles.ask(article);
    });
    afterRenderEffect(() => {
      const newest = this.newest();
      if (!newest || untracked(newest.refusal)) return;
      untracked(this.fields).at(-1)?.nativeElement.focus({ preventScroll: true });
    });
    // It stays where it is while rows come above it, and in sight when it says why it was refused.
    afterRenderEffect(() => {
      this.articles.refused();
      const typedInto = document.activeElement;
      if (typedInto?.closest('.asked')) typedInto.scrollIntoView({ block: 'center' });
    });
  }
}
