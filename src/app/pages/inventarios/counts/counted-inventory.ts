import { computed, inject, Injectable, signal } from '@angular/core';

import { inTurn } from '../../../domain/in-turn';
import { listOf } from '../../../domain/list';
import { Numeric } from '../../../models/numeric';
import { SETTING } from '../../../models/settings';
import { KeptWork } from '../../../services/kept/kept-work';
import { SettingsService } from '../../../services/settings.service';
import { Inventario, InventoryKey, isSameInventory, ValidacionInventario } from '../inventario';
import { Added, joined, negative, NOTHING_ADDED, remaining, withAdded } from './amounts';
import { knownCount, WaitingCount, waitingCount } from './count-records';

/** Lines that were fetched to be counted without the server. */
interface TakenAlong {
  /** When that was, in milliseconds: what was sent of an earlier time says nothing about this one. */
  at: number;
  /** They began at 0, and the server adds up what several agents send. Else what is sent replaces its totals. */
  severalAgents: boolean;
  /** Some of what was counted has been sent, and with that the lock has ended: others may count it too. */
  isShared?: boolean;
}

/** An inventory as the device keeps it. */
interface KeptInventory {
  inventory?: Inventario;
  lines: readonly ValidacionInventario[];
  /** The shelf of which they tell; none for the whole inventory. */
  shelf?: Numeric;
  /** Nothing while it is counted with the server. */
  offline?: TakenAlong;
  /** Those whose pieces are counted, by the server or here: the lines don't name them. */
  seals: readonly string[];
}
const NO_INVENTORY: KeptInventory = { lines: [], seals: [] };

/** Names under which the device keeps them. */
const INFO = 'inventory_info';
const COUNTS = 'inventory_offline_data';

/**
 * The inventory that is being counted: the one set of lines that every page of it reads, and the counts that wait for
 * the server. The device has both, so that the app may end at any moment.
 */
@Injectable({ providedIn: 'root' })
export class CountedInventory {
  private readonly settings = inject(SettingsService);
  private readonly works = inject(KeptWork);

  private readonly kept = signal(NO_INVENTORY);
  readonly inventory = computed(() => this.kept().inventory);
  readonly lines = computed(() => this.kept().lines);
  readonly takenAlong = computed(() => this.kept().offline);

  private readonly counts = signal<readonly WaitingCount[]>([]);
  /** What the server lacks, one for each article. */
  readonly waiting = this.counts.asReadonly();
  /** It can be counted here without the server. */
  readonly isOffline = computed(() => !!this.takenAlong() || this.waiting().length > 0);

  private readonly places = computed(() => new Map(this.lines().map(({ articulo }, at) => [articulo, at])));
  /** Each change begins with what the one before it has come to. */
  private readonly inTurn = inTurn();
  private isKeepingSoon = false;

  /** Another one may be kept here, or none. */
  isOf(key: InventoryKey): boolean {
    const inventory = this.inventory();
    return !!inventory && isSameInventory(inventory, key);
  }

  /** The line is one of this inventory. */
  hasLine(line: ValidacionInventario): boolean {
    return this.isOf({ ...line, codigo: line.inventario });
  }

  lineOf(articulo: string): ValidacionInventario | undefined {
    return this.lines()[this.places().get(articulo) ?? -1];
  }

  /** Takes up what the device has. */
  read(): Promise<void> {
    return this.inTurn(async () => {
      const info = await this.works.read<Partial<KeptInventory>>(INFO);
      const counts = await this.works.read<unknown>(COUNTS);
      const { inventory, lines, shelf, offline, seals } = info ?? {};
      const waiting = listOf<WaitingCount>(counts).map(knownCount);
      this.kept.set({
        inventory: inventory?.codigo ? inventory : undefined, // an emptied one has no code
        lines: listOf(lines),
        shelf,
        offline: offline ?? (waiting.length ? this.takenEarlier() : undefined),
        seals: listOf(seals),
      });
      this.counts.set(waiting);
    });
  }

  /** An earlier version of the app didn't note how it took its lines along: it went by the setting. */
  private takenEarlier(): TakenAlong {
    return { at: 0, severalAgents: !!this.settings.value(SETTING.INVENTORY_OFFLINE_MULTIPLE_AGENTS) };
  }

  /** As the server has it now. A device without room for it counts with the server all the same. */
  show(inventory: Inventario, lines: readonly ValidacionInventario[], shelf?: Numeric): void {
    this.kept.set({ inventory, lines, shelf, seals: this.sealsOf(inventory) });
    this.keep();
  }

  /** To count it without the server. It fails where the device has no room for it. */
  takeAlong(
    inventory: Inventario,
    lines: readonly ValidacionInventario[],
    offline: TakenAlong,
  ): Promise<void> {
    return this.inTurn(async () => {
      const kept = { inventory, lines, offline, seals: this.sealsOf(inventory) };
      await this.write(kept);
      this.kept.set(kept);
    });
  }

  /**
   * The server has said how these lines stand. By then another inventory or shelf may be open, or this one is counted
   * without the server: its lines stand for themselves then.
   */
  renew(fresh: readonly ValidacionInventario[], shelf?: Numeric): void {
    if (this.isOffline() || String(shelf || 0) !== String(this.kept().shelf || 0)) return;
    const lines = [...this.lines()];
    for (const line of fresh) {
      if (!this.hasLine(line)) continue;
      const at = this.places().get(line.articulo);
      if (at === undefined) lines.push(line);
      else lines[at] = line;
    }
    this.kept.update((kept) => ({ ...kept, lines }));
    this.keepSoon();
  }

  /** Counts without the server. It is counted once the device has it, and the piece of a seal only once. */
  count(articulo: string, added: Added, seal?: string): Promise<void> {
    return this.inTurn(async () => {
      const before = this.lineOf(articulo);
      if (!before) throw new Error(`El artículo ${articulo} no está en el inventario de este dispositivo`);
      const { lines, seals } = this.kept();
      if (seal && seals.includes(seal)) return;
      const line = withAdded(before, added);
      const kept = {
        ...this.kept(),
        lines: lines.map((other) => (other === before ? line : other)),
        seals: seal ? [...seals, seal] : seals,
      };
      const earlier = this.counts().find((count) => count.articulo === articulo);
      const lacking = seal ? NOTHING_ADDED : added; // the server counts a sealed piece as it finds it
      const waiting = waitingCount(line, joined(lacking, earlier?.added ?? NOTHING_ADDED));
      await this.works.change((works) => ({
        [INFO]: kept,
        [COUNTS]: withCount(listOf(works[COUNTS]), waiting),
      }));
      this.kept.set(kept);
      this.counts.update((counts) => withCount(counts, waiting));
    });
  }

  /** The server has counted the piece of a seal: it is among the lines that are taken along later. */
  noteSeal(seal: string): void {
    this.kept.update((kept) => ({ ...kept, seals: [...kept.seals, seal] }));
    this.keepSoon();
  }

  /**
   * The server has these. What has been counted here since then waits on. `now` is how the server's lines stand, if others
   * may have counted them meanwhile: then it is counted on top of that.
   */
  uploaded(sent: readonly WaitingCount[], now: readonly ValidacionInventario[] = []): Promise<void> {
    const arrived = new Map(sent.map(({ articulo, added }) => [articulo, added]));
    return this.inTurn(async () => {
      const taken = this.takenAlong();
      const fresh = taken?.severalAgents ? [] : now; // several agents count from 0
      const lines = new Map([...this.lines(), ...fresh].map((line) => [line.articulo, line]));
      const left: WaitingCount[] = [];
      for (const { articulo, added } of this.counts()) {
        const line = lines.get(articulo)!;
        const has = arrived.get(articulo);
        const since = has ? remaining(added, has) : added;
        if (fresh.length && since) lines.set(articulo, withAdded(line, since));
        if (taken?.severalAgents && has) lines.set(articulo, withAdded(line, negative(has)));
        if (since) left.push(waitingCount(lines.get(articulo)!, since));
      }
      // With the last of them the server lets others count it too: whoever goes on without it fetches it anew.
      const offline = taken && left.length ? { ...taken, isShared: true } : undefined;
      if (offline && sent.length) offline.at = Date.now(); // whether these have arrived is never asked again
      const kept = { ...this.kept(), lines: [...lines.values()], offline };
      await this.works.change(() => ({ [INFO]: kept, [COUNTS]: left }));
      this.kept.set(kept);
      this.counts.set(left);
    });
  }

  /** For the person who doesn't want what was counted here. */
  discard(): Promise<void> {
    return this.inTurn(async () => {
      await this.works.change(() => ({ [INFO]: { inventory: {}, lines: {} }, [COUNTS]: [] }));
      this.kept.set(NO_INVENTORY);
      this.counts.set([]);
    });
  }

  /** These can be had from the server again: nobody waits for them to be written, nor minds when they can't be. */
  private keep(): void {
    this.inTurn(() => this.write(this.kept())).catch(() => undefined);
  }

  /** Leaves the counts as they are. */
  private write(kept: KeptInventory): Promise<void> {
    return this.works.change((works) => ({ [INFO]: kept, [COUNTS]: listOf(works[COUNTS]) }));
  }

  /** Writing thousands of lines takes a phone a while. */
  private keepSoon(): void {
    if (this.isKeepingSoon) return;
    this.isKeepingSoon = true;
    setTimeout(() => {
      this.isKeepingSoon = false;
      this.keep();
    }, UNHURRIED);
  }

  private sealsOf(inventory: Inventario): readonly string[] {
    return this.isOf(inventory) ? this.kept().seals : [];
  }
}

/** Milliseconds in which more lines may change. */
const UNHURRIED = 500;

/** The newest count of an article takes the place of the one before it. */
function withCount(counts: readonly WaitingCount[], count: WaitingCount): readonly WaitingCount[] {
  const isAgain = ({ articulo }: WaitingCount) => articulo === count.articulo;
  if (!counts.some(isAgain)) return [...counts, count];
  return counts.map((other) => (isAgain(other) ? count : other));
}
