/*
 * Takes the raw material line to be edited as its single input, which is required.
 */
import { Component, input } from '@angular/core';

import { LineaMateriaPrima } from '../../../models/produccion';

@Component({ selector: 'app-edit-product-materia-prima', template: '' })
export class EditProductMateriaPrimaPage {
  readonly product = input.required<LineaMateriaPrima>();
}
