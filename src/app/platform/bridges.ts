/**
 * What the desktop shell offers the page: named channels, both ways. It is there before the app's scripts
 * run, in the top frame at the app's own address alone.
 */
export interface DesktopBridge {
  /** The shell's application version. */
  readonly version: string;
  send(channel: string, ...args: unknown[]): void;
  /** Calls `listener` for every message on `channel`, until the function it returns is called. */
  on(channel: string, listener: (...args: unknown[]) => void): () => void;
}

/** What the phone app offers the page: actions of its plug-ins, each answered once. */
export interface PhoneBridge {
  call<T = void>(plugin: string, action: string, ...args: unknown[]): Promise<T>;
}

declare global {
  interface Window {
    zantivoDesktop?: DesktopBridge;
    zantivoPhone?: PhoneBridge;
  }
}

/** Where the app runs. Only this folder asks; everything above asks for an ability. */
export interface Host {
  readonly desktop?: DesktopBridge;
  readonly phone?: PhoneBridge;
}

export const currentHost = (): Host => ({ desktop: window.zantivoDesktop, phone: window.zantivoPhone });
