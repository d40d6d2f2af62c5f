import { Component, computed, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { ArticuloConCodigos } from '../../../models/barcode-assignment';
import { withCodes } from './articles';

/** An article to tap, which then gets one more barcode. It stands out when it has one. Inside stands its name. */
@Component({
  selector: 'button[appArticleCard]',
  imports: [Icon, TextPipe],
  template: `
    <span class="name"><ng-content /></span>
    <span class="provider">{{ article().proveedor_nom_comerc }}</span>
    @if (codes().length) {
      <span class="state">
        <app-icon [name]="waiting().length ? 'cloud-offline' : 'check-circle'" />
        <span>
          {{ 'BARCODE' | text }}: {{ codes().join(', ') }}
          @if (waiting().length; as count) {
            <span class="whole">({{ 'COUNTS_WAITING' | text: { count } }})</span>
          }
        </span>
      </span>
    }
  `,
  styleUrl: '../../../components/lists/order-card.scss',
  styles: `
    .whole {
      white-space: nowrap;
    }
  `,
  host: { type: 'button', '[class.success]': 'codes().length' },
})
export class ArticleCard {
  readonly article = input.required<ArticuloConCodigos>();
  /** Codes that it was given and that the server doesn't have yet. */
  readonly waiting = input<readonly string[]>([]);

  protected readonly codes = computed(() => withCodes(this.article(), this.waiting()).cod_ean);
}
