import { inject } from '@angular/core';

import { newest } from '../../../services/newest';
import { HelperService } from '../../../services/screen/helper.service';
import { CountedInventory } from '../counts/counted-inventory';
import { InventoryKey, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { SHORTEST } from '../lines/line-filter';

/** Milliseconds after the last key. */
const TYPING_ENDS = 800;

/** Asks the server for the lines that a text finds: others may have counted them since the inventory was opened. */
export class ArticleSearch {
  private readonly counted = inject(CountedInventory);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly begin = newest();
  private delay?: ReturnType<typeof setTimeout>;

  constructor(private readonly key: InventoryKey) {}

  soon(text: string, evenShort: boolean): void {
    this.callOff();
    const wanted = text.trim();
    if (wanted.length < SHORTEST && !(evenShort && wanted)) return;
    this.delay = setTimeout(() => void this.search(wanted), TYPING_ENDS);
  }

  callOff(): void {
    clearTimeout(this.delay);
    this.begin();
  }

  private async search(text: string): Promise<void> {
    const isNewest = this.begin();
    const before = new Set(this.counted.lines());
    // What has been counted since it was asked is newer than the answer. To one of several agents the server may tell its
    // own counts alone.
    const isKnown = ({ articulo }: ValidacionInventario) => {
      const line = this.counted.lineOf(articulo);
      return !!line && (this.inventarios.severalAgents || !before.has(line));
    };
    try {
      const found = await this.inventarios.lineas(this.key, text);
      if (isNewest()) this.counted.renew(found.filter((line) => !isKnown(line)));
    } catch (failure) {
      // A question that was asked meanwhile stays: it has nothing to do with this.
      if (isNewest()) this.helper.displayToast(failure as Error);
    }
  }
}
