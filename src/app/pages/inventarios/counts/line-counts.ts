import { inject, Injectable, signal } from '@angular/core';

import { inTurn } from '../../../domain/in-turn';
import { Numeric } from '../../../models/numeric';
import { HelperService } from '../../../services/screen/helper.service';
import { isOutage } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { negative } from './amounts';
import { CountedInventory } from './counted-inventory';
import { Count, OnlineCounts } from './online-counts';
import { InventoryUpload } from './upload';

/** Counts a line, on the server or, without one, on the device: what was typed, and labels as they are read. */
@Injectable({ providedIn: 'root' })
export class LineCounts {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly online = inject(OnlineCounts);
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
    return this.show(await this.online.sendTyped(count, opening), count.shelf);
  }

  /** Counts a label that was read, one after the other. False when the person thinks better of it. */
  async scan(count: Count, offline: boolean): Promise<boolean> {
    if (offline) return this.inTurn(() => this.scanOffline(count));
    this.onTheirWay.update((labels) => labels + 1);
    const begins = this.online.announce(count);
    try {
      return await this.inTurn(async () =>
        this.show(await this.online.sendLabel(count, begins), count.shelf),
      );
    } finally {
      void begins(); // it may never have begun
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
    await this.online.lookBackAtLabels();
    for (const [seal, { line, shelf }] of this.seals) {
      if (!this.counted.hasLine(line)) continue;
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

  /** The device has it at once. The server is told all the same, for the lot: what is uploaded later is a total. */
  private async scanOffline(count: Count): Promise<boolean> {
    const { line, added } = count;
    const wasTakenAlong = await this.online.wasTakenAlong(count);
    if (!wasTakenAlong) await this.counted.count(line.articulo, added);
    this.noteCounted(line);
    if (wasTakenAlong || (await this.upload.isAdded())) return true; // it would count twice
    const record = this.online.record(count).catch(async (failure: unknown) => {
      if (isOutage(failure)) return;
      await this.counted.count(line.articulo, negative(added));
      const reason = this.texts.say(failure as Error);
      this.helper.displayToast(lotNotRecorded(`${reason}\n${this.online.describe(count)}`));
    });
    this.records = Promise.allSettled([this.records, record]);
    return true;
  }

  /** It has just been counted; by then another inventory may be open. */
  noteCounted(line: ValidacionInventario): void {
    const { articulo } = line;
    if (!this.counted.hasLine(line)) return;
    this.articles.update((latest) => [articulo, ...latest.filter((other) => other !== articulo)]);
  }

  /** How the server's line stands now; nothing when the person thinks better of it. */
  private show(line: ValidacionInventario | undefined, shelf: Numeric): boolean {
    if (!line) return false;
    this.counted.renew([line], shelf);
    this.noteCounted(line);
    return true;
  }
}

/** What people read when the server doesn't take a label. */
export const lotNotRecorded = (reason: string): string =>
  `Error al grabar el lote de la etiqueta leída: \n${reason}`;
