/*
 * Takes a production line by its key, as company, restaurant, production number and line number,
 * together with its article. All five inputs are required.
 */
import { Component, input } from '@angular/core';

import { Numeric } from '../../../models/numeric';

@Component({ selector: 'app-edit-production-details', template: '' })
export class EditProductionDetailsPage {
  readonly empresa = input.required<string>();
  readonly restaurante = input.required<string>();
  readonly num_prod = input.required<Numeric>();
  readonly num_lin = input.required<Numeric>();
  readonly articulo = input.required<string>();
}
