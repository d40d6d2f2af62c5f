import { Component } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';

/** The orders of restaurants that are open for picking. */
@Component({
  selector: 'app-sell-orders',
  imports: [PageHeader, TextPipe],
  template: `<app-page-header back="/menu" [title]="'SELL_ORDERS' | text" />`,
})
export default class SellOrdersPage {}
