import { Pipe, PipeTransform } from '@angular/core';

import { formatWeight, KG } from '../../domain/formats';
import { Numeric } from '../../models/numeric';

/** Kilograms with their unit: `{{ peso | weight }}`; with `weight: ''` the unit stands somewhere near. */
@Pipe({ name: 'weight' })
export class WeightPipe implements PipeTransform {
  transform(kilograms: Numeric, unit = KG): string {
    return formatWeight(kilograms, unit);
  }
}
