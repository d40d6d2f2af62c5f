import { inject, Injectable, signal } from '@angular/core';

import { formatQuantity, formatWeight } from '../../../domain/formats';
import { inTurn } from '../../../domain/in-turn';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { isOutage } from '../../../services/api-error';
import { DONE, HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { Change, LATER, Recall, SendOnce } from '../../../services/send-once';
import { Texts } from '../../../services/texts';
import { nameOf, ValidacionInventario } from '../inventario';
import { InventariosService, linePath } from '../inventarios.service';
import {
  Added,
  joined,
  looseUnits,
  negative,
  NOTHING_ADDED,
  remaining,
  standing,
  unitsOf,
  withAdded,
} from './amounts';
import { additions, totals } from './count-records';
import { CountedInventory } from './counted-inventory';
import { InventoryUpload } from './upload';

/** What a label says that is counted with its lot. The server adds such a count; any other replaces the totals. */
export interface CountedLabel {
  lote: string;
  controlar_lotes: boolean | 'S';
}

export interface Count {
  line: ValidacionInventario;
  added: Added;
  /** The shelf that is counted; 0 for the whole inventory, nothing where that isn't known. */
  shelf?: Numeric;
  label?: CountedLabel;
}

interface SentCount extends Count {
  /** What earlier tries of the same count have brought to the server: more was typed after them. */
  earlier?: Added;
}

/**
 * Counts a line, on the server or, without one, on the device; each count once, whatever becomes of the answer. The
 * server's line is read right before: somebody else may be counting the same article.
 */
@Injectable({ providedIn: 'root' })
export class LineCounts implements Recall<SentCount> {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  private readonly upload = inject(InventoryUpload);
  private readonly inTurn = inTurn();
  /** Labels that were read offline, on their way to the server. */
  private records: Promise<unknown> = Promise.resolve();

  private readonly articles = signal<readonly string[]>([]);
  /** The articles that were counted here since the inventory was opened, the latest first. */
  readonly latest = this.articles.asReadonly();

  private readonly onTheirWay = signal(0);
  /** Labels that were read and that the server hasn't counted yet: on a slow line the next ones come sooner. */
  readonly reading = this.onTheirWay.asReadonly();

  /** By line and shelf, the last count that was typed and sent: until its answer comes nobody knows what became of it. */
  private readonly typed = new Map<string, string>();

  /** By line and shelf, the last count that was sent and not answered. */
  private readonly unanswered = new Map<string, { name: string; sent: SentCount }>();
  /** By name, whether the server turned out to have it when more of its line was counted. */
  private readonly arrived = new Map<string, boolean>();

  /** Seals whose pieces the server may have counted without an answer. */
  private readonly seals = new Map<string, Pick<Count, 'line' | 'shelf'>>();

  /** An inventory has been opened. */
  begin(): void {
    this.articles.set([]);
  }

  /** Counts what was typed. `opening` tells this time from an earlier one. False when the person thinks better of it. */
  async save(count: Count, opening: number, offline: boolean): Promise<boolean> {
    if (offline) {
      await this.counted.count(count.line.articulo, count.added);
      this.noteCounted(count.line);
      return true;
    }
    const place = placeOf(count);
    const name = `${place}/${opening}`;
    return this.send(count, name, async () => {
      const earlier = this.typed.get(place);
      this.typed.set(place, name);
      // Who counts a line anew goes by its figures: nobody has to say any more what became of the count before.
      if (earlier && earlier !== name) await this.forget(count, earlier);
    });
  }

  /** Counts a label that was read, one after the other. False when the person thinks better of it. */
  async scan(count: Count, offline: boolean): Promise<boolean> {
    if (offline) return this.inTurn(() => this.scanOffline(count));
    this.onTheirWay.update((labels) => labels + 1);
    try {
      return await this.inTurn(() => this.send(count, labelOf(count)));
    } finally {
      this.onTheirWay.update((labels) => labels - 1);
    }
  }

  /** Nothing that was read is on its way any more: going offline and back online, totals would miss it or have it twice. */
  async settled(): Promise<void> {
    await this.inTurn(() => this.records);
  }

  /**
   * Before its lines are taken along: a label or seal that wasn't answered is read again where nobody can tell any more
   * whether they have it.
   */
  async askForUnanswered(): Promise<void> {
    for (const { name, sent } of this.unanswered.values()) {
      const isOpen = sent.label && this.isShown(sent.line) && (await this.sendOnce.isOpen(KIND, name));
      const { isDone } = isOpen ? await this.outcome(sent, name) : {};
      if (isDone !== undefined) this.arrived.set(name, isDone);
    }
    for (const [seal, { line, shelf }] of this.seals) {
      if (!this.isShown(line)) continue;
      // The server counts its piece now, unless it has done so before.
      const piece = await this.inventarios.buscarPrecinto(line, seal, shelf).catch(() => undefined);
      if (piece) this.counted.noteSeal(seal);
      this.seals.delete(seal);
    }
  }

  /** A seal was read online, and nobody answered. */
  noteUnanswered(seal: string, line: ValidacionInventario, shelf?: Numeric): void {
    this.seals.set(seal, { line, shelf });
  }

  /** After the end of the app. */
  async recall(lost: SentCount): Promise<boolean> {
    const { isDone } = await this.outcome(lost);
    if (isDone === undefined) throw LATER;
    if (isDone) this.helper.displayToast(`${LINE_DONE}\n${this.describe(lost)}`, DONE);
    return isDone;
  }

  /** The device has it at once. The server is told all the same, for the lot: what is uploaded later is a total. */
  private async scanOffline(count: Count): Promise<boolean> {
    const { line, added } = count;
    const wasTakenAlong = await this.wasTakenAlong(count);
    if (!wasTakenAlong) await this.counted.count(line.articulo, added);
    this.noteCounted(line);
    if (wasTakenAlong || (await this.upload.isAdded())) return true; // it would count twice
    const record = this.record(count).catch(async (failure: unknown) => {
      if (isOutage(failure)) return;
      await this.counted.count(line.articulo, negative(added));
      const reason = this.texts.say(failure as Error);
      this.helper.displayToast(lotNotRecorded(`${reason}\n${this.describe(count)}`));
    });
    this.records = Promise.allSettled([this.records, record]);
    return true;
  }

  /** It is another try of a label that the server had before the lines were taken along. */
  private async wasTakenAlong(count: Count): Promise<boolean> {
    const name = labelOf(count);
    if (!(await this.sendOnce.isOpen(KIND, name))) return false;
    await this.forget(count, name);
    return !!this.arrived.get(name);
  }

  /** It has just been counted; by then another inventory may be open. */
  noteCounted(line: ValidacionInventario): void {
    const { articulo } = line;
    if (!this.isShown(line)) return;
    this.articles.update((latest) => [articulo, ...latest.filter((other) => other !== articulo)]);
  }

  private isShown(line: ValidacionInventario): boolean {
    return this.counted.isOf({ ...line, codigo: line.inventario });
  }

  /** `begins` is done once the server has told how the line stands. */
  private async send(count: Count, name: string, begins?: () => Promise<void>): Promise<boolean> {
    const line = await this.sendOnce.send(this.change(count, name, begins));
    if (!line) return false;
    this.counted.renew([line], count.shelf);
    this.noteCounted(line);
    return true;
  }

  private forget(count: Count, name: string): Promise<void> {
    return this.sendOnce.settle({ ...this.change(count, name), settle: () => Promise.resolve('undone') });
  }

  private change(
    count: Count,
    name: string,
    begins?: () => Promise<void>,
  ): Change<ValidacionInventario, SentCount> {
    const { line, shelf } = count;
    const place = placeOf(count);
    let earlier: Added | undefined;
    return {
      kind: KIND,
      name,
      what: this.describe(count),
      mark: async () => {
        const now = await this.inventarios.linea(line, shelf);
        this.lookBack(place, name, now);
        await begins?.();
        const added = (earlier ? remaining(count.added, earlier) : count.added) ?? NOTHING_ADDED;
        return { ...count, line: now, added, earlier };
      },
      send: async (sent) => {
        this.arrived.delete(name);
        this.unanswered.set(place, { name, sent });
        await this.record(sent);
        this.unanswered.delete(place);
        return withAdded(sent.line, sent.added);
      },
      settle: async (lost) => {
        const { now, isDone } = await this.outcome(lost, name);
        if (isDone === undefined) return 'stop';
        earlier = isDone ? joined(lost.added, lost.earlier ?? NOTHING_ADDED) : lost.earlier;
        return earlier && !remaining(count.added, earlier) ? { reply: now } : 'nothing';
      },
    };
  }

  private record({ line, added, shelf, label }: Count): Promise<void> {
    if (!label) return this.inventarios.guardarLinea(line, totals(line, added, shelf));
    const body = { ...additions(line, added), ...label, codigo_estanteria: shelf };
    return this.inventarios.sumarALinea(line, body);
  }

  /** Once another piece of the same article has been counted nobody could tell any more what became of the last one. */
  private lookBack(place: string, name: string, now: ValidacionInventario): void {
    const last = this.unanswered.get(place);
    if (!last || last.name === name) return;
    const stands = standing(now, last.sent.line, last.sent.added);
    if (stands !== 'unclear') this.arrived.set(last.name, stands === 'done');
  }

  /**
   * Whether the server has it. Only the person can tell when the article was counted elsewhere since; without an answer
   * nobody knows.
   */
  private async outcome(
    lost: SentCount,
    name = '',
  ): Promise<{ now: ValidacionInventario; isDone: boolean | undefined }> {
    const now = await this.inventarios.linea(lost.line, lost.shelf);
    const known = this.arrived.get(name);
    if (known !== undefined) return { now, isDone: known };
    const stands = standing(now, lost.line, lost.added);
    if (stands !== 'unclear') return { now, isDone: stands === 'done' };
    const words = { what: this.describe(lost), units: this.amounts(0, unitsOf(now), numberOrZero(now.kgs)) };
    return { now, isDone: await this.overlays.decide({ message: ['A:IS_COUNT_INCLUDED', words] }) };
  }

  /** For people. */
  describe({ line, added }: Count): string {
    return `${nameOf(line)}: ${this.amounts(added.cajas, looseUnits(line, added), added.peso)}`;
  }

  private amounts(boxes: number, units: number, kgs: number): string {
    const said = [
      boxes && `${formatQuantity(boxes)} ${this.texts.get('BOXES')}`,
      units && `${formatQuantity(units)} ${this.texts.get('UNITS')}`,
      kgs && formatWeight(kgs),
    ];
    return said.filter(Boolean).join(', ') || '0';
  }
}

const KIND = 'count';
/** A line is counted on each shelf for itself. */
const placeOf = ({ line, shelf }: Count): string => `${linePath(line)}/${shelf ?? 0}`;
/** The same label read again after a failure is another try of it. */
const labelOf = (count: Count): string =>
  [placeOf(count), count.label?.lote, count.added.unidades, count.added.peso].join('/');
/** What people read when the server doesn't take a label. */
export const lotNotRecorded = (reason: string): string =>
  `Error al grabar el lote de la etiqueta leída: \n${reason}`;
export const LINE_DONE = 'Linea procesada correctamente';
