import { inject, Injectable } from '@angular/core';

import { fromJson } from '../../domain/json';
import { Words } from '../../models/texts';
import { Overlays } from '../screen/overlays';
import { DeviceStore, ENTRY } from './device-store';

/**
 * Half-done work, each under a name of its own. A page keeps it after every confirmed change. It goes only when the
 * server has it or the person says "No" to going on with it: a closed question or a failure removes nothing.
 */
@Injectable({ providedIn: 'root' })
export class KeptWork {
  private readonly overlays = inject(Overlays);
  private readonly store = inject(DeviceStore);

  async read<T>(name: string): Promise<T | undefined> {
    return (await this.all())[name] as T | undefined;
  }

  /** By their names. */
  async all(): Promise<Readonly<Record<string, unknown>>> {
    return record(await this.store.get(ENTRY.DATA_KEY));
  }

  keep(name: string, work: object): Promise<void> {
    return this.change(() => ({ [name]: work }));
  }

  forget(name: string): Promise<void> {
    return this.change(() => ({ [name]: undefined }));
  }

  /**
   * For works that belong together: all that `alter` gives is written at once, or nothing. What it empties goes; what was
   * changed last stands last.
   */
  change(alter: (works: Readonly<Record<string, unknown>>) => Record<string, unknown>): Promise<void> {
    return this.store.update(ENTRY.DATA_KEY, (stored) => {
      const works = record(stored);
      const altered = alter(works);
      const others = Object.entries(works).filter(([name]) => !(name in altered));
      return Object.fromEntries(
        [...others, ...Object.entries(altered)].filter(([, work]) => work !== undefined),
      );
    });
  }

  /** The server has it. A device that can't write any more makes no failure of that. */
  done(name: string): Promise<void> {
    return this.forget(name).catch(() => undefined);
  }

  /** Asks whether to go on with it. `work` is empty when it begins anew; without an answer nothing is to begin. */
  async offer<T>(name: string, question: Words): Promise<{ work?: T } | undefined> {
    const work = await this.read<T>(name);
    if (!work) return {};
    const goesOn = await this.overlays.decide({ message: question });
    if (goesOn === undefined) return undefined;
    if (goesOn) return { work };
    await this.forget(name);
    return {};
  }
}

/** It may have been stored as a text. */
const record = (stored: unknown): Record<string, unknown> => {
  const value = typeof stored === 'string' ? fromJson(stored) : stored;
  return typeof value === 'object' && value && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
};
