/*
 * Shows the names and values that orderInfoLines picks for an order, in the order in which it
 * returns them. Which lines appear is decided there; this dialog only translates the names and
 * puts a dash where a value is empty. It closes from its footer.
 */
import { Component, computed, inject, input } from '@angular/core';

import { CloseFooter } from '../../../components/frame/close-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { Texts } from '../../../services/texts';
import { OrderInfo, orderInfoLines } from './order-info';

/** Shows whose order it is, from where it comes and what has been noted on it. */
@Component({
  selector: 'app-order-info-popover',
  imports: [CloseFooter, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="'INFO' | text" />
    <dl tabindex="0">
      @for (line of lines(); track line[0]) {
        <div>
          <dt>{{ line[0] | text }}</dt>
          <dd>{{ line[1] || '—' }}</dd>
        </div>
      }
    </dl>
    <app-close-footer (leave)="close()" />
  `,
  styles: `
    dl {
      display: grid;
      gap: var(--gap);
      margin: 0;
      padding: 16px 20px;
      font-size: var(--text);
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
    dt {
      color: var(--muted);
      font-size: var(--text-small);
    }
    dd {
      margin: 0;
      font-weight: 650;
    }
  `,
})
export class OrderInfoPopover extends Dialog {
  static readonly frame: DialogFrame = { label: 'INFO', cssClass: 'modal-small' };

  private readonly texts = inject(Texts);

  readonly info = input.required<OrderInfo>();

  /**
   * The text for several providers is looked up here and passed in, which keeps orderInfoLines a
   * plain function that can be tested without services. The names serve as track keys in the
   * template, so each may occur only once.
   */
  protected readonly lines = computed(() =>
    orderInfoLines(this.info(), this.texts.get('MULTIPLE_PROVIDERS')),
  );
}
