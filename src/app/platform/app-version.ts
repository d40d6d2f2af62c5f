import type { Host } from './bridges';

/** The version of the installed app; "" where nothing is installed, as in a browser. */
export abstract class AppVersion {
  abstract read(): Promise<string>;
}

export function appVersion({ desktop, phone }: Host): AppVersion {
  if (desktop) return { read: () => Promise.resolve(desktop.version) };
  if (phone) return { read: () => phone.call<string>('AppVersion', 'getVersionNumber') };
  return { read: () => Promise.resolve('') };
}
