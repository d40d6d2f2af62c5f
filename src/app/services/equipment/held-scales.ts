import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { listOf } from '../../domain/list';
import { pause } from '../../domain/pause';
import { keyOf } from '../../domain/production';
import { segment } from '../../domain/server/path';
import { Balanza } from '../../models/centro';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { Duty } from '../centre/duty';
import { ApiService } from '../server/api.service';
import { isNoLongerOurs } from '../server/api-error';
import { isWired } from './balanzas.service';

const PRODUCCION = 'api/ElementoGestion/Produccion';
const IS_WEIGHED = [
  'ifnull(idBalanza, "0") not in ("0", "")',
  ...['pausada', 'finalizada', 'anulada', 'pendiente_iniciar'].map((state) => `ifnull(${state}, "") != "S"`),
].join(' and ');

/** From one look of a device at the production that it weighs to the next, in milliseconds. */
export const LOOK_EVERY = 1500;
/** By then a device has seen that its production was paused, also on a slow line. */
const SEEN_AFTER = 2 * LOOK_EVERY;

/** A production that is being weighed has its scale for itself until it is paused. */
@Injectable({ providedIn: 'root' })
export class HeldScales {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** The productions that are being weighed in the centre, with who makes them. */
  async productions(): Promise<Produccion[]> {
    return listOf(
      await this.api.get(`${PRODUCCION}/all`, {
        empresa: this.duty.empresa_default,
        restaurante: this.duty.restaurante_default,
        where: IS_WEIGHED,
        atributos_devolver: 'codigo, desc_corta',
        devolver_nombre_empleado: true,
      }),
    );
  }

  /** Pauses the production. */
  release({
    empresa,
    restaurante,
    num_prod,
    num_lin,
    articulo,
  }: ClaveProduccion & Pick<Produccion, 'articulo'>): Promise<Produccion> {
    const codes = [empresa, restaurante, num_prod, num_lin, articleCode(articulo)];
    return this.api.get([PRODUCCION, 'pausa', ...codes.map(segment)].join('/'));
  }

  /** The same for those that other devices may be weighing: until these have seen it, they take what lies on the scale. */
  async takeOver(productions: readonly Produccion[]): Promise<void> {
    for (const production of productions) {
      await this.release(production).catch((failure: unknown) => {
        if (!isNoLongerOurs(failure)) throw failure; // else it has ended by now
      });
    }
    if (productions.length) await pause(SEEN_AFTER);
  }
}

/** Those of others on one scale. A wired one is each device's own. */
export const heldBy = (
  productions: readonly Produccion[],
  scale: Balanza,
  own?: ClaveProduccion,
): Produccion[] =>
  productions.filter(
    (production) =>
      !isWired(scale) &&
      String(production.idBalanza) === String(scale.codigo) &&
      !(own && keyOf(production) === keyOf(own)),
  );
