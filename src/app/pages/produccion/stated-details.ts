import { ErrorHandler, inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/article-name';
import { isLive, keyOf } from '../../domain/production';
import { DetalleSinRespuesta, Produccion, ProduccionDetalle } from '../../models/produccion';
import { SETTING } from '../../models/settings';
import { accepted, ApiError } from '../../services/api-error';
import { SettingsService } from '../../services/settings.service';
import { keepUnanswered } from '../../services/unanswered';
import { NuevoDetalle } from './produccion-actions';
import { ProduccionService } from './produccion.service';

/**
 * Records a quantity that somebody states as one detail of its production, with its labels. When the answer gets lost
 * the server may hold the detail, but nobody has its labels: it is taken back before it is recorded again.
 */
@Injectable({ providedIn: 'root' })
export class StatedDetails {
  private readonly errors = inject(ErrorHandler);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);

  /** Succeeds once the server holds the detail, labelled or not. `whole`: it is all that the production gives. */
  async record(production: Produccion, detail: NuevoDetalle, whole = false): Promise<void> {
    const key = keyOf(production);
    const { detalles = [] } = (await this.producciones.leer(production)) ?? {};
    const sent = this.settings.value(SETTING.LOST_DETAILS)?.[key];
    const lost = sent && detalles.find((one) => isLost(one, sent));
    if (lost) await this.producciones.anularDetalles(production, [lost]);

    const { unidades, peso } = detail;
    await this.keep(key, { unidades, peso: Number(peso), before: sent?.before ?? detalles.map(numberOf) });
    try {
      const recording = this.producciones.anotarDetalle(
        production,
        articleCode(production.articulo),
        detail,
        whole,
      );
      await accepted(recording, (failure) => this.errors.handleError(failure));
    } catch (failure) {
      if ((failure as ApiError).refused) await this.keep(key);
      throw failure;
    }
    await this.keep(key);
  }

  private keep(key: string, detail?: DetalleSinRespuesta): Promise<void> {
    return keepUnanswered(this.settings, SETTING.LOST_DETAILS, key, detail);
  }
}

const numberOf = ({ num_det }: ProduccionDetalle): string => String(num_det);

/** Others may have recorded details since. */
const isLost = (one: ProduccionDetalle, { unidades, peso, before }: DetalleSinRespuesta): boolean =>
  isLive(one) &&
  !before.includes(numberOf(one)) &&
  Number(one.unidades) === unidades &&
  Math.abs(Number(one.peso) - peso) < 0.001; // the server keeps grams
