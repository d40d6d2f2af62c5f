/*
 * Takes the produced subproduct to be edited as its single input, which is required.
 */
import { Component, input } from '@angular/core';

import { SubproductoProducido } from '../../../models/produccion';

@Component({ selector: 'app-edit-product-details', template: '' })
export class EditProductDetailsPage {
  readonly product = input.required<SubproductoProducido>();
}
