/*
 * Heads a list of pieces with the name of their article and, when one is known, the average weight
 * of a piece in brackets.
 */
import { Component, computed, input } from '@angular/core';

import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { numberOrZero } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';

/** Names what the pieces are of, with the average weight of one. */
@Component({
  selector: 'app-seal-article',
  imports: [ArticleNamePipe, TextPipe, WeightPipe],
  template: `
    {{ article() | articleName: code() }}
    @if (hasAverage()) {
      <small>({{ 'WEIGHT_AVG' | text }}: {{ average() | weight }})</small>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap) var(--gap) 0;
      font-size: var(--text-large);
      font-weight: 650;
      overflow-wrap: anywhere;
    }
    small {
      color: var(--muted);
      font-size: var(--text);
    }
  `,
})
export class SealArticle {
  /**
   * Required, yet it may be undefined: the parent has to bind it even while it has no article
   * data, and the code is handed to the name pipe as well.
   */
  readonly article = input.required<{ desc_corta?: string; desc_front?: string } | undefined>();
  readonly code = input.required<string>();
  readonly average = input<Numeric>();

  /**
   * Zero counts as no average, so the brackets are left out instead of showing a weight of
   * nothing.
   */
  protected readonly hasAverage = computed(() => numberOrZero(this.average()) !== 0);
}
