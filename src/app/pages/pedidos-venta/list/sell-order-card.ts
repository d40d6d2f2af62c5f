/*
 * Draws one order as the content of a button: its state, remarks, number and days are all computed
 * from the `order` input, so a new order redraws them. The component sits on the button element
 * itself, which leaves the tap to whoever places it. The state's edge becomes the class of that
 * button.
 */
import { Component, computed, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { dayOf, deliveryDay } from '../../../domain/delivery-day';
import { withoutMarkup } from '../../../domain/plain-text';
import { TextKey } from '../../../models/texts';
import { PedidoListado } from './listed-order';

/** How much of an order was picked, by the server's colours. */
const STATES: Readonly<Record<string, { edge: string; icon?: string; text?: TextKey }>> = {
  red: { edge: 'danger' },
  orange: { edge: 'warning', icon: 'pause-circle', text: 'PARTLY_VALIDATED' },
  green: { edge: 'success', icon: 'check-circle', text: 'VALIDATED' },
};

/** The order of a restaurant in the list of those to pick, to tap. Inside stands whose it is. */
@Component({
  selector: 'button[appSellOrderCard]',
  imports: [DayPipe, Icon, TextPipe],
  template: `
    <span class="name"><ng-content /></span>
    @if (state(); as state) {
      @if (state.icon && state.text) {
        <span class="state"><app-icon [name]="state.icon" /> {{ state.text | text }}</span>
      }
    }
    @if (remarks(); as remarks) {
      <span class="remarks">{{ remarks }}</span>
    }
    <span class="figures">
      <span>
        {{ 'ORDER_NUM' | text }}: <strong>{{ order().numped }}</strong>
      </span>
      <span>{{ day() | day }}</span>
      @if (deliveryDay(); as day) {
        <span>
          {{ 'DELIVERY_DATE_SHORT' | text }}: <strong>{{ day | day }}</strong>
        </span>
      }
    </span>
  `,
  styleUrl: '../../../components/lists/order-card.scss',
  host: { type: 'button', '[class]': 'state()?.edge' },
})
export class SellOrderCard {
  readonly order = input.required<PedidoListado>();

  /**
   * A missing or unknown colour finds no entry, so the card gets no edge class and no state text.
   * For "red" there is an edge only, since its entry has neither icon nor text.
   */
  protected readonly state = computed(() => STATES[this.order().color_status ?? '']);
  /**
   * Written in an editor, so markup is taken out before it is shown; when nothing is left, the
   * template leaves the remarks out.
   */
  protected readonly remarks = computed(() => withoutMarkup(this.order().observ_logistica ?? ''));
  protected readonly day = computed(() => dayOf(this.order().fecped));
  /**
   * An empty result leaves the delivery date out of the card.
   */
  protected readonly deliveryDay = computed(() => {
    const { fecped, fecha_entrega_solicitada } = this.order();
    return deliveryDay(fecped, fecha_entrega_solicitada);
  });
}
