import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../../domain/articles/article-name';
import { isLive } from '../../../domain/production';
import { EscandalloProduccion } from '../../../models/escandallo';
import { Recall } from '../../../services/kept/send-once';
import { Overlays } from '../../../services/screen/overlays';
import { ProductionEnd } from '../end/production-end';
import { ProduccionConArticulo } from '../produccion-actions';
import { ProduccionService } from '../produccion.service';
import { ProductionDetails } from '../production-details';

/** How far a production in one go has come. */
export interface Unfinished {
  /** None before it has been created. */
  production?: ProduccionConArticulo;
  /** What it takes, once the person has confirmed it. */
  materia_prima?: EscandalloProduccion[];
}

/** Ends or deletes productions in one go that were left half-way. */
@Injectable({ providedIn: 'root' })
export class UnfinishedProductions implements Recall<Unfinished> {
  private readonly details = inject(ProductionDetails);
  private readonly end = inject(ProductionEnd);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);

  async recall({ production, materia_prima }: Unfinished): Promise<boolean> {
    if (!production) return true;
    // Its quantity may have been cut off as well: the labels come first, while it is open.
    await this.details.recallOf({ production, articulo: articleCode(production.articulo) });
    await this.overlays.loading('PROCESSING', () => this.endOrDelete(production, materia_prima));
    return true;
  }

  /** States what a recorded production takes, and ends it. The lines that have been stated leave the list. */
  async finish(production: ProduccionConArticulo, lines: EscandalloProduccion[]): Promise<void> {
    while (lines[0]) {
      await this.producciones.guardarMateriaPrima(production, lines[0]);
      lines.shift();
    }
    await this.end.once(production, () => this.producciones.finalizar(production));
  }

  /** Deletes one that people think better of, unless somebody has ended it meanwhile. */
  async giveUp(production: ProduccionConArticulo): Promise<void> {
    const current = await this.producciones.leer(production);
    if (current && current.finalizada !== 'S') await this.producciones.borrar(production);
  }

  /** Somebody may have gone on with it. */
  private async endOrDelete(
    production: ProduccionConArticulo,
    materia_prima?: EscandalloProduccion[],
  ): Promise<void> {
    const current = await this.producciones.leer(production);
    if (!current || current.finalizada === 'S') return;
    if (!current.detalles?.some(isLive)) await this.producciones.borrar(production);
    else if (materia_prima) await this.finish(production, [...materia_prima]);
  }
}
