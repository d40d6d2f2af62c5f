import { Pipe, PipeTransform } from '@angular/core';

import { formatQuantity } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

/** Weights, volumes and units on the production screens. */
@Pipe({ name: 'quantityFormat' })
export class QuantityFormatPipe implements PipeTransform {
  transform(value: Numeric): string {
    return formatQuantity(value);
  }
}
