import { inject, Injectable } from '@angular/core';

import { ClaveMateriaPrima } from '../../../../models/produccion';
import { Overlays } from '../../../../services/screen/overlays';
import { ProduccionService } from '../../produccion.service';
import { correctedLots, LoteCorregido } from './corrections';

/** Writes what was corrected of an ingredient's lots. It may be written again: each lot states what was taken in all. */
@Injectable({ providedIn: 'root' })
export class LotCorrections {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);

  async save(ingredient: ClaveMateriaPrima, lots: readonly LoteCorregido[]): Promise<void> {
    const corrected = correctedLots(lots);
    if (!corrected.length) return;
    await this.overlays.loading('A:SAVING_ORDER_LINE', () =>
      this.producciones.actualizarLotes(ingredient, corrected),
    );
  }
}
