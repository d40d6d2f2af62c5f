import type { Host } from './bridges';

/** The window or phone screen that the app fills. */
export abstract class AppWindow {
  /** Nothing but the app itself offers keys on the screen here. */
  abstract readonly needsKeyboard: boolean;
  /** The first page stands: the phone may take its splash screen away. */
  abstract ready(): void;
  /** Ends the app. False when the host leaves that to the person, as a browser does with a tab they opened. */
  abstract close(): boolean;
  /** Begins the app anew. It comes back from this only when the app can't be had just now: what is open stays then. */
  abstract restart(): Promise<void>;
}

export function appWindow({ desktop, phone }: Host): AppWindow {
  if (desktop) {
    return {
      needsKeyboard: true,
      ready: () => undefined,
      close: () => (desktop.send('close-app'), true),
      restart,
    };
  }
  if (phone) {
    const quietly = (plugin: string, action: string) =>
      void phone.call(plugin, action).catch(() => undefined);
    return {
      needsKeyboard: false,
      ready() {
        quietly('StatusBar', 'styleDefault');
        quietly('SplashScreen', 'hide');
      },
      close: () => (quietly('App', 'exitApp'), true),
      restart: beginAnew, // it lies on the phone
    };
  }
  return {
    needsKeyboard: false,
    ready: () => undefined,
    close() {
      window.close();
      return window.closed;
    },
    restart,
  };
}

/** Milliseconds in which a network that works gives the first page. */
const PATIENCE = 5000;

/** Without a connection a browser would show a page of its own in place of the app. */
async function restart(): Promise<void> {
  if (await isAppThere()) await beginAnew();
}

export function isAppThere(): Promise<boolean> {
  const page = fetch(document.baseURI, { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE) });
  return page.then(
    ({ ok }) => ok,
    () => false,
  );
}

/** At its first page: a server may know no other address. Whatever was under way ends. */
export function beginAnew(): Promise<never> {
  location.replace(document.baseURI);
  return new Promise(() => undefined);
}
