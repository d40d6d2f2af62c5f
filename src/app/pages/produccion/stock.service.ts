import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { listOf } from '../../domain/list';
import { quoted, segment } from '../../domain/server/path';
import { Produccion } from '../../models/produccion';
import { StockLotes } from '../../models/stock-lotes';
import { Duty } from '../../services/centre/duty';
import { ApiService } from '../../services/server/api.service';

/** The lots in stock and the seals of the suppliers. */
@Injectable({ providedIn: 'root' })
export class StockService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** The lots of an article that hold anything, the first to expire first. */
  async getLotes(almacen: string, articulo: string): Promise<StockLotes[]> {
    const { empresa_default: empresa, restaurante_default: restaurante } = this.duty;
    const codes = Object.entries({ empresa, restaurante, almacen, articulo });
    const where = [
      ...codes.map(([field, code]) => `${field} = ${quoted(String(code ?? ''))}`),
      '(unidades > 0 or kgs > 0 or litros > 0)',
    ].join(' and ');
    const order_by = 'fecha_caducidad, fecha_entrada, idRegistro';
    return listOf(await this.api.get('api/ElementoGestion/StockLotes/all', { where, order_by }));
  }

  /** Fails with the reason why a supplier's seal can't be used for a piece of the production. */
  async validarBrida(production: Produccion, seal: string): Promise<void> {
    const { empresa, restaurante, num_prod, num_lin, articulo } = production;
    const codes = [empresa, restaurante, num_prod, num_lin, articleCode(articulo), seal].map(segment);
    await this.api.get(`api/Stock/Lotes/Precinto/validar-brida/${codes.join('/')}`);
  }
}
