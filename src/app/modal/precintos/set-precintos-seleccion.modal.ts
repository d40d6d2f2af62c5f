import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Balanza } from '../../models/centro';
import { Produccion } from '../../models/produccion';

/** The sealed pieces of a selection production, read one by one. It carries the production on by itself. */
@Component({
  selector: 'app-set-precintos-seleccion-modal',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SetPrecintosSeleccionModal {
  readonly produccion = input<Produccion | undefined>();
  readonly permitir_pesar_con_precinto = input(false);
  readonly selected_balanza = input<Balanza | undefined>();
  readonly balanzas_solo_peso = input<Balanza[]>([]);
}
