import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** Orders that were planned in the back office. */
@Component({
  selector: 'app-start-order-production',
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class StartOrderProductionPage {}
