import { ErrorHandler, inject, Injectable } from '@angular/core';

import { articleCode } from '../../../domain/article-name';
import { inTurn } from '../../../domain/in-turn';
import { isLive } from '../../../domain/production';
import { EscandalloProduccion } from '../../../models/escandallo';
import { ProduccionSinAcabar } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { accepted, ApiError } from '../../../services/api-error';
import { SettingsService } from '../../../services/settings.service';
import { ProduccionConArticulo } from '../produccion-actions';
import { ProduccionService } from '../produccion.service';

/**
 * Productions in one go that the server has not heard all of. They are kept on the device, as people lose the
 * connection and close an app that hangs.
 */
@Injectable({ providedIn: 'root' })
export class UnfinishedProductions {
  private readonly errors = inject(ErrorHandler);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);

  /** What somebody is at work on is not to be tidied up. */
  readonly inTurn = inTurn();

  /** `materia_prima`: what it takes, once its quantity is recorded. */
  keep(production: ProduccionConArticulo, materia_prima?: EscandalloProduccion[]): Promise<void> {
    const { empresa, restaurante, num_prod, num_lin } = production;
    const articulo = { codigo: articleCode(production.articulo) };
    const entry = { empresa, restaurante, num_prod, num_lin, articulo, materia_prima };
    return this.store([...this.without(production), entry]);
  }

  forget(production: ProduccionConArticulo): Promise<void> {
    return this.store(this.without(production));
  }

  async discard(production: ProduccionConArticulo): Promise<void> {
    await this.producciones.borrar(production);
    await this.forget(production);
  }

  /** States what a recorded production takes, and ends it. The lines that have been stated leave the list. */
  async finish(production: ProduccionConArticulo, lines: EscandalloProduccion[]): Promise<void> {
    while (lines[0]) {
      const saving = this.producciones.guardarMateriaPrima(production, lines[0]);
      await accepted(saving, (failure) => this.errors.handleError(failure));
      lines.shift();
    }
    await this.producciones.finalizar(production);
    await this.forget(production);
  }

  /** Ends or deletes what was left behind. What the server refuses is found in its lists of productions. */
  settle(): Promise<void> {
    return this.inTurn(async () => {
      for (const production of this.list) {
        try {
          if (production.materia_prima) await this.finish(production, [...production.materia_prima]);
          else if (await this.isEmpty(production)) await this.discard(production);
          else await this.forget(production); // somebody has gone on with it
        } catch (failure) {
          if ((failure as ApiError).refused) await this.forget(production);
        }
      }
    });
  }

  private async isEmpty(production: ProduccionSinAcabar): Promise<boolean> {
    const current = await this.producciones.leer(production);
    return !!current && current.finalizada !== 'S' && !current.detalles?.some(isLive);
  }

  private get list(): ProduccionSinAcabar[] {
    return this.settings.value(SETTING.UNFINISHED_PRODUCTIONS) ?? [];
  }

  private without({ num_prod, num_lin }: ProduccionConArticulo): ProduccionSinAcabar[] {
    return this.list.filter((other) => other.num_prod !== num_prod || other.num_lin !== num_lin);
  }

  private async store(productions: ProduccionSinAcabar[]): Promise<void> {
    // A full device doesn't hold a production back: as long as the app is open, its memory does as well.
    await this.settings.setValue(SETTING.UNFINISHED_PRODUCTIONS, productions).catch(() => undefined);
  }
}
