import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** Checks a production and closes it. */
@Component({
  selector: 'app-validate-production',
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class ValidateProductionPage {}
