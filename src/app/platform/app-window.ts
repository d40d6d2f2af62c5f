import type { Host } from './bridges';

/** The window or phone screen that the app fills. */
export abstract class AppWindow {
  /** Nothing but the app itself offers keys on the screen here. */
  abstract readonly needsKeyboard: boolean;
  /** The first page stands: the phone may take its splash screen away. */
  abstract ready(): void;
  /** Ends the app. False when the host leaves that to the person, as a browser does with a tab they opened. */
  abstract close(): boolean;
}

export function appWindow({ desktop, phone }: Host): AppWindow {
  if (desktop) {
    return { needsKeyboard: true, ready: () => undefined, close: () => (desktop.send('close-app'), true) };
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
    };
  }
  return {
    needsKeyboard: false,
    ready: () => undefined,
    close() {
      window.close();
      return window.closed;
    },
  };
}
