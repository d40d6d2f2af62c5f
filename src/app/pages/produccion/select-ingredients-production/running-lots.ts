import { inject, Injectable } from '@angular/core';

import { sum } from '../../../domain/recipe-line';
import { numberOrZero } from '../../../domain/rounding';
import { Escandallo } from '../../../models/escandallo';
import { Produccion, ProduccionMateriaPrimaLote } from '../../../models/produccion';
import { ProduccionService } from '../../../services/produccion.service';

/** Fills recipe lines with what a running production has taken. */
@Injectable({ providedIn: 'root' })
export class RunningLots {
  private readonly producciones = inject(ProduccionService);

  /** An ingredient that stands on several lines has its lots on the first: they must not count twice. */
  async load(production: Produccion, lines: readonly Escandallo[]): Promise<void> {
    const codes = lines.map(({ art_asociado }) => art_asociado);
    const first = lines.filter(({ art_asociado }, at) => codes.indexOf(art_asociado) === at);
    await Promise.all(
      first.map(async (line) =>
        processLots(await this.producciones.lotesMateriaPrima(production, line.art_asociado), line),
      ),
    );
  }
}

/** Puts the lots that the server holds in the place of the line's own. */
export function processLots(lots: readonly ProduccionMateriaPrimaLote[], line: Escandallo): void {
  const pesos = lots.map(({ pesoVolRestado }) => numberOrZero(pesoVolRestado));
  const units = lots.map(({ unidRestadas }) => numberOrZero(unidRestadas));
  Object.assign(line, {
    lotes: lots.map(({ lote }) => lote),
    lotes_internos: lots.map(({ idRegistroLote }) => idRegistroLote),
    num_lotes: lots.map(({ num_lote }) => num_lote),
    num_dets: lots.map(({ num_det_materia_prima }) => num_det_materia_prima),
    pesos,
    units,
    desglose_peso: lots.map(({ cantidad_pesos, pesos_desglose_json }, at) => ({
      cantidad: numberOrZero(cantidad_pesos),
      peso_total: pesos[at] ?? 0,
      pesos: JSON.parse(pesos_desglose_json || '[]') as number[],
    })),
    peso: sum(pesos),
    unidades_en_articulos_peso: sum(units),
  } satisfies Partial<Escandallo>);
}
