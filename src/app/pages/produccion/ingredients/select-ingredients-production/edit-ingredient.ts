/*
 * Picks one of two dialogs by whether the ingredient carries a seal, and waits for it. Both
 * receive the line object itself, so what is recorded lands in the caller's line and nothing is
 * returned.
 */
import { Signal } from '@angular/core';

import { Escandallo } from '../../../../models/escandallo';
import { Overlays } from '../../../../services/screen/overlays';
import { showAlertPesarIndividualmente } from '../../seals/precintos/pesar-individualmente';
import { SetPrecintosMateriaPrimaModal } from '../../seals/precintos/set-precintos-materia-prima.modal';
import { SetLotePesoModal } from '../set-lote-peso/set-lote-peso.modal';
import { OpenVisit } from './open-visit';

/** Opens the dialog in which the lots of an ingredient are recorded, or its sealed pieces. It edits the line itself. */
export async function editIngredient(
  overlays: Overlays,
  escandallo: Escandallo,
  visit: OpenVisit,
  readings: Signal<unknown>,
): Promise<void> {
  const { permite_pesar_solo_peso, balanzas_solo_peso, isProduccionSoloUnLotePorIngrediente } = visit;
  // Only an exact 'S' leads to the sealed pieces; a missing value is handled as an ingredient with
  // lots.
  if (escandallo.lleva_precinto !== 'S') {
    const inputs = {
      escandallo,
      permite_pesar_solo_peso,
      balanzas_solo_peso,
      isProduccionSoloUnLotePorIngrediente,
      readings,
    };
    await overlays.open(SetLotePesoModal, inputs);
    return;
  }
  // The question is answered while this object is being built, so before the dialog opens; if it
  // fails, no dialog opens. The scale is read from the visit after the answer, balanzas_solo_peso
  // before it.
  const inputs = {
    escandallo,
    lote_desglose: escandallo.desglose_lotes,
    permitir_pesar_con_precinto: await showAlertPesarIndividualmente(overlays),
    selected_balanza: visit.scale,
    balanzas_solo_peso,
    cod_restaurante: visit.cod_restaurante,
  };
  await overlays.open(SetPrecintosMateriaPrimaModal, inputs);
}
