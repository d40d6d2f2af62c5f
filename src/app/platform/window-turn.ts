import { InjectionToken } from '@angular/core';

import { pause } from '../domain/pause';

/** What the windows tell each other. */
type Call = 'anybody there?' | 'here' | { taking: string };

/** Of the channel, the lock and the stored entry, which names the window at work. */
const NAME = 'zantivo-window';
/** Milliseconds in which a window that is alive has answered, however busy it is. */
const ANSWER = 5000;
/** Milliseconds for which the other window may put its work away. */
const PUTTING_AWAY = 5000;

/** Whose turn it is, for whatever could go on unseen in a window that has been left. */
export const WINDOW_TURN = new InjectionToken<Pick<WindowTurn, 'isLost' | 'isOver'>>('WINDOW_TURN', {
  factory: () => ({ isLost: false, isOver: false }),
});

/** What a window does when another one goes on in its place. */
export interface Giving {
  /** Only what ends soon is waited for. */
  putAway(): Promise<unknown>;
  /** Nothing of it goes on. */
  end(): void;
}

/**
 * Of the windows of one device only one works at a time: they share what the device keeps, and each knows only what is
 * under way in itself. Another one may go on in its place: then it begins anew, and waits for its turn.
 */
export class WindowTurn {
  private readonly id = `${Date.now()}-${Math.random()}`;
  private readonly channel = new BroadcastChannel(NAME);
  /** Who goes on when this window has ended. */
  private next = '';
  /** Another window has taken over unasked: what this one held is its by now. */
  isLost = false;
  /** Nothing is to be asked of the server or the device here any more. */
  isOver = false;

  constructor(private readonly giving: Giving) {
    addEventListener('pagehide', () => (this.isOver = true));
  }

  /** False when another window is at work. One that was closed, or has crashed, isn't waited for. */
  async begin(): Promise<boolean> {
    if (atWork() && (await this.isAnybodyThere())) return false;
    this.take();
    return true;
  }

  /** Goes on in place of the other window, once that one has put its work away. False when yet another one does. */
  async takeOver(): Promise<boolean> {
    const before = atWork();
    if (await this.begin()) return true;
    const given = new Promise<void>((resolve) => {
      addEventListener('storage', () => atWork() !== before && resolve());
    });
    this.say({ taking: this.id });
    await Promise.race([given, pause(PUTTING_AWAY)]);
    if (!['', before, this.id].includes(atWork())) return false;
    this.take();
    return true;
  }

  private take(): void {
    if (this.isOver) return;
    write(this.id);
    // The browser knows by this that the window is alive. Only pages that came safely may ask for it.
    if (window.isSecureContext) {
      void navigator.locks.request(
        NAME,
        () => new Promise((resolve) => addEventListener('pagehide', resolve)),
      );
    }
    this.channel.onmessage = ({ data }: MessageEvent<Call>) => void this.answer(data);
    addEventListener('storage', () => this.isOver || ['', this.id].includes(atWork()) || this.lose());
    // Once: when the page itself goes at last, yet another window may be at work.
    addEventListener('pagehide', () => this.isLost || write(this.next), { once: true });
  }

  /** It was taken for dead: a browser may have put it to sleep. */
  private lose(): void {
    this.isLost = this.isOver = true;
    this.giving.end();
  }

  private async answer(call: Call): Promise<void> {
    if (this.isOver) return; // its page is only waiting for the next one
    if (call === 'anybody there?') this.say('here');
    if (typeof call !== 'object') return;
    this.next = call.taking;
    await this.giving.putAway().catch(() => undefined);
    // The page itself goes only once the server has given the next one: on a slow line that takes long.
    dispatchEvent(new Event('pagehide'));
    this.giving.end();
  }

  private async isAnybodyThere(): Promise<boolean> {
    if (window.isSecureContext) {
      const { held = [], pending = [] } = await navigator.locks.query();
      return [...held, ...pending].some(({ name }) => name === NAME);
    }
    const heard = new Promise<true>((resolve) => {
      this.channel.onmessage = ({ data }: MessageEvent<Call>) => data === 'here' && resolve(true);
    });
    this.say('anybody there?');
    return Promise.race([heard, pause(ANSWER).then(() => false)]);
  }

  private say(call: Call): void {
    this.channel.postMessage(call);
  }
}

/** The window that works; none when it was closed. */
const atWork = (): string => localStorage.getItem(NAME) ?? '';

/** Where there is no room for it, the windows don't know of each other. */
function write(id: string): void {
  try {
    localStorage.setItem(NAME, id);
  } catch (error) {
    console.warn(error);
  }
}
