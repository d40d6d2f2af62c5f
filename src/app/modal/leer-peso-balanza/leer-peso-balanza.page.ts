/*
 * Declares what an opener can pass in, around an empty content area; each input has a default, so
 * none is required, and null or undefined stands for one that was not given.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Articulo } from '../../models/articulo';
import { Balanza } from '../../models/centro';
import { DesglosePeso } from '../../models/escandallo';
import { Numeric } from '../../models/numeric';
import { Produccion } from '../../models/produccion';

/** Weighs piece after piece, for a production or for whoever opened it. */
@Component({
  selector: 'app-leer-peso-balanza',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class LeerPesoBalanzaPage {
  readonly article = input<Articulo | null>(null);
  readonly production = input<Produccion | null>(null);
  readonly balanza = input<Balanza | undefined>();
  /**
   * Pieza in weighed-production.ts counts 0 as no state too.
   */
  readonly estado = input<Numeric>(0);
  readonly is_clasificacion = input(false);
  readonly desglose_peso = input<DesglosePeso | undefined>();
}
