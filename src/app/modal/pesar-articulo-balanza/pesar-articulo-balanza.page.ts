/*
 * Takes its settings through signal inputs, none of which the opener has to set. The article,
 * production and scale are then undefined, `estado` is 0 and `guardar_subproducto` is true.
 * `article` may be a whole record or a bare string.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Articulo } from '../../models/articulo';
import { Balanza } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { Produccion } from '../../models/produccion';

/** Weighs one piece. Closes with {`peso`}, or with false. */
@Component({
  selector: 'app-pesar-articulo-balanza',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class PesarArticuloBalanzaPage {
  readonly article = input<Articulo | string | undefined>();
  readonly production = input<Produccion | undefined>();
  readonly balanza = input<Balanza | undefined>();
  readonly estado = input<Numeric>(0);
  readonly guardar_subproducto = input(true);
}
