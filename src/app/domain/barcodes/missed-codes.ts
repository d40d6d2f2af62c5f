/** Milliseconds after which somebody has read what is missing: what comes sooner is the next piece. */
const READ_AFTER = 3000;

interface Missed {
  times: number;
  why: string;
  /** As people know it. */
  name: string;
  /** When it was told last. */
  at: number;
}

/** Codes read in one go that weren't taken. Whoever reads one piece after the other has to know which to read again. */
export class MissedCodes {
  private readonly missed = new Map<string, Missed>();
  private missedAt = 0;
  /** Goods that are alike share a code: some of them may have been taken. */
  private readonly taken = new Set<string>();
  /** Somebody has read what is missing, and reads those codes again. */
  private isGoingBack = false;

  /** One after the other they go from the list; whoever reads something else is done with it. */
  read(code: string, areOthersOnTheirWay: boolean): void {
    const missed = this.missed.get(code);
    const isAlone = !areOthersOnTheirWay || (!!missed && !this.taken.has(code));
    const hasRead = isAlone && Date.now() - (missed?.at ?? this.missedAt) > READ_AFTER;
    this.isGoingBack = !!missed && (hasRead || this.isGoingBack);
    if (missed && this.isGoingBack) {
      if (missed.times > 1) this.missed.set(code, { ...missed, times: missed.times - 1 });
      else this.missed.delete(code);
    } else if (hasRead) this.missed.clear();
  }

  /** `isLast`: nothing more of these goods is wanted, so one that was missed has been read again. */
  take(code: string, isLast = false): void {
    this.taken.add(code);
    if (isLast) this.missed.delete(code);
  }

  miss(code: string, why: string, name = code): void {
    this.missedAt = Date.now();
    const times = (this.missed.get(code)?.times ?? 0) + 1;
    this.missed.delete(code); // or it would keep its old place
    this.missed.set(code, { times, why, name, at: this.missedAt });
  }

  /** Each reason above those that it kept from being taken, the latest first; "" when nothing is missing. */
  words(): string {
    const names = new Map<string, string[]>();
    for (const { times, why, name } of [...this.missed.values()].reverse()) {
      const isSaid = times === 1 && why.includes(name);
      const told = times > 1 ? `${times} x ${name}` : name;
      names.set(why, [...(names.get(why) ?? []), ...(isSaid ? [] : [told])]);
    }
    return [...names].flat(2).join('\n');
  }
}
