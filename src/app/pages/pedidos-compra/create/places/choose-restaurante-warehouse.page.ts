/*
 * Lets people choose the restaurant and warehouse of an order and then starts it. One `OrderPlace`
 * holds the choice: the fields write to it, the button stays disabled until it reports that enough
 * is chosen, and `startOrder` hands over to it.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { SETTING } from '../../../../models/settings';
import { SettingsService } from '../../../../services/settings.service';
import { OrderPlace } from './order-place';
import { OrderPlaceFields } from './order-place-fields';

/** Where an order of many providers goes. It begins empty, so nothing is chosen but that. */
@Component({
  selector: 'app-choose-restaurante-warehouse',
  imports: [IonButton, IonContent, IonFooter, OrderPlaceFields, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'CHOOSE_RESTAURANT_AND_WAREHOUSE' | text" />
    <ion-content>
      <app-order-place-fields [place]="place" />
    </ion-content>
    <ion-footer>
      <ion-button expand="block" size="large" [disabled]="!place.isChosen()" (click)="startOrder()">
        {{ 'CREATE_ORDER' | text }}
      </ion-button>
    </ion-footer>
  `,
})
export default class ChooseRestauranteWarehousePage {
  /**
   * Created as a field, so it is there before the constructor body reads its restaurants.
   */
  protected readonly place = new OrderPlace();

  constructor() {
    const [first, second] = this.place.restaurantes;
    const isForced = inject(SettingsService).value(SETTING.FORCE_TO_SET_RESTAURANT);
    // A sole restaurant is chosen in advance unless the setting demands a deliberate choice. With
    // two or more, nothing is preselected.
    if (!second && !isForced) this.place.choose(first);
  }

  protected startOrder(): Promise<void> {
    // The name goes along because an order that begins empty has no header to take it from until
    // its first article arrives.
    const restaurant_name = this.place.restaurante()?.nombre;
    return this.place.beginOrder({ restaurant_name }, '/create-purchase-order/true');
  }
}
