import { computed, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { PageLoad } from '../../../components/lists/load-again';
import { KeptWork } from '../../../services/kept/kept-work';
import { RecordLock } from '../../../services/kept/record-lock';
import { SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { CountedInventory } from '../counts/counted-inventory';
import { Inventario, TemplateInventoryLine } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { inventoryOf } from '../inventory-address';
import { isSavedInventory, SavedInventory, TemplateCounts, templateKey } from './template-counts';
import { countedUnits } from './template-lines';
import { TEMPLATE, TemplateSaves } from './template-saves';
import { keptCounts, notLocked } from './words';

/** An inventory that is counted by template, for which this device alone holds it. */
@Injectable()
export class TemplateWork {
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly normalCounts = inject(CountedInventory);
  private readonly overlays = inject(Overlays);
  private readonly saves = inject(TemplateSaves);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  private readonly works = inject(KeptWork);

  readonly address = inventoryOf(inject(ActivatedRoute).snapshot);
  private readonly name = templateKey(this.address);
  readonly pageLoad = new PageLoad();

  private readonly template = signal<readonly TemplateInventoryLine[]>([]);
  /** As the server gave them, in its order. */
  readonly lines = this.template.asReadonly();
  private readonly open = signal<TemplateCounts | undefined>(undefined);
  /** Nothing until it can be counted. */
  readonly counts = this.open.asReadonly();
  readonly title = computed(() => {
    const { nombre = '' } = this.inventory() ?? {};
    return `${this.texts.get('INVENTORY')}: ${nombre} (${this.address.codigo})`;
  });

  private readonly inventory = signal<Inventario | undefined>(undefined);
  private readonly isLocked = signal(false);
  readonly holdsLock = this.isLocked.asReadonly();
  private lock?: RecordLock;
  /** Somebody has gone on to another page. */
  isLeft = false;
  /** The line that was counted for the first time last. */
  private begun?: { line: TemplateInventoryLine; at: number };
  private isSending = false;
  /** Nothing is to be sent any more, or not now. */
  private isOver = false;

  /** False when it isn't counted now. */
  async begin(): Promise<boolean> {
    this.isLeft = this.isOver = false;
    await this.sendOnce.recall(TEMPLATE, this.name); // people learn what became of an earlier try
    if (await this.hasNormalCounts()) {
      this.helper.displayToast('E:COUNTS_TO_SEND_FIRST');
      return false;
    }
    const { inventario, lineas } = await this.pageLoad.run('A:GETTING_INVENTORY_ARTICLES', () =>
      this.inventarios.abrirPlantilla(this.address),
    );
    const kept = await this.works.read(this.name);
    const articles = isSavedInventory(kept) ? Object.keys(kept.lines).length : 0;
    if (this.isLeft) return false;
    this.inventory.set(inventario);
    this.template.set(lineas);
    await this.takeLock(inventario, articles > 0);
    if (this.isLeft) return false;

    const offered = articles
      ? await this.works.offer<SavedInventory>(this.name, keptCounts(articles))
      : { work: undefined };
    if (!offered || this.isLeft) return false;
    const { header = inventario, lines } = offered.work ?? {};
    this.open.set(new TemplateCounts(this.works, this.name, header, lines));
    if (articles && !lines) await this.followLock();
    // Its lines are old from now on: whoever went on with them would send that in place of what is counted here.
    if (this.isTakenAlong()) await this.normalCounts.discard().catch(() => undefined);
    return true;
  }

  /** The line as it has been counted here. */
  counted(line: TemplateInventoryLine): TemplateInventoryLine {
    return this.counts()?.lines()[line.cod] ?? line;
  }

  /** Also an amount that stays as it was: one sees then that it has been counted. */
  async count(line: TemplateInventoryLine, amount: Partial<TemplateInventoryLine>): Promise<void> {
    const counts = this.counts();
    if (!counts) return;
    if (!counts.lines()[line.cod]) this.begun = { line, at: performance.now() };
    void this.lock?.keep(); // as long as the counts are here
    await counts.count({ ...this.counted(line), ...amount });
  }

  /** The digits of a code went through the field with the cursor: they are no count of its line. */
  async takeBack(line: TemplateInventoryLine, since: number): Promise<void> {
    if (this.begun?.line !== line || this.begun.at < since) return;
    await this.counts()?.drop(countedUnits([line]));
    await this.followLock();
  }

  /** There is something to send: counts, or the end of the lock. */
  hasWork(): boolean {
    const counts = this.counts();
    return !!counts && !this.isOver && (this.isLocked() || !counts.isEmpty());
  }

  isBeingSent(): boolean {
    return this.isSending;
  }

  /** False when the person stays. Who can't save it may leave all the same. */
  async save(): Promise<boolean> {
    const counts = this.counts();
    if (!counts || !this.hasWork()) return true;
    this.isSending = true;
    try {
      const isSaved = await this.overlays.loading('A:SAVING_AND_UNLOCKING_INVENTORY', () =>
        this.saves.send(this.address, counts),
      );
      if (isSaved) {
        void this.lock?.forget();
        this.helper.displayToast('INVENTORY_SAVED', DONE);
      }
      return this.end();
    } catch (failure) {
      this.helper.playBeep();
      if (counts.isEmpty()) {
        this.helper.displayToast(failure as Error);
        return this.end();
      }
      const error = this.texts.say(failure as Error);
      const loses = counts.isLacking();
      const message = [loses ? 'A:COUNTS_GET_LOST' : 'A:COUNTS_STAY_HERE', { error }] as const;
      return (await this.overlays.confirm({ message, yes: 'EXIT', no: 'STAY', loses })) && this.end();
    } finally {
      this.isSending = false;
    }
  }

  /** Nobody else has to wait for an inventory of which nothing is kept here. */
  async leave(): Promise<void> {
    this.isLeft = true;
    if (this.counts()?.isLacking()) await this.followLock();
    await this.lock?.release();
  }

  private end(): true {
    this.isOver = true;
    return true;
  }

  private async hasNormalCounts(): Promise<boolean> {
    await this.normalCounts.read();
    return this.isTakenAlong() && this.normalCounts.waiting().length > 0;
  }

  /** To be counted without the server. */
  private isTakenAlong(): boolean {
    return this.normalCounts.isOf(this.address) && this.normalCounts.isOffline();
  }

  /** It goes with the person again while nothing is kept here. */
  private async followLock(): Promise<void> {
    if (this.isLocked() && this.counts()?.kept() === 0) await this.lock?.hold(() => Promise.resolve());
  }

  /**
   * Who is refused counts all the same: the server says in the end what it takes. While counts are kept here the lock
   * stays; else it goes with the person.
   */
  private async takeLock(inventario: Inventario, stays: boolean): Promise<void> {
    const ask = async () => {
      if (!this.inventarios.isHeldAlone(inventario)) await this.inventarios.bloquear(inventario, 'template');
    };
    const lock = (this.lock = this.inventarios.bloqueo(inventario));
    try {
      await this.overlays.loading('LOCKING_INVENTORY', () => (stays ? ask() : lock.hold(ask)));
      this.isLocked.set(true);
    } catch (failure) {
      this.isLocked.set(false);
      this.helper.playBeep();
      this.helper.displayToast(notLocked(this.texts.say(failure as Error)));
    }
  }
}
