/*
 * Takes a subproduct and the production it came from, both as whole records. Both inputs are
 * required.
 */
import { Component, input } from '@angular/core';

import { Produccion, SubproductoProducido } from '../../../models/produccion';

@Component({ selector: 'app-print-subproduct', template: '' })
export class PrintSubproductPage {
  readonly subproduct = input.required<SubproductoProducido>();
  readonly production = input.required<Produccion>();
}
