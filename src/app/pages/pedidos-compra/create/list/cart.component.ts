/*
 * Shows the lines it is handed as a list that folds, each with its name, article code and quantity
 * text. It filters nothing, so whoever binds cart_lines decides what belongs in it; the one state
 * held here is whether the list is open.
 */
import { Component, input, signal } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { nameOf } from '../../lines/order-line';
import { quantityText } from '../../lines/quantity-text';
import { LineaNueva } from '../order/new-line';

/** What is ordered so far, beside the lines. It folds up for who needs the room. */
@Component({
  selector: 'app-cart',
  imports: [Icon, TextPipe],
  template: `
    <button type="button" [attr.aria-expanded]="showOrderCart()" (click)="hideShow()">
      {{ 'SUMMARY' | text }} {{ 'ORDER' | text }}
      <app-icon [name]="showOrderCart() ? 'chevron-up' : 'chevron-down'" />
    </button>
    @if (showOrderCart()) {
      <ul>
        @for (line of cart_lines(); track $index) {
          <li>
            <strong>{{ nameOf(line) }} ({{ line.articulo }})</strong>
            {{ quantityOf(line) }}
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './cart.component.scss',
})
export class CartComponent {
  readonly cart_lines = input.required<readonly LineaNueva[]>();

  protected readonly showOrderCart = signal(true);
  protected readonly nameOf = nameOf;

  protected hideShow(): void {
    this.showOrderCart.update((shows) => !shows);
  }

  /** As it was entered: "2 Cajas / 3 Uds". */
  protected quantityOf(line: LineaNueva): string {
    const { cajas, unids, kgs, tipo_compra, extra_data } = line;
    // The article's own unit needs both descriptions filled; with either one empty the text says
    // Uds.
    const unit = (extra_data.descripcion_umb_umc && extra_data.desc_umc) || 'Uds';
    // Kilos are passed on for tipo_compra K; other lines pass 0, whatever weight they hold.
    return quantityText(unit, cajas, unids, tipo_compra === 'K' ? kgs : 0);
  }
}
