import { randomUUID } from 'node:crypto';
import type { BrowserContext, Frame } from 'playwright-core';

import type { DesktopBridge } from '../src/app/platform/bridges.ts';

/** What goes to the page: a channel and what its listeners are called with. */
export type Message = [channel: string, ...args: unknown[]];

/** What the shell does for a message of the app; what it gives back goes to the page that asked. */
export type Services = Record<string, (...args: never[]) => Message | void | Promise<Message | void>>;

export interface Bridge {
  /** Says something to every window of the app that nobody asked for. */
  tell(...message: Message): Promise<void>;
}

interface BridgeSetup {
  origin: string;
  version: string;
  secret: string;
}

/** Messages to the shell travel as JSON: lists arrive many times faster, and a label is a long list. */
type Link = (secret: string, message: string) => Promise<Message | undefined>;

const LINK = 'zantivoLink';

/**
 * Puts `window.zantivoDesktop` into every window that shows the app, before its scripts run. A call is heard
 * only from the app's own address, in the top frame, and with the secret of this start.
 */
export async function installBridge(
  context: BrowserContext,
  { origin, version, services }: { origin: string; version: string; services: Services },
): Promise<Bridge> {
  const secret = randomUUID();
  const isApp = (frame: Frame) => !frame.parentFrame() && URL.parse(frame.url())?.origin === origin;

  await context.exposeBinding(LINK, async ({ frame }, presented: unknown, message: string) => {
    if (presented !== secret || !isApp(frame)) throw new Error('Refused');
    const [channel, ...args] = JSON.parse(message) as Message;
    return Object.hasOwn(services, channel) ? services[channel]?.(...(args as never[])) : undefined;
  });
  await context.addInitScript(offerBridge, { origin, version, secret });

  return {
    async tell(...message) {
      const windows = context.pages().filter((page) => isApp(page.mainFrame()));
      await Promise.all(
        windows.map((page) =>
          page.evaluate(([event, detail]) => dispatchEvent(new CustomEvent(event, { detail })), [
            secret,
            message,
          ] as const),
        ),
      );
    },
  };
}

/** Runs in every frame before any other script, alone: it can use nothing of this file. */
function offerBridge({ origin, version, secret }: BridgeSetup): void {
  const global = window as unknown as { zantivoLink?: Link };
  const link = global.zantivoLink;
  delete global.zantivoLink;
  // The address of a new window is still blank here, but it has the origin of the one that opened it.
  if (!link || window !== window.top || window.origin !== origin) return;

  const listeners = new Map<string, Set<(...args: unknown[]) => void>>();
  const deliver = ([channel, ...args]: Message) => {
    for (const listener of [...(listeners.get(channel) ?? [])]) listener(...args);
  };
  const bridge: DesktopBridge = {
    version,
    send(channel, ...args) {
      const answer = link(secret, JSON.stringify([channel, ...args]));
      void answer.then(
        (message) => message && deliver(message),
        () => undefined,
      );
    },
    on(channel, listener) {
      const ofChannel = listeners.get(channel) ?? new Set();
      listeners.set(channel, ofChannel.add(listener));
      return () => {
        ofChannel.delete(listener);
        if (!ofChannel.size) listeners.delete(channel); // every reading of a scale has a channel of its own
      };
    },
  };
  addEventListener(secret, (event) => deliver((event as CustomEvent<Message>).detail));
  Object.defineProperty(window, 'zantivoDesktop', { value: Object.freeze(bridge) });
}
