/*
 * Puts an info button in a header and opens the popover with the order's details when it is
 * tapped. It works nothing out itself: the info it is given goes on unchanged.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Overlays } from '../../../services/screen/overlays';
import { OrderInfo } from './order-info';
import { OrderInfoPopover } from './order-info.popover';

/** Stands in the header of whatever is about an order, and tells of it. */
@Component({
  selector: 'app-order-info-button',
  imports: [Icon, IonButton, TextPipe],
  template: `
    <ion-button [attr.aria-label]="'INFO' | text" (click)="show()"><app-icon name="info" /></ion-button>
  `,
})
export class OrderInfoButton {
  private readonly overlays = inject(Overlays);

  readonly info = input.required<OrderInfo>();

  protected readonly show = oneAtATime(async () => {
    // The input is read at the tap, so the popover gets the info as it stands then.
    await this.overlays.open(OrderInfoPopover, { info: this.info() });
  });
}
