/*
 * Gives templates `formatDay`; as a pure pipe it reruns only for another date.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { formatDay } from '../../domain/formats';

@Pipe({ name: 'day' })
export class DayPipe implements PipeTransform {
  transform(date: string | null | undefined): string {
    return formatDay(date);
  }
}
