import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/article-name';
import { isLive } from '../../domain/production';
import { numberOrZero } from '../../domain/rounding';
import { ClaveProduccion, Produccion, ProduccionDetalle } from '../../models/produccion';
import { NuevoDetalle } from '../../models/produccion-actions';
import { accepted, ApiError } from '../../services/api-error';
import { HelperService } from '../../services/helper.service';
import { ProduccionService } from '../../services/produccion.service';

/**
 * Records units that were counted. When the answer to a count gets lost, the server may hold it, but its labels never
 * came: it is taken back before the production is counted again.
 */
@Injectable({ providedIn: 'root' })
export class CountedUnits {
  private readonly helper = inject(HelperService);
  private readonly producciones = inject(ProduccionService);

  /** How to know a lost count among the details of its production. */
  private readonly lost = new Map<string, (detail: ProduccionDetalle) => boolean>();

  /** Succeeds once the server holds the units, labelled or not. */
  async record(production: Produccion, count: NuevoDetalle): Promise<void> {
    const { detalles = [] } = (await this.producciones.leer(production)) ?? {};
    const name = nameOf(production);
    const isLost = this.lost.get(name);
    const unlabelled = isLost && detalles.find(isLost);
    if (unlabelled) await this.producciones.anularDetalles(production, [unlabelled]);
    this.lost.delete(name);

    const earlier = new Set(detalles.map(({ num_det }) => String(num_det)));
    const recording = this.producciones.anotarDetalle(production, articleCode(production.articulo), count);
    try {
      await accepted(recording, ({ message }) => this.helper.displayToast(message, { position: 'top' }));
    } catch (failure) {
      // Others may label the same production meanwhile.
      const isThisOne = (detail: ProduccionDetalle) =>
        !earlier.has(String(detail.num_det)) &&
        isLive(detail) &&
        numberOrZero(detail.unidades) === count.unidades;
      if (!(failure as ApiError).refused) this.lost.set(name, isThisOne);
      throw failure;
    }
  }
}

const nameOf = ({ empresa, restaurante, num_prod, num_lin }: ClaveProduccion): string =>
  [empresa, restaurante, num_prod, num_lin].join('/');
