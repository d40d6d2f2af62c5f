import { inject, Injectable } from '@angular/core';

import { numberOrZero } from '../../../../domain/rounding';
import { SETTING } from '../../../../models/settings';
import { CurrentUser } from '../../../../services/centre/current-user';
import { SettingsService } from '../../../../services/settings.service';
import { areAmountsShown } from '../../lines/order-totals';

/** What of a new order the person sees beside its quantities. */
@Injectable()
export class PricesShown {
  private readonly flag = inject(CurrentUser).user().data.ver_precios_pedidos_tov_zantivo;
  private readonly settings = inject(SettingsService);

  readonly mostrar_costes = this.flag === 'C';
  readonly mostrar_precioPVP = numberOrZero(this.flag) > 0;
  readonly stock = this.settings.value(SETTING.SHOW_CURRENT_STOCK_PURCHASE_ORDERS) ?? false;
  /** The amounts of the lines and of the order. */
  readonly importes =
    this.mostrar_costes && areAmountsShown(this.settings.value(SETTING.IMPORTES_PEDIDOS_IVA));
}
