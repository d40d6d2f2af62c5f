import { inject, Injectable } from '@angular/core';

import { sum } from '../../../domain/rounding';
import { Overlays } from '../../../services/overlays';
import { Change, SendOnce } from '../../../services/send-once';
import { Inventario, MipCarga, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { unitsOf } from './amounts';
import { uploadLine, WaitingCount, waitingUnits } from './count-records';
import { CountedInventory } from './counted-inventory';

/** What has been sent, for whoever has to find out whether it arrived. */
interface SentCounts {
  counts: readonly WaitingCount[];
  /** What the server had of each article; only where it adds the counts to that. */
  before?: Record<string, number>;
}

/**
 * Brings what was counted offline to the server, once. With one agent it replaces the server's totals; those of several
 * agents are added up, so that the same counts must never go twice.
 */
@Injectable({ providedIn: 'root' })
export class InventoryUpload {
  private readonly inventarios = inject(InventariosService);
  private readonly inventory = inject(CountedInventory);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);

  /** Without any counts it ends the lock alone. False when the person would rather not send them again. */
  async send(inventory: Inventario): Promise<boolean> {
    do {
      const sent = await this.sendOnce.send(this.change(inventory), (counts) =>
        this.inventory.uploaded(counts, this.inventarios.severalAgents),
      );
      if (!sent) return false;
    } while (this.inventory.waiting().length); // counted after an earlier try that has arrived
    return true;
  }

  private change(inventory: Inventario): Change<readonly WaitingCount[], SentCounts> {
    const { severalAgents } = this.inventarios;
    let isSent = false;
    return {
      kind: 'inventory',
      name: [inventory.empresa, inventory.restaurante, inventory.almacen, inventory.codigo].join('/'),
      mark: async () => {
        const counts = this.inventory.waiting();
        if (!severalAgents || !counts.length) return { counts };
        const { lineas } = await this.inventarios.abrir(inventory);
        return { counts, before: unitsByArticle(lineas) };
      },
      send: async ({ counts }) => {
        isSent = true;
        await this.inventarios.subir(inventory, counts.map(uploadLine));
        return counts;
      },
      settle: async (lost) => {
        if (!lost.counts.length) return 'nothing';
        const { inventario, lineas } = await this.inventarios.abrir(inventory);
        if (hasArrived(lost, lineas)) return { reply: lost.counts };
        const isHeld =
          inventario.cargado_en_mip === MipCarga.NORMAL && this.inventarios.isOwnLock(inventario);
        if (isSent || (isHeld && !lost.before)) return 'nothing'; // nobody else can have counted since
        const question = { message: 'A:UPLOAD_AGAIN', no: 'NO' } as const;
        return (await this.overlays.confirm(question)) ? 'nothing' : 'stop';
      },
    };
  }
}

/** The server's lines stand as these counts would leave them. */
function hasArrived({ counts, before }: SentCounts, lines: readonly ValidacionInventario[]): boolean {
  const now = unitsByArticle(lines);
  return counts.every((count) => {
    const { articulo } = count;
    return now[articulo] === sum([before?.[articulo], waitingUnits(count)]);
  });
}

const unitsByArticle = (lines: readonly ValidacionInventario[]): Record<string, number> =>
  Object.fromEntries(lines.map((line) => [line.articulo, unitsOf(line)]));
