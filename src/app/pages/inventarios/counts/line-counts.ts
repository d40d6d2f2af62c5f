import { inject, Injectable, signal } from '@angular/core';

import { formatQuantity, formatWeight } from '../../../domain/formats';
import { inTurn } from '../../../domain/in-turn';
import { segment } from '../../../domain/path';
import { Numeric } from '../../../models/numeric';
import { isOutage } from '../../../services/api-error';
import { DONE, HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { Change, Recall, SendOnce } from '../../../services/send-once';
import { Texts } from '../../../services/texts';
import { nameOf, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { Added, counted, looseUnits, NOTHING_ADDED, remaining, standing } from './amounts';
import { additions, totals } from './count-records';
import { CountedInventory } from './counted-inventory';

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

/**
 * Counts a line, on the server or, without one, on the device; each count once, whatever becomes of the answer. The
 * server's line is read right before: somebody else may be counting the same article.
 */
@Injectable({ providedIn: 'root' })
export class LineCounts implements Recall<Count> {
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly inventory = inject(CountedInventory);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  private readonly inTurn = inTurn();

  private readonly counted = signal<readonly string[]>([]);
  /** The articles that were counted here since the inventory was opened, the latest first. */
  readonly latest = this.counted.asReadonly();

  /** An inventory has been opened. */
  begin(): void {
    this.counted.set([]);
  }

  /** Counts what was typed. `opening` tells this time from an earlier one. False when the person thinks better of it. */
  async save(count: Count, opening: string | number, offline: boolean): Promise<boolean> {
    const { articulo } = count.line;
    if (offline) await this.inventory.count(articulo, count.added, count.shelf);
    else {
      const line = await this.sendOnce.send(this.change(count, `${articulo}/${opening}`));
      if (!line) return false;
      this.inventory.renew([line]);
    }
    this.tellOf(articulo);
    return true;
  }

  /** Counts a label that was read, one after the other. False when the person thinks better of it. */
  scan(count: Count, offline: boolean): Promise<boolean> {
    const { line, added, label } = count;
    // The same label read again after a failure is another try of it.
    const reading = `${line.articulo}/${label?.lote}/${added.unidades}/${added.peso}`;
    return this.inTurn(() => (offline ? this.scanOffline(count) : this.save(count, reading, false)));
  }

  /** After the end of the app. */
  async recall(lost: Count): Promise<boolean> {
    const isDone = (await this.outcome(lost)).isDone;
    if (isDone) this.helper.displayToast(`${LINE_DONE}\n${this.describe(lost)}`, DONE);
    return isDone;
  }

  /** The device has it at once. The server is told all the same, for the lot: what is uploaded later is a total. */
  private async scanOffline(count: Count): Promise<boolean> {
    const { line, added, shelf } = count;
    await this.inventory.count(line.articulo, added, shelf);
    this.tellOf(line.articulo);
    if (this.inventarios.severalAgents) return true; // it would be added up with what is uploaded
    void this.send(count).catch(async (failure: unknown) => {
      if (isOutage(failure)) return;
      const back = remaining(NOTHING_ADDED, added);
      if (back) await this.inventory.count(line.articulo, back, shelf);
      this.helper.displayToast(lotNotRecorded(this.texts.say(failure as Error)));
    });
    return true;
  }

  private tellOf(articulo: string): void {
    this.counted.update((latest) => [articulo, ...latest.filter((other) => other !== articulo)]);
  }

  private change(count: Count, name: string): Change<ValidacionInventario, Count> {
    const { line, shelf } = count;
    let { added } = count;
    return {
      kind: KIND,
      name: this.nameOf(line, name),
      what: this.describe(count),
      mark: async () => ({ ...count, added, line: await this.inventarios.linea(line, shelf) }),
      send: async (sent) => {
        await this.send(sent);
        return counted(sent.line, sent.added);
      },
      settle: async (lost) => {
        const { now, isDone } = await this.outcome(lost);
        if (!isDone) return 'nothing';
        const rest = remaining(added, lost.added); // something else may have been typed since
        if (!rest) return { reply: now };
        added = rest;
        return 'nothing';
      },
    };
  }

  private send({ line, added, shelf, label }: Count): Promise<void> {
    if (!label) return this.inventarios.guardarLinea(line, totals(line, added, shelf));
    const body = { ...additions(line, added), ...label, codigo_estanteria: shelf };
    return this.inventarios.sumarALinea(line, body);
  }

  /** Whether the server has it. Only the person can tell when somebody else has counted the article since. */
  private async outcome(lost: Count): Promise<{ now: ValidacionInventario; isDone: boolean }> {
    const now = await this.inventarios.linea(lost.line, lost.shelf);
    const stands = standing(now, lost.line, lost.added);
    const words = { what: this.describe(lost), units: formatQuantity(now.unidades) };
    const message = ['A:IS_COUNT_INCLUDED', words] as const;
    const isDone = stands === 'done' || (stands === 'unclear' && (await this.overlays.confirm({ message })));
    return { now, isDone };
  }

  private describe({ line, added }: Count): string {
    const boxes = added.cajas && `${formatQuantity(added.cajas)} ${this.texts.get('BOXES')}`;
    const units = looseUnits(line, added);
    const loose = units && `${formatQuantity(units)} ${this.texts.get('UNITS')}`;
    const weight = added.peso && formatWeight(added.peso);
    return `${nameOf(line)}: ${[boxes, loose, weight].filter(Boolean).join(', ') || '0'}`;
  }

  private nameOf({ empresa, restaurante, almacen, inventario }: ValidacionInventario, name: string): string {
    return [empresa, restaurante, almacen, inventario].map(segment).join('/') + `/${name}`;
  }
}

const KIND = 'count';
/** What people read when the server doesn't take a label. */
export const lotNotRecorded = (reason: string): string =>
  `Error al grabar el lote de la etiqueta leída: \n${reason}`;
export const LINE_DONE = 'Linea procesada correctamente';
