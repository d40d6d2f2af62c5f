import { inject, Injectable, signal } from '@angular/core';
import { fromEvent, merge } from 'rxjs';

import { OwnStep } from './back-in-history';

/** Something that the person is told without being asked. */
export interface Message {
  readonly text: string;
  /** What helps only those who look for the cause: an address, a status, the words of a program. */
  readonly details?: string;
  readonly color: 'danger' | 'warning' | 'success' | 'primary' | 'secondary';
  /** Of one topic only the latest is shown. */
  readonly topic: string;
  /** Milliseconds in which it can be read; without them it stays until it is closed or no longer holds. */
  readonly duration?: number;
  /** What can be done about it. */
  readonly action?: { readonly text: string; run(): void };
}

interface Told extends Message {
  /** How often the person had acted by then. */
  readonly act: number;
  readonly since: number;
}

/** Milliseconds in which a message can be read; an earlier tap is still one of those before it. */
const READ_AFTER = 1000;
/** Milliseconds for which the room of a message that has gone stays: nothing moves under a finger on its way. */
const REST = 2000;

/**
 * What the person is told at present; the header in front shows it. A message has been read once they have acted
 * after it and something else begins: work, a dialog, another page, another message. So it needs nobody to take it
 * away, and what is told while leading on is still there on the page that follows.
 */
@Injectable({ providedIn: 'root' })
export class Messages {
  private readonly ownStep = inject(OwnStep);
  private readonly told = signal<readonly Told[]>([]);
  /** The newest first. */
  readonly shown = this.told.asReadonly();

  private acts = 0;
  /** The texts closed by the last act: they don't come back before the person has done something else. */
  private readonly closed = new Set<string>();

  constructor() {
    const actions = ['pointerdown', 'keydown', 'popstate', 'backbutton'];
    merge(...actions.map((name) => fromEvent(window, name, { capture: true }))).subscribe(({ type }) => {
      if (type === 'popstate' && this.ownStep.isUnderWay) return;
      this.acts++;
      this.closed.clear();
    });
    // Not before the tap has landed: what lies below moves up.
    fromEvent(window, 'click', { capture: true }).subscribe(() => {
      const read = performance.now() - READ_AFTER;
      this.keep(({ duration, since }) => !duration || since > read);
    });
  }

  tell(message: Message): void {
    const { topic, text } = message;
    this.clearRead();
    if (this.closed.has(text) || this.told().some((other) => other.topic === topic && other.text === text))
      return;
    const told: Told = { ...message, act: this.acts, since: performance.now() };
    // It takes the room of those that can't be read any more.
    this.told.update((others) => [
      told,
      ...others.filter((other) => other.topic !== topic && !hasGone(other)),
    ]);
    if (told.duration) setTimeout(() => this.keep((other) => other !== told), told.duration + REST);
  }

  /** The person closes a message. */
  close(message: Message): void {
    this.closed.add(message.text);
    this.keep((other) => other !== message);
  }

  /** The person does something about it: if that is in vain, they are told again. */
  act(message: Message): void {
    this.keep((other) => other !== message);
    message.action?.run();
  }

  /** Messages of these topics no longer hold. */
  takeBack(topics: string[]): void {
    this.keep(({ topic }) => !topics.includes(topic));
  }

  /** Something else begins: what has been read goes. */
  clearRead(): void {
    this.keep(({ act }) => act === this.acts);
  }

  private keep(isKept: (message: Told) => boolean): void {
    const kept = this.told().filter(isKept);
    if (kept.length < this.told().length) this.told.set(kept);
  }
}

const hasGone = ({ duration, since }: Told): boolean => !!duration && performance.now() > since + duration;
