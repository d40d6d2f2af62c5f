import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Escandallo } from '../../models/escandallo';
import { StockLotes } from '../../models/stock-lotes';

/** The lots in stock of an ingredient. Closes with the chosen one, or with nothing. */
@Component({
  selector: 'app-search-lote-modal',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SearchLoteModal {
  readonly lots = input<StockLotes[]>([]);
  readonly escandallo = input.required<Escandallo>();
}
