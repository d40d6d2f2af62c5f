import { Pipe, PipeTransform } from '@angular/core';

import { formatQuantity } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

/** Units and volumes on the production screens; weights have a pipe of their own. */
@Pipe({ name: 'quantityFormat' })
export class QuantityFormatPipe implements PipeTransform {
  transform(value: Numeric): string {
    return formatQuantity(value);
  }
}
