import { HttpClient } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { TextKey, Words } from '../models/texts';
import { failureWords } from './failure-words';

/** The texts of the screen language. A library for this would take 4 kB of the first screen. */
@Injectable({ providedIn: 'root' })
export class Texts {
  private readonly http = inject(HttpClient);

  /** Templates follow a change of language. */
  private readonly texts = signal<Partial<Record<string, string>>>({});

  get(key: TextKey, params: Record<string, unknown> = {}): string {
    const text = this.texts()[key];
    if (text === undefined) return key;
    return text.replace(/{{\s*(\w+)\s*}}/g, (place, name: string) => String(params[name] ?? place));
  }

  /** For whoever shows what others want to say: a sentence that is no key stays as it is. */
  say(words: Words): string {
    if (words instanceof Error) return this.say(failureWords(words).message);
    return typeof words === 'string' ? this.get(words as TextKey) : this.get(...words);
  }

  /** Changes the screen language; without the texts of the new one the present one stays. */
  async use(language: string): Promise<void> {
    const file = this.http.get<Record<string, string>>(`./assets/i18n/${language}.json`);
    const texts = await firstValueFrom(file).catch(() => undefined);
    if (!texts) return;
    this.texts.set(texts);
    document.documentElement.lang = language;
  }
}
