import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Articulo } from '../../models/articulo';
import { Escandallo } from '../../models/escandallo';
import { Produccion } from '../../models/produccion';

/** What is about to be produced. Closes with true to go on. */
@Component({
  selector: 'app-summary-escandallo',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SummaryEscandalloPage {
  readonly article = input.required<Articulo>();
  readonly escandallo = input<Escandallo[]>([]);
  readonly production = input<Produccion | undefined>();
}
