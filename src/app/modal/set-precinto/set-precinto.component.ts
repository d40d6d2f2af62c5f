import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Numeric } from '../../models/numeric';
import { Produccion } from '../../models/produccion';

/** The class of a weighed piece and its seal. Closes with {`barcode`, `print_label`}, or with false. */
@Component({
  selector: 'app-set-precinto',
  imports: [IonContent],
  template: `<ion-content />`,
})
export class SetPrecintoComponent {
  readonly peso = input(0);
  readonly texto_cribaje = input('');
  readonly color_texto_cribaje = input('');
  readonly peso_minimo = input<Numeric>(0);
  readonly peso_maximo = input<Numeric>(0);
  readonly produccion = input.required<Produccion>();
}
