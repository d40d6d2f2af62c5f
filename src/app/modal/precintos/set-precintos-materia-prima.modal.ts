/*
 * Takes the ingredient whose sealed pieces are read, which the opener must set: Angular throws
 * when a required input is read before it has a value. The rest may be left out, giving empty
 * lists, no chosen scale and no weighing beside the seal.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Balanza } from '../../models/centro';
import { DesgloseLote, Escandallo } from '../../models/escandallo';

/** The sealed pieces of an ingredient, read one by one. Closes with {`desglose`, `isValidated`}. */
@Component({
  selector: 'app-set-precintos-materia-prima-modal',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SetPrecintosMateriaPrimaModal {
  readonly escandallo = input.required<Escandallo>();
  readonly lote_desglose = input<DesgloseLote[]>([]);
  readonly permitir_pesar_con_precinto = input(false);
  readonly selected_balanza = input<Balanza | undefined>();
  readonly balanzas_solo_peso = input<Balanza[]>([]);
  readonly cod_restaurante = input('');
}
