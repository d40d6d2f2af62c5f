import { inject, Injectable, signal } from '@angular/core';

import { SETTING } from '../../../models/settings';
import { RecordLock } from '../../../services/kept/record-lock';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { CountedInventory } from '../counts/counted-inventory';
import { LineCounts } from '../counts/line-counts';
import { InventoryUpload } from '../counts/upload';
import { CodigosEan, Estanteria, Inventario, InventoryKey } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { InventoryAddress } from '../inventory-address';
import {
  GOES_OFFLINE,
  NO_ARTICLES,
  notSent,
  otherInventoryKept,
  refusedLock,
  SEVERAL_AGENTS,
  tooManyArticles,
} from './words';

/** Articles of an inventory that a device takes along, unless it is set to another number. */
const MOST_ARTICLES = 1500;

/**
 * How an inventory is being counted: with the server, which keeps other devices from it meanwhile, or without, until the
 * person wants to send what was counted. Only a tap of theirs goes from one to the other.
 */
@Injectable()
export class Counting {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly lineCounts = inject(LineCounts);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly upload = inject(InventoryUpload);

  private readonly isOffline = signal(false);
  readonly offline = this.isOffline.asReadonly();
  /** The articles of each barcode; nothing while only the device is asked. */
  private readonly codes = signal<CodigosEan | undefined>(undefined);
  readonly codigosEan = this.codes.asReadonly();

  /** The one that is counted; none for the whole inventory. */
  shelf?: Estanteria;
  private lock?: RecordLock;
  /** What is answered from now on is for nobody: another inventory may be open by then. */
  isLeft = false;

  /** False when it can't be counted now: another one waits here to be sent. */
  async begin(address: InventoryAddress): Promise<boolean> {
    this.isLeft = false;
    this.shelf = address.shelf;
    await this.counted.read();
    const isKept = this.counted.isOf(address);
    // The way back from its article list; or another one, that somebody goes down to count.
    const stays = this.counted.isOffline() && (this.offline() || !isKept);
    if (this.counted.waiting().length || stays) {
      this.isOffline.set(true);
      if (!isKept) await this.offerToDiscard(address);
      return isKept;
    }
    try {
      await this.load(address);
    } catch (failure) {
      if (!isKept || !this.counted.isOffline() || !isOutage(failure)) throw failure;
      this.isOffline.set(true); // it was taken along, and nothing has been counted yet
    }
    return true;
  }

  /** Takes it along to where there is no network. */
  async goOffline(): Promise<void> {
    const inventory = this.counted.inventory();
    if (!inventory) return;
    if (inventory.controlar_trazabilidad === 'S')
      return this.helper.displayToast('E:OFFLINE_WITH_TRACEABILITY');
    if (this.inventarios.severalAgents) {
      const question = { message: `${GOES_OFFLINE}${SEVERAL_AGENTS}`, yes: 'ACCEPT' } as const;
      if (!(await this.overlays.confirm(question))) return;
    }
    const locked = await this.lockFor(inventory, 'offline');
    if (!locked) return;
    try {
      await this.overlays.loading('FETCH_DATA_FROM_API', () => this.takeAlong(locked));
    } catch (failure) {
      // It is still being counted online, and the others may do so too.
      this.lock?.hold(() => this.inventarios.bloquear(inventory, 'online')).catch(() => undefined);
      throw failure;
    }
    this.isOffline.set(true);
  }

  private async takeAlong(inventory: Inventario): Promise<void> {
    const { severalAgents } = this.inventarios;
    await this.lineCounts.askForUnanswered();
    const lines = await this.inventarios.lineas(inventory);
    if (!lines.length) throw new Error(NO_ARTICLES);
    const most = this.mostArticles();
    if (lines.length > most) throw new Error(tooManyArticles(most, lines.length));
    await this.lock?.forget(); // it stays until the counts are sent, also should the app end before that
    await this.counted.takeAlong(inventory, lines, { at: Date.now(), severalAgents });
  }

  /** Sends what was counted, and goes on with the server. */
  async goOnline(address: InventoryAddress): Promise<void> {
    const inventory = this.counted.inventory();
    if (!inventory) return;
    const hasCounts = this.counted.waiting().length > 0;
    try {
      const send = async () => {
        await this.lineCounts.settled();
        return this.upload.send(inventory);
      };
      if (!(await this.overlays.loading('SENDING_TO_API', send))) return;
    } catch (failure) {
      this.helper.playBeep();
      return this.overlays.tell(notSent(this.texts.say(failure as Error)), 'CLOSE');
    }
    this.isOffline.set(false);
    if (hasCounts) this.helper.displayToast('INVENTORY_SAVED', DONE);
    await this.holdLock(inventory);
    await this.read(address);
  }

  /** The lock goes with the person, unless counts wait here. */
  async leave(): Promise<void> {
    this.isLeft = true;
    if (this.offline()) return;
    await this.lineCounts.settled(); // whoever took it along now would miss what is on its way
    if (!this.isLeft) return;
    const { lock } = this;
    this.lock = undefined;
    const released = await lock?.release();
    if (released && !released.failure)
      this.helper.displayToast('Inventario desbloqueado', { color: 'secondary', duration: 2500 });
  }

  private async load(address: InventoryAddress): Promise<void> {
    const inventory = await this.read(address);
    if (!inventory) return;
    this.isOffline.set(false);
    const locked = await this.lockFor(inventory, 'online');
    if (locked && !this.isLeft) this.counted.show(locked, this.counted.lines(), address.shelf?.codigo);
  }

  /** Nothing for who has left meanwhile. */
  private async read(address: InventoryAddress): Promise<Inventario | undefined> {
    const reply = await this.overlays.loading('A:GETTING_INVENTORY_ARTICLES', () =>
      this.inventarios.abrir(address),
    );
    if (this.isLeft) return undefined;
    this.codes.set(reply.codigos_ean);
    this.counted.show(reply.inventario, reply.lineas, address.shelf?.codigo);
    return reply.inventario;
  }

  /** Who is refused goes on as before: nothing else changes. */
  private async lockFor(inventory: Inventario, kind: 'online' | 'offline'): Promise<Inventario | undefined> {
    try {
      const reply = await this.overlays.loading('LOCKING_INVENTORY', async () => {
        await this.lineCounts.settled(); // the lines that are taken along have them then
        this.lock ??= this.inventarios.bloqueo(inventory);
        const ask = () => this.inventarios.bloquear(inventory, kind);
        // One that is refused to count offline is still being counted online.
        return kind === 'online' ? this.lock.hold(ask) : ask();
      });
      if (kind === 'offline') await this.holdLock(inventory);
      return { ...inventory, cargado_en_mip: reply?.cargado_en_mip ?? inventory.cargado_en_mip };
    } catch (failure) {
      this.helper.displayToast(refusedLock(this.texts.say(failure as Error)));
      return undefined;
    }
  }

  /** The server holds it for this device already. */
  private async holdLock(inventory: Inventario): Promise<void> {
    this.lock ??= this.inventarios.bloqueo(inventory);
    await this.lock.hold(
      () => Promise.resolve(),
      () => this.inventarios.bloquear(inventory, 'online'),
    );
  }

  private async offerToDiscard(wanted: InventoryKey): Promise<void> {
    const kept = this.counted.inventory();
    const message = otherInventoryKept(kept, wanted);
    const question = {
      message,
      yes: 'Borrar datos inventario offline',
      no: 'NO Borrar',
      loses: true,
    } as const;
    if (!(await this.overlays.confirm(question))) return;
    await this.counted.discard();
    this.isOffline.set(false);
    if (kept) await this.holdLock(kept); // leaving releases it
  }

  private mostArticles(): number {
    const set = this.settings.value(SETTING.CANTIDAD_ARTICULOS_PERMITIR_INVENTARIOS);
    return Number.parseInt(String(set), 10) || MOST_ARTICLES;
  }
}
