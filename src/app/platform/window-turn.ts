import { beginAnew } from './app-window';

/** What the windows tell each other. */
type Call = 'anybody there?' | 'here' | { taking: string };

/** Of the channel, the lock and the stored entry, which names the window at work. */
const NAME = 'zantivo-window';
/** Milliseconds in which a window that is alive has answered, however busy it is. */
const ANSWER = 3000;
/** Milliseconds for which the other window may put its work away. */
const PUTTING_AWAY = 5000;

/**
 * Of the windows of one device only one works at a time: they share what the device keeps, and each knows only what is
 * under way in itself. Another one may go on in its place: then it begins anew, and waits for its turn.
 */
export class WindowTurn {
  private readonly id = `${Date.now()}-${Math.random()}`;
  private readonly channel = new BroadcastChannel(NAME);
  /** Who goes on when this window has ended. */
  private next = '';

  /** False when another window is at work. One that was closed, or has crashed, isn't waited for. */
  async begin(): Promise<boolean> {
    if (atWork() && (await this.isAnybodyThere())) return false;
    this.take();
    return true;
  }

  /** Goes on in place of the other window, once that one has put its work away. */
  async takeOver(): Promise<void> {
    if (await this.begin()) return;
    const given = new Promise<void>((resolve) => {
      addEventListener('storage', () => atWork() === this.id && resolve());
    });
    this.say({ taking: this.id });
    await Promise.race([given, after(PUTTING_AWAY)]);
    this.take();
  }

  /** What this window does when another one goes on: only what ends soon is waited for. */
  putAway: () => Promise<unknown> = () => Promise.resolve();

  private take(): void {
    localStorage.setItem(NAME, this.id);
    // The browser knows by this that the window is alive. Only pages that came safely may ask for it.
    if (window.isSecureContext) {
      void navigator.locks.request(
        NAME,
        () => new Promise((resolve) => addEventListener('pagehide', resolve)),
      );
    }
    this.channel.onmessage = ({ data }: MessageEvent<Call>) => void this.answer(data);
    // It was taken for dead: a browser may have put it to sleep.
    addEventListener('storage', () => atWork() !== this.id && void beginAnew());
    addEventListener('pagehide', (event) => {
      if (atWork() === this.id) localStorage.setItem(NAME, this.next);
      else event.stopImmediatePropagation(); // what this window held is the other one's by now
    });
  }

  private async answer(call: Call): Promise<void> {
    if (call === 'anybody there?') this.say('here');
    if (typeof call !== 'object') return;
    this.next = call.taking;
    await this.putAway().catch(() => undefined);
    await beginAnew();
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
    return Promise.race([heard, after(ANSWER).then(() => false)]);
  }

  private say(call: Call): void {
    this.channel.postMessage(call);
  }
}

/** The window that works; none when it was closed. */
const atWork = (): string => localStorage.getItem(NAME) ?? '';

const after = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));
