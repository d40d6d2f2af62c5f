/*
 * Hands a value and its optional decimals to `formatNumber`, which may return text, a number or
 * null.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { formatNumber } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

@Pipe({ name: 'numberFormat' })
export class NumberFormatPipe implements PipeTransform {
  transform(value: Numeric, decimals?: number): string | number | null {
    return formatNumber(value, decimals);
  }
}
