import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** Asks for the quality number. Closes with {`qualityNumber`, `defectiveQualityNumbers`}, or with nothing. */
@Component({
  selector: 'app-set-quality-number',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SetQualityNumberPage {
  readonly initialFinal = input<'Initial' | 'Final'>('Initial');
}
