import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Balanza } from '../../models/centro';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { UserService } from '../centre/user.service';
import { ApiService } from '../server/api.service';

const PRODUCCION = 'api/ElementoGestion/Produccion';
const IS_WEIGHED = [
  'ifnull(idBalanza, "0") not in ("0", "")',
  ...['pausada', 'finalizada', 'anulada', 'pendiente_iniciar'].map((state) => `ifnull(${state}, "") != "S"`),
].join(' and ');

/** A production that is being weighed has its scale for itself until it is paused. */
@Injectable({ providedIn: 'root' })
export class HeldScales {
  private readonly api = inject(ApiService);
  private readonly users = inject(UserService);

  /** The productions that are being weighed in the centre, with who makes them. */
  async productions(): Promise<Produccion[]> {
    return listOf(
      await this.api.get(`${PRODUCCION}/all`, {
        empresa: this.users.empresa_default,
        restaurante: this.users.restaurante_default,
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
}

/** Those on one scale. */
export const heldBy = (productions: readonly Produccion[], { codigo }: Balanza): Produccion[] =>
  productions.filter(({ idBalanza }) => String(idBalanza) === String(codigo));
