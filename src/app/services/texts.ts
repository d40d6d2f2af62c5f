import { HttpClient } from '@angular/common/http';
import { inject, Injectable, isDevMode, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { inTurn } from '../domain/in-turn';
import { TextKey, Words } from '../models/texts';
import { toApiError } from './server/api-error';
import { failureWords } from './server/failure-words';

/** The texts of the screen language. A library for this would take 4 kB of the first screen. */
@Injectable({ providedIn: 'root' })
export class Texts {
  private readonly http = inject(HttpClient);

  /** Templates follow a change of language. */
  private readonly texts = signal<Partial<Record<string, string>>>({});

  private readonly inTurn = inTurn();
  private language?: string;
  /** Not in a built app at first: scripts/texts.ts gathers the texts that its start needs. */
  private isWhole = isDevMode();

  get(key: TextKey, params: Record<string, unknown> = {}): string {
    const text = this.texts()[key];
    if (text === undefined) return key;
    return text.replace(/{{\s*(\w+)\s*}}/g, (place, name: string) => {
      const given = params[name] ?? place;
      return given instanceof Error ? this.say(given) : String(given);
    });
  }

  /** For whoever shows what others want to say: a sentence that is no key stays as it is. */
  say(words: Words): string {
    if (words instanceof Error) return this.say(failureWords(words).message);
    return typeof words === 'string' ? this.get(words as TextKey) : this.get(...words);
  }

  /** Changes the screen language; without the texts of the new one the present one stays. */
  use(language: string): Promise<void> {
    return this.inTurn(async () => {
      if (language !== this.language) await this.load(language, this.isWhole).catch(() => undefined);
    });
  }

  /** The start brings only some: what belongs to a subsystem waits for the rest. */
  loadAll(): Promise<void> {
    return this.inTurn(async () => {
      if (!this.isWhole) await this.load(this.language ?? 'es', true);
    });
  }

  private async load(language: string, isWhole: boolean): Promise<void> {
    const file = `./assets/i18n/${language}${isWhole ? '' : '.start'}.json`;
    try {
      this.texts.set(await firstValueFrom(this.http.get<Record<string, string>>(file)));
    } catch (failure) {
      throw toApiError(failure, this);
    }
    this.language = language;
    this.isWhole = isWhole;
    document.documentElement.lang = language;
  }
}
