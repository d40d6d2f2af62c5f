import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** What the production takes of each ingredient, and its start. */
@Component({
  selector: 'app-select-ingredients-production',
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class SelectIngredientsProduction {}
