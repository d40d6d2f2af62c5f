import { SettingKey } from '../models/settings';
import { SettingsService } from './settings.service';

/**
 * Keeps what was sent on the device under a name until the answer has come; without an entry it is forgotten. People
 * close an app that hangs. A full device holds nobody back: as long as the app is open, its memory does as well.
 */
export async function keepUnanswered<T>(
  settings: SettingsService,
  key: SettingKey<Record<string, T | undefined>>,
  name: string,
  entry?: T,
): Promise<void> {
  const entries = { ...settings.value(key), [name]: entry };
  if (!entry) delete entries[name];
  await settings.setValue(key, entries).catch(() => undefined);
}
