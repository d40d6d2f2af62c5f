import { computed, inject, Injectable, InjectionToken, Injector, signal, Type } from '@angular/core';

import { Unseen } from '../../models/unseen';
import { Duty } from '../centre/duty';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { Texts } from '../texts';
import { DeviceStore, ENTRY } from './device-store';

/**
 * What the server's records say of a change whose answer never came:
 * - `reply`: it was done, and this stands for the answer;
 * - `undone`: it was done and has been taken back, so it can be sent at once;
 * - `nothing`: nothing of it stands there;
 * - `stop`: the person wants neither.
 */
export type Settled<Reply> = { reply: Reply } | 'undone' | 'nothing' | 'stop';

/** Something that is to be done on the server, and only once. */
export interface Change<Reply, Sent = undefined> {
  /** What is done: 'start', 'detail', 'order'. */
  kind: string;
  /** What it is done to, such as the key of a production. */
  name: string;
  /** The same for people, who read it while nobody can be asked about the outcome: "Albóndigas: 1,250 KGs". */
  what?: string;
  /** Its records are looked for in the restaurant in which people work: elsewhere the same name is something else. */
  isLocal?: boolean;
  /** What proves on the server that it was done, where the page doesn't know it: the device keeps it. */
  mark?(): Sent | Promise<Sent>;
  /** Work of several steps notes what it has come to by then. */
  send(sent: Sent, note: Note<Sent>): Promise<Reply>;
  /**
   * Asks the server's records for a lost one; asks the person and takes it back if need be. `isEarlier`: it isn't the one
   * that has just been sent.
   */
  settle(lost: Sent, isEarlier: boolean): Promise<Settled<Reply>>;
}

/** Replaces what is kept of a change. `missing`: what people read that it lacks, once the rest of it was done. */
export type Note<Sent> = (sent: Sent, missing?: string) => Promise<void>;

/** Knows a kind of change again that was cut off by the end of the app. */
export interface Recall<Sent = unknown> {
  /**
   * Tells people that it was done, and sees to what they lack of it. False when nothing of it stands on the server. Work
   * of several steps notes what it has come to.
   */
  recall(sent: Sent, note: Note<Sent>): Promise<boolean>;
}

/** By the kind of a change. One that isn't here is settled when the same is wanted again. */
export type Recalls = Record<string, () => Promise<Type<Recall>>>;

/** What a sending, or who shows its outcome, throws when the person sees to the rest later: until then the device keeps it. */
export const LATER = new ApiError('');

export const RECALLS = new InjectionToken<Recalls>('RECALLS', { factory: () => ({}) });

/**
 * Sends what changes something on the server, and sends it once, whatever becomes of the answer, the app or the
 * finger that taps twice. Each change is kept on the device from before it is sent until the person has seen its
 * outcome. Only a refusal means that it was not done: in any other case the server's records are read before it is
 * sent again.
 */
@Injectable({ providedIn: 'root' })
export class SendOnce {
  private readonly duty = inject(Duty);
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  private readonly recalls = inject(RECALLS);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);

  /** By kind and name. A full device holds nobody back: as long as the app is open, its memory does as well. */
  private readonly unseen = new Map<string, Unseen>();
  private readonly underWay = new Map<string, Promise<unknown>>();
  private readonly recalling = new Set<string>();
  private loading?: Promise<void>;

  private readonly waits = signal<readonly Unseen[]>([]);
  /** What an earlier run of the app has left, and the server can't tell the outcome of yet. */
  readonly waiting = computed(() => this.waits().filter((one) => this.isHere(one)));

  /**
   * Gives the answer, also that of an earlier try; nothing when the person decided against it, or for later. `seen`
   * shows the outcome: the change is forgotten when that has been done. Two taps share one sending.
   */
  send<Reply, Sent = undefined>(
    change: Change<Reply, Sent>,
    seen: (reply: Reply) => unknown = () => undefined,
  ): Promise<Reply | undefined> {
    const key = this.keyOf(change);
    const sending = this.underWay.get(key) ?? this.settleAndSend(key, change, seen).catch(unlessLater);
    this.underWay.set(key, sending);
    const end = () => this.underWay.delete(key);
    sending.then(end, end);
    return sending as Promise<Reply | undefined>;
  }

  /**
   * For what waits for its turn: after the end of the app people learn that it wasn't sent. Whoever sends it, or gives it
   * up, calls what this gives.
   */
  announce(kind: string, what: string): () => Promise<void> {
    const name = `${Date.now()}/${performance.now()}`;
    const key = keyOf({ kind, name });
    const at = Date.now() - ON_ITS_WAY; // nothing of it can still arrive
    const kept = this.keep(key, { kind, name, what, at, sent: undefined });
    this.underWay.set(key, kept);
    return async () => {
      await kept;
      if (this.underWay.delete(key)) await this.keep(key);
    };
  }

  /** Settles a lost one without sending it again. */
  async settle<Reply, Sent>(change: Change<Reply, Sent>): Promise<void> {
    const key = this.keyOf(change);
    await this.underWay.get(key)?.catch(() => undefined);
    await this.load();
    const lost = this.unseen.get(key);
    if (!lost) return;
    await change.settle(lost.sent as Sent, true);
    await this.keep(key);
  }

  /** One was sent, and nobody knows yet whether it was done: what has been asked for it holds. */
  async isOpen(kind: string, name: string): Promise<boolean> {
    await this.load();
    return [...this.unseen.values()].some(
      (one) => one.kind === kind && one.name === name && this.isHere(one),
    );
  }

  /** What the last run of the app left without an outcome, of one kind and name or of all: people learn it now. */
  async recall(kind?: string, name?: string): Promise<void> {
    await this.load();
    for (const [key, one] of [...this.unseen]) {
      const recall = this.recalls[one.kind];
      if (!recall || !this.isHere(one) || (kind && (one.kind !== kind || one.name !== name))) continue;
      if (this.underWay.has(key) || this.recalling.has(key) || !this.unseen.has(key)) continue;
      this.recalling.add(key);
      try {
        const note: Note<unknown> = (sent, missing) => this.keep(key, { ...one, sent, missing });
        const isDone = await this.injector.get(await recall()).recall(one.sent, note);
        if (!isDone && Date.now() - one.at < ON_ITS_WAY) this.wait(key, one);
        else {
          if (!isDone && !one.isTold) await this.overlays.tell(['A:CHANGE_NOT_DONE', { what: one.what }]);
          await this.keep(key);
        }
      } catch {
        this.wait(key, this.unseen.get(key) ?? one);
      } finally {
        this.recalling.delete(key);
      }
    }
  }

  /** Who was told that it failed needs no reminder. */
  private wait(key: string, one: Unseen): void {
    this.waits.update((waiting) => [
      ...waiting.filter((other) => keyOf(other) !== key),
      ...(one.isTold ? [] : [one]),
    ]);
  }

  private async settleAndSend<Reply, Sent>(
    key: string,
    change: Change<Reply, Sent>,
    seen: (reply: Reply) => unknown,
  ): Promise<Reply | undefined> {
    await this.load();
    const lost = this.unseen.get(key);
    const settled = lost ? await change.settle(lost.sent as Sent, true) : 'nothing';
    const outcome =
      settled === 'undone' || settled === 'nothing' ? await this.sendNow(key, change, lost) : settled;
    if (outcome === 'stop') return undefined;
    await seen(outcome.reply);
    await this.keep(key);
    return outcome.reply;
  }

  private async sendNow<Reply, Sent>(
    key: string,
    change: Change<Reply, Sent>,
    lost: Unseen | undefined,
    isRepeated = false,
  ): Promise<{ reply: Reply } | 'stop'> {
    const { kind, name, what } = change;
    const place = this.placeOf(change);
    let sent = (await change.mark?.()) as Sent;
    const at = Date.now();
    const note = (latest: Sent, missing?: string, isTold?: true) => {
      sent = latest;
      return this.keep(key, { kind, name, place, what, at, sent, missing, isTold });
    };
    await note(sent);
    try {
      return { reply: await change.send(sent, note) };
    } catch (failure) {
      if (!(failure instanceof ApiError) || failure.refused) {
        await this.keep(key, lost); // that says nothing about an earlier one
        throw failure;
      }
      // A server that took too long is not asked again at once: nobody would wait for that.
      const settled =
        failure.status !== undefined && (await change.settle(sent, false).catch(() => false as const));
      if (!settled) throw failure;
      if (settled === 'undone' && !isRepeated) return this.sendNow(key, change, undefined, true);
      if (settled !== 'undone' && settled !== 'nothing') return settled;
      await note(sent, undefined, true);
      // By now the server can be reached.
      throw failure.status === 0 ? new ApiError(this.texts.get('E:CHANGE_NOT_RECORDED')) : failure;
    }
  }

  private placeOf({ isLocal }: Pick<Change<unknown>, 'isLocal'>): string | undefined {
    return isLocal ? `${this.duty.empresa_default}/${this.duty.restaurante_default}` : undefined;
  }

  /** People learn of it here: nobody elsewhere could tell what became of it. */
  private isHere({ place }: Unseen): boolean {
    return !place || place === this.placeOf({ isLocal: true });
  }

  private keyOf(change: Pick<Change<unknown>, 'kind' | 'name' | 'isLocal'>): string {
    return keyOf({ ...change, place: this.placeOf(change) });
  }

  /** Without a change it is forgotten. */
  private async keep(key: string, one?: Unseen): Promise<void> {
    if (one) this.unseen.set(key, one);
    else this.unseen.delete(key);
    this.waits.update((waiting) => waiting.filter((other) => keyOf(other) !== key));
    const change = (stored: Record<string, Unseen> = {}) => {
      const others = Object.entries(stored).filter(([other]) => other !== key);
      return Object.fromEntries(one ? [...others, [key, one]] : others);
    };
    await this.store.update(ENTRY.UNSEEN_CHANGES, change).catch(() => undefined);
  }

  private load(): Promise<void> {
    return (this.loading ??= this.store
      .get(ENTRY.UNSEEN_CHANGES)
      .catch(() => undefined)
      .then((stored = {}) => {
        for (const [key, one] of Object.entries(stored)) {
          if (Date.now() - one.at < LONG_AGO) this.unseen.set(key, one);
        }
      }));
  }
}

/** For so many milliseconds a request may still be under way, whoever has given up waiting for it. */
export const ON_ITS_WAY = 2 * 60 * 1000;
/** After so many milliseconds nobody wants to hear of it any more: a month. */
const LONG_AGO = 30 * 24 * 60 * 60 * 1000;

const unlessLater = (reason: unknown): undefined => {
  if (reason !== LATER) throw reason;
};

const keyOf = ({ kind, name, place }: Pick<Unseen, 'kind' | 'name' | 'place'>): string =>
  [place, kind, name].filter((part) => part !== undefined).join('/');
