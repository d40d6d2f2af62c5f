/*
 * Takes one subproduct together with the production line it belongs to, named by company,
 * restaurant, production number, line number and article. All inputs are required, so the opener
 * passes the whole key.
 */
import { Component, input } from '@angular/core';

import { Numeric } from '../../../models/numeric';
import { SubproductoProducido } from '../../../models/produccion';

@Component({ selector: 'app-edit-subproducts-details', template: '' })
export class EditSubproductsDetailsPage {
  readonly empresa = input.required<string>();
  readonly restaurante = input.required<string>();
  readonly num_prod = input.required<Numeric>();
  readonly num_lin = input.required<Numeric>();
  readonly articulo = input.required<string>();
  readonly subproducto = input.required<SubproductoProducido>();
}
