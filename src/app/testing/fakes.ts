/*
 * Replaces the app's key-value and credential stores with two maps that a test can fill beforehand
 * and inspect afterwards, handed over as Angular providers. Key-value operations wait one timer
 * turn, where a set `failure` rejects them, and only then touch the map. Credential operations
 * settle without that wait and take no notice of `failure`.
 */
import { Provider } from '@angular/core';

import { CredentialStore } from '../platform/credential-store';
import { KeyValueStore } from '../platform/key-value-store';

/** A device's two stores in memory, to look into and to start an app on. */
export class FakeDevice {
  readonly entries = new Map<string, unknown>();
  readonly secrets = new Map<string, string>();
  /** Set to make the next reads or writes of the store fail, as a full or broken disk does. */
  failure?: Error;

  readonly providers: Provider[] = [
    {
      provide: KeyValueStore,
      useValue: {
        get: async (key: string) => (await this.turn(), structuredClone(this.entries.get(key))),
        set: async (key: string, value: unknown) => {
          // Cloned before the wait, so what the caller does to its object after the call can't
          // reach the stored entry.
          const copy: unknown = structuredClone(value);
          await this.turn();
          this.entries.set(key, copy);
        },
        update: async (key: string, change: (stored: unknown) => unknown) => {
          await this.turn();
          // Nothing is awaited between reading and writing, so overlapping updates of one key
          // build on each other's result. A change that throws leaves the entry as it was.
          this.entries.set(key, structuredClone(change(structuredClone(this.entries.get(key)))));
        },
        updateAll: async (keys: string[], change: (stored: unknown[]) => unknown[]) => {
          await this.turn();
          // Values and keys are matched by position: the change has to return them in the order of
          // `keys`.
          const values = structuredClone(change(structuredClone(keys.map((key) => this.entries.get(key)))));
          for (const [at, key] of keys.entries()) this.entries.set(key, values[at]);
        },
        clear: async () => (await this.turn(), this.entries.clear()),
      } satisfies KeyValueStore,
    },
    {
      provide: CredentialStore,
      useValue: {
        get: (name) => Promise.resolve(this.secrets.get(name)),
        set: (name, secret) => Promise.resolve(void this.secrets.set(name, secret)),
        remove: (name) => Promise.resolve(void this.secrets.delete(name)),
        clear: () => Promise.resolve(this.secrets.clear()),
      } satisfies CredentialStore,
    },
  ];

  private async turn(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    // Looked up after the wait, and kept until the test clears it.
    if (this.failure) throw this.failure;
  }
}
