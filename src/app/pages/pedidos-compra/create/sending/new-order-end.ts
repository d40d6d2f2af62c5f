import { inject, Injectable } from '@angular/core';

import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { doubtsAbout, incompleteLine } from '../../lines/line-doubts';
import { AskedArticles } from '../articles/asked-articles';
import { AskedArticle, NewOrder } from '../order/new-order';
import { NewOrderWork } from '../order/new-order-work';
import { NewOrders } from './new-orders';
import { OrderDeliverDateObserModal } from './order-deliver-date-obser.modal';

/** Ends an order: what is doubtful of it, when it is to come, and one sending. */
@Injectable()
export class NewOrderEnd {
  private readonly articles = inject(AskedArticles);
  private readonly orders = inject(NewOrders);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);
  private readonly work = inject(NewOrderWork);

  /** True once the server has it. */
  async send(): Promise<boolean> {
    const read = this.articles.refused();
    if (!(await this.hasReadAll())) return false;
    const order = this.work.order();
    if (!order) return false;
    if (incompleteLine(order.lines)) {
      await this.overlays.tell('A:LINES_LACK_MANDATORY_INFO');
      return false;
    }
    const notes = await this.overlays.open(OrderDeliverDateObserModal, { order });
    if (!notes) return false;
    this.work.note(notes); // who thinks better of it now finds them there the next time
    // With what was read just before the dialog opened.
    const message = this.summary(this.work.order() ?? order, read);
    if (!(await this.overlays.confirm({ message, no: 'NO' }))) return false;
    this.work.isBeingSent = true;
    try {
      return await this.orders.send(this.work);
    } finally {
      this.work.isBeingSent = false;
    }
  }

  /** What would have been in the way of somebody who reads one code after another. */
  private async hasReadAll(): Promise<boolean> {
    const remarks = this.work.order()?.remarks ?? [];
    if (remarks.length) {
      await this.overlays.tell(remarks.join('\n\n'), 'OK', 'PROVIDER_OBSERVATIONS');
      this.work.endRemarks();
    }
    const refused = this.articles.refused().map(({ refusal }) => refusal());
    if (!refused.length) return true;
    const message = [...refused, this.texts.get('A:SEND_ANYWAY')].join('\n\n');
    return this.overlays.confirm({ message, no: 'NO' });
  }

  /**
   * What is doubtful, and where the goods will arrive. What was scanned behind the dialogs is doubtful too: once the order
   * is sent, nobody finds it there any more.
   */
  private summary({ lines }: NewOrder, read: readonly AskedArticle[]): string {
    const { restaurant_id, warehouse_name } = this.work.address;
    const refused = this.articles.refused().filter((article) => !read.includes(article));
    const doubts = [
      ...refused.map(({ refusal }) => refusal()),
      ...doubtsAbout(lines).map((doubt) => this.texts.say(doubt)),
    ];
    const question = this.texts.get(doubts.length ? 'A:SEND_ANYWAY' : 'A:EVERYTHING_CORRECT');
    const restaurant = `${this.work.restaurant()} (cód.${restaurant_id})`;
    const place = [restaurant, warehouse_name].filter(Boolean).join('\n');
    return [...doubts, question, place].join('\n\n');
  }
}
