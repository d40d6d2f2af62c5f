import { Component, input } from '@angular/core';

/** One of many articles to pick from, with what else is to be known of it inside. */
@Component({
  selector: 'button[appArticleRow]',
  template: `
    <span>
      @if (code()) {
        <span class="code">{{ code() }}</span>
      }
      <strong>{{ name() }}</strong>
    </span>
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      align-content: center;
      gap: 4px;
      min-block-size: 72px;
      padding: var(--gap) 16px;
      border: 0;
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--muted);
      font: inherit;
      font-size: var(--text-small);
      text-align: start;
      overflow-wrap: anywhere;
      content-visibility: auto;
      contain-intrinsic-block-size: auto 72px;
    }
    .code {
      margin-inline-end: 4px;
      color: var(--ion-color-primary);
    }
    strong {
      color: var(--ion-text-color);
      font-size: var(--text);
      font-weight: 650;
    }
  `,
  host: { type: 'button' },
})
export class ArticleRow {
  readonly name = input.required<string>();
  /** Where the name doesn't begin with it. */
  readonly code = input('');
}
