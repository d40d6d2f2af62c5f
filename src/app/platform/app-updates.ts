import type { Host } from './bridges';

/** Asks for a newer version of the installed app; a browser gets it from the offline worker. */
export abstract class AppUpdates {
  abstract check(serverUrl: string): Promise<void>;
}

export function appUpdates({ desktop, phone }: Host): AppUpdates {
  if (desktop) {
    return {
      check(serverUrl) {
        desktop.send('checkForUpdates', serverUrl.endsWith('/') ? serverUrl : serverUrl + '/');
        return Promise.resolve();
      },
    };
  }
  if (phone && /android/i.test(navigator.userAgent)) {
    return {
      async check(serverUrl) {
        const version = await phone.call<string>('AppVersion', 'getVersionNumber');
        const manifest = `/api/updates/TovZantivo/android/android.xml?localVersion=${version}&arch=android`;
        await phone.call('AppUpdate', 'checkAppUpdate', serverUrl + manifest);
      },
    };
  }
  return { check: () => Promise.resolve() };
}
