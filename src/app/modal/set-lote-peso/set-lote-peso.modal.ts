import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Balanza } from '../../models/centro';
import { Escandallo } from '../../models/escandallo';

/** The lots of an ingredient, with what is taken of each. Closes with {`escandallo`, `isValidated`, `tieneLotes`}. */
@Component({
  selector: 'app-set-lote-peso-modal',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SetLotePesoModal {
  readonly escandallo = input.required<Escandallo>();
  readonly permite_pesar_solo_peso = input(false);
  readonly balanzas_solo_peso = input<Balanza[]>([]);
  readonly isProduccionSoloUnLotePorIngrediente = input(false);
}
