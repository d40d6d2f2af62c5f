/*
 * Narrows records through `filterRecords`; being pure, it doesn't notice rows changed inside the
 * same array.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { filterRecords } from '../../domain/formats';

@Pipe({ name: 'filter' })
export class FilterPipe implements PipeTransform {
  transform<List extends readonly object[] | null | undefined>(
    records: List,
    term: string | null | undefined,
  ): List {
    return filterRecords(records, term);
  }
}
