import { ErrorHandler, inject, Injectable } from '@angular/core';

import { articleCode } from '../domain/article-name';
import { isLive } from '../domain/production';
import { Produccion, ProduccionDetalle } from '../models/produccion';
import { NuevoDetalle } from '../models/produccion-actions';
import { accepted, ApiError } from './api-error';
import { ProduccionService } from './produccion.service';

interface Doubt {
  detail: NuevoDetalle;
  /** The numbers of the details that the production had before. */
  before: Set<string>;
}

/**
 * Records a quantity that somebody states as one detail of its production, with its labels. When the answer gets lost
 * the server may hold the detail, but nobody has its labels: it is taken back before it is recorded again.
 */
@Injectable({ providedIn: 'root' })
export class StatedDetails {
  private readonly errors = inject(ErrorHandler);
  private readonly producciones = inject(ProduccionService);

  /** Details whose answer never came, by their production. */
  private readonly inDoubt = new Map<string, Doubt>();

  /** Succeeds once the server holds the detail, labelled or not. `whole`: it is all that the production gives. */
  async record(production: Produccion, detail: NuevoDetalle, whole = false): Promise<void> {
    const { empresa, restaurante, num_prod, num_lin, articulo } = production;
    const key = [empresa, restaurante, num_prod, num_lin].join('/');
    const { detalles = [] } = (await this.producciones.leer(production)) ?? {};
    const doubt = this.inDoubt.get(key);
    const lost = doubt && detalles.find((one) => isLost(one, doubt));
    if (lost) await this.producciones.anularDetalles(production, [lost]);
    this.inDoubt.set(key, { detail, before: doubt?.before ?? new Set(detalles.map(numberOf)) });
    try {
      const recording = this.producciones.anotarDetalle(production, articleCode(articulo), detail, whole);
      await accepted(recording, (failure) => this.errors.handleError(failure));
      this.inDoubt.delete(key);
    } catch (failure) {
      if ((failure as ApiError).refused) this.inDoubt.delete(key);
      throw failure;
    }
  }
}

const numberOf = ({ num_det }: ProduccionDetalle): string => String(num_det);

/** Others may have recorded details since. */
const isLost = (one: ProduccionDetalle, { detail, before }: Doubt): boolean =>
  isLive(one) &&
  !before.has(numberOf(one)) &&
  Number(one.unidades) === detail.unidades &&
  Math.abs(Number(one.peso) - Number(detail.peso)) < 0.001; // the server keeps grams
