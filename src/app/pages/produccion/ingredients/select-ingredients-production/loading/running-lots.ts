import { inject, Injectable } from '@angular/core';

import { fromJson } from '../../../../../domain/json';
import { listOf } from '../../../../../domain/list';
import { numberOrZero, roundTo, sum } from '../../../../../domain/rounding';
import { Escandallo } from '../../../../../models/escandallo';
import { ProduccionMateriaPrimaLote } from '../../../../../models/produccion';
import { ProduccionConArticulo } from '../../../produccion-actions';
import { ProduccionService } from '../../../produccion.service';
import { livePositions } from '../../recipe-line';

/** Fills recipe lines with what a running production has taken. */
@Injectable({ providedIn: 'root' })
export class RunningLots {
  private readonly producciones = inject(ProduccionService);

  /** An ingredient that stands on several lines has its lots on the first: they must not count twice. */
  async load(production: ProduccionConArticulo, lines: readonly Escandallo[]): Promise<void> {
    const codes = lines.map(({ art_asociado }) => art_asociado);
    const first = lines.filter(({ art_asociado }, at) => codes.indexOf(art_asociado) === at);
    await Promise.all(
      first.map(async (line) =>
        processLots(await this.producciones.lotesMateriaPrima(production, line.art_asociado), line),
      ),
    );
  }

  /** Whether the production has taken just what the lines say. What sealed pieces say can't be read this way. */
  async areSaved(production: ProduccionConArticulo, lines: readonly Escandallo[]): Promise<boolean> {
    if (lines.some((line) => line.desglose_lotes?.length)) return false;
    const held = lines.map((line): Escandallo => ({ ...line, lotes_borrados: [] }));
    await this.load(production, held);
    return lines.every((line, at) => lotsOf(line) === lotsOf(held[at]!));
  }
}

/** The live lots of a line as the server keeps them: those that say nothing are left out. */
const lotsOf = (line: Escandallo): string =>
  JSON.stringify(
    livePositions(line)
      .map((position) => [
        line.lotes?.[position] ?? '',
        roundTo(numberOrZero(line.pesos?.[position]), 3),
        numberOrZero(line.units?.[position]),
      ])
      .filter((lot) => lot.some(Boolean))
      .sort(),
  );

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
      pesos: listOf<number>(fromJson(pesos_desglose_json)), // none when a long list was cut off
    })),
    peso: sum(pesos),
    unidades_en_articulos_peso: sum(units),
  } satisfies Partial<Escandallo>);
}
