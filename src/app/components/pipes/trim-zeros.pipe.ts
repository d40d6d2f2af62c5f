/*
 * Lets templates call `trimZeros`, which may give back a number as well as text.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { trimZeros } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

@Pipe({ name: 'trimZeros' })
export class TrimZerosPipe implements PipeTransform {
  transform(value: Numeric): number | string {
    return trimZeros(value);
  }
}
