import { inject, Injectable } from '@angular/core';

import { Overlays } from '../../../services/overlays';
import { Counting } from '../count/counting';
import { CountedInventory } from '../counts/counted-inventory';
import { ValidacionInventario } from '../inventario';
import { InventoryInfoModal } from '../line-count/inventory-info.modal';

/** From a code that was read, or a row that was tapped, to its count. */
@Injectable()
export class LineOpener {
  private readonly counting = inject(Counting);
  private readonly inventory = inject(CountedInventory);
  private readonly overlays = inject(Overlays);

  async checkBarCode(code: string): Promise<void> {
    const line = this.inventory.lines().find(({ cods_ean }) => cods_ean?.some((ean) => ean.cod_ean === code));
    if (line) await this.findArticle(line);
  }

  async findArticle(line: ValidacionInventario): Promise<void> {
    const inventory = this.inventory.inventory();
    if (!inventory) return;
    await this.overlays.open(InventoryInfoModal, {
      line,
      inventory,
      offline: this.counting.offline(),
      codigo_estanteria: this.counting.shelf?.codigo ?? 0,
    });
  }
}
