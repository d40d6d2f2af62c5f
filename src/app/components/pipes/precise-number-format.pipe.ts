/*
 * Brings `formatPreciseNumber` into templates; left out, `decimals` reaches it as undefined, and
 * the result may be null.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { formatPreciseNumber } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

@Pipe({ name: 'preciseNumberFormat' })
export class PreciseNumberFormatPipe implements PipeTransform {
  transform(value: Numeric, decimals?: number): string | number | null {
    return formatPreciseNumber(value, decimals);
  }
}
