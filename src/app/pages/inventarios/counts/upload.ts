import { inject, Injectable } from '@angular/core';

import { sum } from '../../../domain/rounding';
import { Change, SendOnce } from '../../../services/kept/send-once';
import { Overlays } from '../../../services/screen/overlays';
import { Inventario, ValidacionInventario } from '../inventario';
import { InventariosService, inventoryPath } from '../inventarios.service';
import { unitsOf } from './amounts';
import { uploadLine, WaitingCount, waitingFigures } from './count-records';
import { CountedInventory } from './counted-inventory';

/** What has been sent, for whoever has to find out whether it arrived. */
interface SentCounts {
  counts: readonly WaitingCount[];
  /** What the server had of each article; only where it adds the counts to that. */
  before?: Record<string, Figures>;
}

/** What the server has, and how its lines stand where that was a while ago. */
interface Arrived {
  counts: readonly WaitingCount[];
  now?: ValidacionInventario[];
}

/**
 * Brings what was counted offline to the server, once. With one agent it replaces the server's totals; those of several
 * agents are added up, so that the same counts must never go twice.
 */
@Injectable({ providedIn: 'root' })
export class InventoryUpload {
  private readonly counted = inject(CountedInventory);
  private readonly inventarios = inject(InventariosService);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);

  /** Without any counts it ends the lock alone. False when the person would rather not send them again. */
  async send(inventory: Inventario): Promise<boolean> {
    do {
      const sent = await this.sendOnce.send(this.change(inventory), ({ counts, now }) =>
        this.counted.uploaded(counts, now),
      );
      if (!sent) return false;
    } while (this.counted.waiting().length); // counted after an earlier try that has arrived
    return true;
  }

  /**
   * What is counted now will be added to what the server has then: several agents count, or nobody knows whether an earlier
   * upload has arrived.
   */
  async isAdded(): Promise<boolean> {
    const inventory = this.counted.inventory();
    const { severalAgents, isShared } = this.counted.takenAlong() ?? {};
    if (severalAgents || isShared) return true;
    return !!inventory && this.sendOnce.isOpen(KIND, this.nameOf(inventory));
  }

  /** What was sent of an earlier time says nothing about this one. */
  private nameOf(inventory: Inventario): string {
    return `${inventoryPath(inventory)}/${this.counted.takenAlong()?.at ?? ''}`;
  }

  private change(inventory: Inventario): Change<Arrived, SentCounts> {
    const taken = this.counted.takenAlong();
    const severalAgents = taken?.severalAgents ?? this.inventarios.severalAgents;
    let isSent = false;
    return {
      kind: KIND,
      name: this.nameOf(inventory),
      mark: async () => {
        const isAlone = !severalAgents && !taken?.isShared;
        if (isAlone || !this.counted.waiting().length) return { counts: this.counted.waiting() };
        const { lineas } = await this.inventarios.abrir(inventory);
        // A device that can't write this couldn't note either that they have arrived, and would send them again.
        await this.counted.uploaded([], lineas);
        return { counts: this.counted.waiting(), before: severalAgents ? figuresOf(lineas) : undefined };
      },
      send: async ({ counts }) => {
        isSent = true;
        await this.inventarios.subir(inventory, counts.map(uploadLine), severalAgents);
        return { counts };
      },
      settle: async (lost) => {
        if (severalAgents && !lost.counts.length) return 'nothing';
        const { inventario, lineas } = await this.inventarios.abrir(inventory);
        // What arrives ends that lock.
        if (this.inventarios.isHeldAlone(inventario) && !lost.before) return 'nothing';
        const arrived = { reply: { ...lost, now: lineas } };
        if (hasArrived(lost, figuresOf(lineas))) return arrived;
        if (isSent) throw new Error('Nobody knows yet'); // people hear why it failed, and are asked at the next try
        if (await this.overlays.confirm({ message: 'A:UPLOAD_AGAIN', no: 'NO' })) return 'nothing';
        const isThere = { message: 'A:UPLOAD_HAS_ARRIVED', no: 'NO', loses: true } as const;
        return (await this.overlays.confirm(isThere)) ? arrived : 'stop';
      },
    };
  }
}

const KIND = 'inventory';

/** What is counted of an article: units and kilograms. */
type Figures = readonly [units: number, kgs: number];
const NONE: Figures = [0, 0];

/** All of them arrive at once, or none. Others may have counted some of the articles since, but hardly most of them. */
function hasArrived({ counts, before }: SentCounts, now: Record<string, Figures>): boolean {
  // Nobody can tell by an article to which nothing was added.
  const telling = before ? counts.filter((count) => !isSame(waitingFigures(count), NONE)) : counts;
  const had = ({ articulo }: WaitingCount) => before?.[articulo] ?? NONE;
  const has = ({ articulo }: WaitingCount) => now[articulo] ?? NONE;
  if (before && telling.some((count) => isSame(has(count), had(count)))) return false;
  const others = telling.filter((count) => !isSame(has(count), both(had(count), waitingFigures(count))));
  return !others.length || others.length * 2 < telling.length;
}

const both = (one: Figures, other: Figures): Figures => [sum([one[0], other[0]]), sum([one[1], other[1]])];
const isSame = (one: Figures, other: Figures) => one.every((figure, at) => figure === other[at]);

const figuresOf = (lines: readonly ValidacionInventario[]): Record<string, Figures> =>
  Object.fromEntries(lines.map((line) => [line.articulo, [unitsOf(line), sum([line.kgs])]]));
