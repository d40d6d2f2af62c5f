import { inject, Injectable, signal } from '@angular/core';

import { Empleado } from '../models/empleado';
import { PASSWORD_SETTINGS, SETTING, SettingKey, Settings } from '../models/settings';
import { CredentialStore } from '../platform/credential-store';
import { DeviceStore, ENTRY } from './kept/device-store';

/**
 * Every setting of the device, in memory and stored as one entry. Reading is a look-up in memory; a write
 * shows at once and reaches the store a little later.
 */
@Injectable({ providedIn: 'root' })
export class SettingsService {
  private readonly store = inject(DeviceStore);
  private readonly credentials = inject(CredentialStore);

  private readonly settings = signal<Settings | undefined>(undefined);
  /** The settings object; none until it has been read. */
  readonly currentSettings = this.settings.asReadonly();

  private writing: Promise<unknown> = Promise.resolve();
  private nextWrite?: Promise<void>;
  /** Only these are written: what else is stored may have been changed since it was read. */
  private readonly unsaved = new Set<string>();

  /** The setting's value as it stands in memory. */
  value<T>(key: SettingKey<T>): T | undefined {
    return this.settings()?.[key] as T | undefined;
  }

  /** Makes the stored settings the current ones. What was stored stays untouched when it can't be read. */
  async read(): Promise<void> {
    let stored: Settings;
    let writing: Promise<unknown>;
    do {
      writing = this.writing;
      await writing.catch(() => undefined);
      stored = await this.stored();
    } while (writing !== this.writing); // a change made meanwhile is in a newer object
    this.settings.set(stored);
  }

  /** Sets one setting, or removes it when there is no value. Resolves once it is stored. */
  setValue<T>(key: SettingKey<T>, value: T | null | undefined): Promise<void> {
    return this.setValues({ [key]: value });
  }

  async setValues(values: Settings): Promise<void> {
    if (!this.settings()) await this.read();
    const changed = { ...this.settings() };
    for (const [key, value] of Object.entries(values)) {
      if (value === undefined || value === null) delete changed[key];
      else changed[key] = value;
      this.unsaved.add(key);
    }
    this.settings.set(changed);
    await this.save();
  }

  /**
   * The code of the employee who produces: the given preparer, else the device's default one.
   * Fails when there is neither.
   */
  getProducer(preparer?: Empleado | null): string {
    const code = preparer?.codigo ?? this.value(SETTING.DEFAULT_PREPARER);
    if (!code || code === '0') {
      throw new Error(
        'Es necesario definir el preparador por defecto. Vaya a la configuración de la aplicación',
      );
    }
    return code;
  }

  private async stored(): Promise<Settings> {
    const [settings, ...passwords] = await Promise.all([
      this.store.get(ENTRY.SETTINGS_KEY),
      ...PASSWORD_SETTINGS.map((key) => this.credentials.get(key)),
    ]);
    const secrets = PASSWORD_SETTINGS.map((key, at) => [key, passwords[at]]).filter(
      ([, value]) => value !== undefined,
    );
    return { ...settings, ...Object.fromEntries(secrets) } as Settings;
  }

  /** One write at a time; changes made while one waits go with it. */
  private save(): Promise<void> {
    if (this.nextWrite) return this.nextWrite;
    const write = this.writing
      .catch(() => undefined)
      .then(() => {
        this.nextWrite = undefined;
        return this.write();
      });
    this.nextWrite = this.writing = write;
    return write;
  }

  /** What can't be written goes with the next change. */
  private async write(): Promise<void> {
    const keys = [...this.unsaved];
    this.unsaved.clear();
    const isSecret = (key: string) => PASSWORD_SETTINGS.includes(key);
    const passwords = keys.filter(isSecret);
    const current = this.settings();
    const changed = keys.filter((key) => !isSecret(key)).map((key) => [key, current?.[key]] as const);
    try {
      await Promise.all([
        this.store.update(ENTRY.SETTINGS_KEY, (stored) =>
          given({ ...stored, ...Object.fromEntries(changed) }),
        ),
        ...passwords.map((key) => {
          const password = this.value<string>(key);
          return password === undefined ? this.credentials.remove(key) : this.credentials.set(key, password);
        }),
      ]);
    } catch (failure) {
      for (const key of keys) this.unsaved.add(key);
      throw failure;
    }
  }
}

/** Without what has no value. */
const given = (settings: Settings): Settings =>
  Object.fromEntries(Object.entries(settings).filter(([, value]) => value !== undefined));
