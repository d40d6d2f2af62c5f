import { computed, signal } from '@angular/core';

import { sum } from '../../../domain/rounding';
import { KeptWork } from '../../../services/kept/kept-work';
import { Inventario, InventoryKey, TemplateInventoryLine } from '../inventario';
import { InventoryAddress } from '../inventory-address';
import { CountedUnits, linesBeyond, TemplateLines } from './template-lines';

/** What the counts by template of an inventory, or of one of its shelves, are kept under on the device. */
export const templateKey = ({ empresa, restaurante, codigo, almacen, shelf }: InventoryAddress): string =>
  ['saved-inventory', empresa, restaurante, codigo, almacen, shelf?.codigo]
    .map((part) => part || 'null')
    .join('_');

/** What has been counted by template, as the device keeps it. */
export interface SavedInventory {
  type: string;
  /** As it was when its counting began. */
  header: Inventario;
  lines: TemplateLines;
}

export function isSavedInventory(kept: unknown): kept is SavedInventory {
  const { header, lines } = (kept ?? {}) as Partial<SavedInventory>;
  return !!header && !!lines;
}

/** How many articles of an inventory were counted by template on this device, on whatever shelf, and wait for the server. */
export function waitingByTemplate(works: Readonly<Record<string, unknown>>, inventory: InventoryKey): number {
  const ofInventory = templateKey(inventory).replace(/null$/, '');
  const kept = Object.entries(works).filter(([name]) => name.startsWith(ofInventory));
  return sum(kept.map(([, work]) => (isSavedInventory(work) ? Object.keys(work.lines).length : 0)));
}

/** The lines that were counted by template and the server doesn't have. The device keeps each at once. */
export class TemplateCounts {
  private readonly counted = signal<TemplateLines>({});
  readonly lines = this.counted.asReadonly();
  readonly isEmpty = computed(() => !Object.keys(this.counted()).length);

  private readonly written = signal<TemplateLines>({});
  /** How many of them the device has. */
  readonly kept = computed(() => Object.keys(this.written()).length);
  private readonly hasFailed = signal(false);
  /** Some of them go with the page: there was no room on the device. */
  readonly isLacking = computed(() => this.hasFailed() && this.written() !== this.counted());
  private writing?: Promise<void>;

  constructor(
    private readonly works: KeptWork,
    private readonly name: string,
    readonly header: Inventario,
    lines: TemplateLines = {},
  ) {
    this.counted.set(lines);
    this.written.set(lines);
  }

  /** Whether the device has the line as it was counted; nothing for one that wasn't. */
  isKept(cod: string): boolean | undefined {
    const line = this.lines()[cod];
    if (!line) return undefined;
    return line === this.written()[cod] || !this.hasFailed();
  }

  /** Fails where the device has no room for it. It is tried again with the next one. */
  count(line: TemplateInventoryLine): Promise<void> {
    this.counted.update((lines) => ({ ...lines, [line.cod]: line }));
    return (this.writing ??= this.write().finally(() => (this.writing = undefined)));
  }

  /** The server has these. What has been counted since stays. */
  async drop(sent: CountedUnits): Promise<void> {
    await this.writing?.catch(() => undefined);
    for (const lines of [this.counted, this.written]) lines.update((all) => linesBeyond(all, sent));
    await dropKept(this.works, this.name, sent);
  }

  /** Somebody may type faster than a slow device writes: each time it takes all that there is. */
  private async write(): Promise<void> {
    const { header } = this;
    const lines = this.counted();
    const keep = (kept: unknown): SavedInventory =>
      isSavedInventory(kept)
        ? { ...kept, lines: { ...kept.lines, ...lines } }
        : { type: 'Template_Inventory', header, lines };
    try {
      await this.works.change((works) => ({ [this.name]: keep(works[this.name]) }));
      this.written.set(lines);
      this.hasFailed.set(false);
    } catch (failure) {
      this.hasFailed.set(true);
      if (lines === this.counted()) throw failure;
    }
    if (lines !== this.counted()) await this.write();
  }
}

/** A device that can't write any more makes no failure of that. */
export const dropKept = (works: KeptWork, name: string, sent: CountedUnits): Promise<void> =>
  works
    .change(({ [name]: kept }) => {
      if (!isSavedInventory(kept)) return {};
      const lines = linesBeyond(kept.lines, sent);
      return { [name]: Object.keys(lines).length ? { ...kept, lines } : undefined };
    })
    .catch(() => undefined);
