import { inject, Injectable } from '@angular/core';

import { formatQuantity, formatWeight } from '../../../domain/formats';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { Change, LATER, Recall, SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { nameOf, ValidacionInventario } from '../inventario';
import { InventariosService, linePath } from '../inventarios.service';
import { Added, joined, looseUnits, NOTHING_ADDED, remaining, standing, unitsOf, withAdded } from './amounts';
import { additions, totals } from './count-records';
import { CountedInventory } from './counted-inventory';

/** What a label says that is counted with its lot. The server adds such a count; any other replaces the totals. */
interface CountedLabel {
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
 * Counts a line on the server, each count once, whatever becomes of the answer. The server's line is read right before:
 * somebody else may be counting the same article.
 */
@Injectable({ providedIn: 'root' })
export class OnlineCounts implements Recall<SentCount | undefined> {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** By line and shelf, the last count that was typed and sent: until its answer comes nobody knows what became of it. */
  private readonly typed = new Map<string, string>();

  /** By line and shelf, the last count that was sent and not answered. */
  private readonly unanswered = new Map<string, { name: string; sent: SentCount }>();
  /** By name, whether the server turned out to have it when more of its line was counted. */
  private readonly arrived = new Map<string, boolean>();

  /** Sends what was typed, and gives the line as it stands then. `opening` tells this time from an earlier one. */
  sendTyped(count: Count, opening: number): Promise<ValidacionInventario | undefined> {
    const place = placeOf(count);
    const name = `${place}/${opening}`;
    const begins = async () => {
      const earlier = this.typed.get(place);
      this.typed.set(place, name);
      // Who counts a line anew goes by its figures: nobody has to say any more what became of the count before.
      if (earlier && earlier !== name) await this.forget(count, earlier);
    };
    return this.sendOnce.send(this.change(count, name, begins));
  }

  /** For a label that waits for its turn. What it gives goes to {@link sendLabel}. */
  announce(count: Count): () => Promise<void> {
    return this.sendOnce.announce(KIND, this.describe(count));
  }

  sendLabel(count: Count, begins: () => Promise<void>): Promise<ValidacionInventario | undefined> {
    return this.sendOnce.send(this.change(count, labelOf(count), begins));
  }

  /** Once the lines have been taken along nobody could tell any more what became of a label that wasn't answered. */
  async lookBackAtLabels(): Promise<void> {
    for (const { name, sent } of this.unanswered.values()) {
      const isOpen =
        sent.label && this.counted.hasLine(sent.line) && (await this.sendOnce.isOpen(KIND, name));
      const { isDone } = isOpen ? await this.outcome(sent, name) : {};
      if (isDone !== undefined) this.arrived.set(name, isDone);
    }
  }

  /** It is another try of a label that the server had before the lines were taken along. */
  async wasTakenAlong(count: Count): Promise<boolean> {
    const name = labelOf(count);
    if (!(await this.sendOnce.isOpen(KIND, name))) return false;
    await this.forget(count, name);
    return !!this.arrived.get(name);
  }

  /** After the end of the app. */
  async recall(lost: SentCount | undefined): Promise<boolean> {
    if (!lost) return false; // its turn hadn't come
    const { isDone } = await this.outcome(lost);
    if (isDone === undefined) throw LATER;
    if (isDone) this.helper.displayToast(`${LINE_DONE}\n${this.describe(lost)}`, DONE);
    return isDone;
  }

  /** Without a look at what the server has. */
  record({ line, added, shelf, label }: Count): Promise<void> {
    if (!label) return this.inventarios.guardarLinea(line, totals(line, added, shelf));
    const body = { ...additions(line, added), ...label, codigo_estanteria: shelf };
    return this.inventarios.sumarALinea(line, body);
  }

  private forget(count: Count, name: string): Promise<void> {
    return this.sendOnce.settle({ ...this.change(count, name), settle: () => Promise.resolve('undone') });
  }

  /** `begins` is done once the server has told how the line stands. */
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
export const LINE_DONE = 'Linea procesada correctamente';
