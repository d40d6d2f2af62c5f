import { inject, Injectable } from '@angular/core';

import { isLive } from '../../../domain/production';
import { EscandalloProduccion } from '../../../models/escandallo';
import { Recall } from '../../../services/send-once';
import { ProduccionConArticulo } from '../produccion-actions';
import { ProduccionService } from '../produccion.service';

/** How far a production in one go has come. */
export interface Unfinished {
  /** None before it has been created. */
  production?: ProduccionConArticulo;
  /** What it takes. None before its quantity is recorded: without one it is deleted. */
  materia_prima?: EscandalloProduccion[];
}

/** Ends or deletes productions in one go that were left half-way. */
@Injectable({ providedIn: 'root' })
export class UnfinishedProductions implements Recall<Unfinished> {
  private readonly producciones = inject(ProduccionService);

  async recall({ production, materia_prima }: Unfinished): Promise<boolean> {
    if (!production) return true;
    if (materia_prima) await this.finish(production, [...materia_prima]);
    else if (await this.isEmpty(production)) await this.producciones.borrar(production);
    return true;
  }

  /** States what a recorded production takes, and ends it. The lines that have been stated leave the list. */
  async finish(production: ProduccionConArticulo, lines: EscandalloProduccion[]): Promise<void> {
    while (lines[0]) {
      await this.producciones.guardarMateriaPrima(production, lines[0]);
      lines.shift();
    }
    await this.producciones.finalizar(production);
  }

  /** Somebody may have gone on with it. */
  private async isEmpty(production: ProduccionConArticulo): Promise<boolean> {
    const current = await this.producciones.leer(production);
    return !!current && current.finalizada !== 'S' && !current.detalles?.some(isLive);
  }
}
