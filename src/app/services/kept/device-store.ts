import { inject, Injectable } from '@angular/core';

import { Grupo } from '../../models/articulo';
import { ArticuloConCodigos, BarcodeAssignment } from '../../models/barcode-assignment';
import { CapitulosPorPlan } from '../../models/capitulo';
import { LockedRecord } from '../../models/locked-record';
import { IncidenciaCompra } from '../../models/pedido-compra';
import { Settings } from '../../models/settings';
import { Unseen } from '../../models/unseen';
import { User } from '../../models/usuario';
import { KeyValueStore } from '../../platform/key-value-store';
import { WINDOW_TURN } from '../../platform/window-turn';

/** The name of a stored entry; it carries the type of what the entry holds. */
export type Entry<T> = string & { readonly holds?: T };
const entry = <T>(name: string) => name as Entry<T>;

/**
 * Everything the app keeps in the device's key-value store. All of it goes with the full reset of the
 * wizard; what else empties an entry is said beside it.
 */
export const ENTRY = {
  /** The settings object. */
  SETTINGS_KEY: entry<Settings>('_settings_tovzantivo'),
  /** Unsent work: orders being made or received, picking, inventories. Each part goes when the server has it. */
  DATA_KEY: entry<Record<string, unknown>>('_data_tovzantivo'),
  /** Audit chapters taken offline; gone once sent, or by the wizard's reset of audit data. */
  DATA_AUDIT: entry<CapitulosPorPlan>('_data_audit'),
  /** The logged user, without the password; emptied by a logout. */
  USER: entry<Partial<User>>('user'),
  /** Articles for offline barcode assignment. */
  ARTICULOS: entry<readonly ArticuloConCodigos[]>('articulos'),
  /** Barcode assignments waiting to be sent. */
  BARCODES: entry<readonly BarcodeAssignment[]>('barcodes'),
  /** Article groups of the tile pickers; renewed at every login. */
  GROUPS_WITH_ARTICLES: entry<Grupo[]>('groups_with_articles'),
  /** Incident types of goods reception; renewed at every login. */
  PURCHASE_INCIDENTS: entry<IncidenciaCompra[]>('purchase_incidents'),
  /** Changes that were sent to the server; each goes once the person has seen its outcome. */
  UNSEEN_CHANGES: entry<Record<string, Unseen>>('unseen_changes'),
  /** Records that the server may hold for this device, by the path that frees them; each goes once it is free. */
  HELD_RECORDS: entry<Record<string, LockedRecord>>('held_records'),
  /** The order that was picked last, as it stood after its last code; the next one takes its place. Nothing reads it. */
  LAST_ORDER_VALIDATION: entry<object>('_last-order-validation'),
  /** False once the person asked never to see the wizard's notice again. */
  WIZARD_INFO: entry<boolean>('wizard-info'),
  WIZARD_ON_SAVE_INFO: entry<boolean>('wizard-on-save-info'),
} as const;

/** The device's key-value store. What is done to one entry happens in turn, so that no change is lost. */
@Injectable({ providedIn: 'root' })
export class DeviceStore {
  private readonly store = inject(KeyValueStore);
  private readonly window = inject(WINDOW_TURN);
  private readonly turns = new Map<string, Promise<unknown>>();

  get<T>(entry: Entry<T>): Promise<T | undefined> {
    return this.inTurn(entry, () => this.store.get(entry) as Promise<T | undefined>);
  }

  /** Writes what `value` gives when the entry's turn has come; no value empties the entry. */
  set<T>(entry: Entry<T>, value: () => T | undefined): Promise<void> {
    return this.inTurn(entry, () => this.store.set(entry, value()));
  }

  /** Replaces what is stored by what `change` makes of it. */
  update<T>(entry: Entry<T>, change: (stored: T | undefined) => T | undefined): Promise<void> {
    return this.inTurn(entry, () => this.store.update(entry, (stored) => change(stored as T | undefined)));
  }

  /** The same for two entries in one step: whenever the app ends, both have changed, or none has. */
  updateBoth<A, B>(
    one: Entry<A>,
    other: Entry<B>,
    change: (one: A | undefined, other: B | undefined) => [A, B],
  ): Promise<void> {
    const changeBoth = ([first, second]: unknown[]) =>
      change(first as A | undefined, second as B | undefined);
    return this.inTurn(one, () => this.inTurn(other, () => this.store.updateAll([one, other], changeBoth)));
  }

  /** Everything that was to be written has been, or has failed. */
  async settled(): Promise<void> {
    let turns: Promise<unknown>[] = [];
    while ([...this.turns.values()].some((turn) => !turns.includes(turn))) {
      turns = [...this.turns.values()];
      await Promise.allSettled(turns);
    }
  }

  /** Empties the whole store, after the writes under way. */
  async clear(): Promise<void> {
    await this.settled();
    await this.store.clear();
  }

  private inTurn<R>(entry: string, work: () => Promise<R>): Promise<R> {
    if (this.window.isOver) return new Promise(() => undefined); // the device is another window's by now
    const turn = (this.turns.get(entry) ?? Promise.resolve()).then(work, work);
    this.turns.set(entry, turn);
    return turn;
  }
}
