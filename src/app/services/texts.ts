import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { TextKey, Words } from '../models/texts';
import { failureWords } from './failure-words';

/** The texts of the screen language. */
@Injectable({ providedIn: 'root' })
export class Texts {
  private readonly translate = inject(TranslateService);

  get(key: TextKey, params?: Record<string, unknown>): string {
    this.translate.currentLang(); // templates follow a change of language
    return this.translate.instant(key, params) as string;
  }

  /** For whoever shows what others want to say: a sentence that is no key stays as it is. */
  say(words: Words): string {
    if (words instanceof Error) return this.say(failureWords(words).message);
    return typeof words === 'string' ? this.get(words as TextKey) : this.get(...words);
  }

  /** Changes the screen language; without the texts of the new one the present one stays. */
  async use(language: string): Promise<void> {
    await firstValueFrom(this.translate.use(language)).catch(() => undefined);
    document.documentElement.lang = this.translate.currentLang() ?? 'es';
  }
}
