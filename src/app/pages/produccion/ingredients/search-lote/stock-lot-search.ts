/*
 * Looks up the lots of an ingredient in the warehouse of the default restaurant and has a person
 * choose one. The warehouse comes first because the lots are requested by its code; the dialog
 * opens only when there are lots to show. A caller gets undefined for each outcome without a
 * choice and can't tell these apart.
 */
import { inject, Injectable } from '@angular/core';

import { Escandallo } from '../../../../models/escandallo';
import { StockLotes } from '../../../../models/stock-lotes';
import { Duty } from '../../../../services/centre/duty';
import { WarehousesService } from '../../../../services/centre/warehouses.service';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { StockService } from '../../stock.service';
import { SearchLoteModal } from './search-lote.modal';

/** Asks from which lot in stock an ingredient is taken. */
@Injectable({ providedIn: 'root' })
export class StockLotSearch {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly stock = inject(StockService);
  private readonly texts = inject(Texts);
  private readonly duty = inject(Duty);
  private readonly warehouses = inject(WarehousesService);

  async choose(escandallo: Escandallo): Promise<StockLotes | undefined> {
    const article = escandallo.art_asociado;
    // Warehouse and lots are fetched in one callback, so a single loading call spans both. A
    // string instead of a warehouse becomes an error; another empty answer falls through the &&
    // and ends up as no lots.
    const lots = await this.overlays.loading('LOOKING_FOR_LOTS', async () => {
      const almacen = await this.warehouses.getAlmacen(this.duty.restaurante_default);
      if (typeof almacen === 'string') throw new Error(this.texts.get('E:WAREHOUSE_EMPTY'));
      return almacen && this.stock.getLotes(almacen.almacen, article);
    });
    if (!lots) return undefined; // why there is no warehouse has been said
    // An empty list is truthy, so it passes the check above and needs its own, with a message that
    // names the article.
    if (!lots.length) {
      this.helper.displayToast(['NO_LOTS_FOUND', { article }]);
      return undefined;
    }
    return this.overlays.open(SearchLoteModal, { lots, escandallo });
  }
}
