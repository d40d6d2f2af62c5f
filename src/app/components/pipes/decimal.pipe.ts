import { Pipe, PipeTransform } from '@angular/core';

import { formatDecimal } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

/** A number as the back office writes it: `{{ total | decimal: 2 : 4 }}` has two to four decimals. */
@Pipe({ name: 'decimal' })
export class DecimalPipe implements PipeTransform {
  transform(value: Numeric, minimum?: number, maximum?: number): string {
    return formatDecimal(value, minimum, maximum);
  }
}
