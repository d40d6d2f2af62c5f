import { inject, Pipe, PipeTransform } from '@angular/core';

import { TextKey } from '../models/texts';
import { Texts } from '../services/texts';

/** A text of the screen language: `{{ 'SAVE' | text }}`. A key without a text does not compile. */
@Pipe({ name: 'text', pure: false })
export class TextPipe implements PipeTransform {
  private readonly texts = inject(Texts);

  transform(key: TextKey, params?: Record<string, unknown>): string {
    return this.texts.get(key, params);
  }
}
